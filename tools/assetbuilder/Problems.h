#pragma once
// What is wrong with the authors' files. Nothing is written while there is anything in here.
#include <mutex>
#include <string>
#include <vector>

class Problems {
public:
    void Add(const std::string& file, int line, const std::string& what) {
        std::lock_guard guard(lock);
        lines.push_back(file + ":" + std::to_string(line) + ": " + what);
    }
    bool Any() const { return !lines.empty(); }
    const std::vector<std::string>& Lines() const { return lines; }

private:
    std::mutex lock;
    std::vector<std::string> lines;
};
