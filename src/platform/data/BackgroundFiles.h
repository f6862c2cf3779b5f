#pragma once
#include <string>

namespace Platform {

// Files for which no frame waits. A worker writes them soon, one after the other. What is read here is always the
// newest content, whether it lies on the disk yet or not.
class BackgroundFiles {
public:
    static std::string Read(const std::string& path);  // empty if there is no such file
    static void Write(const std::string& path, std::string bytes);
    static void Delete(const std::string& path) { Write(path, {}); }
};

}
