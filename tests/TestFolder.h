#pragma once
// A folder on disk for one test, gone after it. No other test program that runs at the same time uses the same.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>

class TestFolder {
public:
    explicit TestFolder(const std::string& name = "test")
        : path(std::filesystem::path(testing::TempDir()) / (name + "-" + std::to_string(getpid()))) {
        std::filesystem::create_directories(path);
    }
    ~TestFolder() { std::filesystem::remove_all(path); }
    TestFolder(const TestFolder&) = delete;

    void Write(const std::string& file, const std::string& bytes) const {
        std::filesystem::create_directories((path / file).parent_path());
        std::ofstream(path / file, std::ios::binary) << bytes;
    }

    const std::filesystem::path path;
};
