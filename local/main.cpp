// orchard-server: the outside parties of the game on this machine, until the program is told to end.
#include <csignal>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <map>
#include <stdexcept>
#include <string>

#include "local/Services.h"

int main(int count, char** words) try {
    Local::Options options{.dataFolder = "server-data", .resourceFolder = "published", .port = 8137};
    std::string port;
    const std::map<std::string, std::string*> known = {{"--data", &options.dataFolder},
                                                       {"--resources", &options.resourceFolder},
                                                       {"--documents", &options.documentsFolder},
                                                       {"--secret", &options.secret},
                                                       {"--port", &port}};
    for (int i = 1; i < count; i += 2) {
        auto option = known.find(words[i]);
        if (option == known.end() || i + 1 == count) {
            std::puts(
                "orchard-server [--port 8137] [--data FOLDER] [--resources FOLDER] [--documents FOLDER] [--secret "
                "TEXT]");
            return 2;
        }
        *option->second = words[i + 1];
    }
    if (!port.empty()) options.port = std::atoi(port.c_str());
    if (!options.documentsFolder.empty() && !std::filesystem::is_directory(options.documentsFolder))
        throw std::runtime_error("there is no folder " + options.documentsFolder);

    // The threads of the services inherit the mask, so the signal waits for sigwait below.
    sigset_t ends;
    sigemptyset(&ends);
    sigaddset(&ends, SIGINT);
    sigaddset(&ends, SIGTERM);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);

    Local::Services services(options);
    std::printf("game server %s, resources %s\n", services.GameAddress().c_str(), services.ResourceAddress().c_str());
    std::fflush(stdout);
    int signal;
    sigwait(&ends, &signal);
} catch (const std::exception& error) {
    std::fprintf(stderr, "orchard-server: %s\n", error.what());
    return 1;
}
