#include "program/CommandLine.h"

#include <algorithm>

#include "platform/core/Number.h"

namespace Game {

namespace {

using Platform::ParseNumber;

bool ParseSide(std::string_view text, int& side) {
    side = ParseNumber<int>(text).value_or(0);
    return side >= 64 && side <= 8192;
}

struct ValueOption {
    std::string_view name;
    const char* expected;
    bool (*parse)(const std::string& value, CommandLine& line);
    bool isForScripts = false;
};

constexpr ValueOption valueOptions[] = {
    {"--data", "a folder", [](const std::string& value, CommandLine& line) { return !(line.data = value).empty(); }},
    {"--size", "something like 768x1366",
     [](const std::string& value, CommandLine& line) {
         size_t cross = value.find('x');
         return cross != value.npos && ParseSide(value.substr(0, cross), line.width) &&
                ParseSide(value.substr(cross + 1), line.height);
     }},
    {"--notch", "a number of pixels",
     [](const std::string& value, CommandLine& line) {
         return (line.notch = ParseNumber<int>(value).value_or(-1)) >= 0;
     }},
    {.name = "--script",
     .expected = "a file or -",
     .parse = [](const std::string& value, CommandLine& line) { return !(line.script = value).empty(); },
     .isForScripts = true},
    {.name = "--seed",
     .expected = "a whole number",
     .parse = [](const std::string& value,
                 CommandLine& line) { return (line.seed = ParseNumber<uint32_t>(value)).has_value(); },
     .isForScripts = true},
};

}

CommandLine CommandLine::Parse(const std::vector<std::string>& arguments, bool playsScripts) {
    CommandLine line;
    for (size_t i = 0; i < arguments.size() && line.problem.empty(); ++i) {
        const std::string& word = arguments[i];
        const ValueOption* option = std::ranges::find(valueOptions, word, &ValueOption::name);
        if (word == "--help" || word == "-h")
            line.help = true;
        else if (word == "--version")
            line.version = true;
        else if (word == "--verbose")
            line.verbose = true;
        else if (word == "--show" && playsScripts)
            line.show = true;
        else if (option == std::end(valueOptions) || (option->isForScripts && !playsScripts))
            line.problem = word + " is not known.";
        else if (++i == arguments.size() || !option->parse(arguments[i], line))
            line.problem = word + " needs " + option->expected + ".";
    }
    if (line.problem.empty() && line.notch >= line.height) line.problem = "--notch must be less than the height.";
    return line;
}

std::string CommandLine::Usage(bool playsScripts) {
    std::string usage =
        "orchard [--data DIR] [--size WxH] [--notch N] [--verbose]\n"
        "  --data DIR     the folder for saves and downloads; by default your data folder\n"
        "  --size WxH     the size of the window in pixels\n"
        "  --notch N      leaves the upper N pixels to a camera, as on many phones\n"
        "  --verbose      prints the whole log, not only warnings and errors\n";
    if (playsScripts)
        usage +=
            "  --script FILE  plays the game by a script (- reads it from the standard input), without a window\n"
            "  --seed N       seeds the random numbers; a script uses 1 by default\n"
            "  --show         shows a window while a script plays\n";
    return usage + "  -h, --help, --version\n";
}

}
