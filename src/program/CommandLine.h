#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace Game {

// The arguments that the program was started with.
struct CommandLine {
    // Options for scripts are known only if `playsScripts` is set.
    static CommandLine Parse(const std::vector<std::string>& arguments, bool playsScripts);
    static std::string Usage(bool playsScripts);

    std::string problem;  // empty if all arguments were understood
    bool help = false, version = false, verbose = false;

    std::string data, script;
    int width = 768, height = 1366, notch = 0;
    bool show = false;
    std::optional<uint32_t> seed;
};

}
