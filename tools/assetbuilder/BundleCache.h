#pragma once
// Keeps finished bundles in a folder that all checkouts share, each under the hash of all that it was made from. So art
// is drawn and music is played only once on a machine. Several threads and processes may use the folder at once.
// A cache that cannot be read or written only costs time.
#include <cstdint>
#include <filesystem>
#include <string>

class BundleCache {
public:
    // An empty folder name turns the cache off.
    explicit BundleCache(std::filesystem::path folder = {}) : folder(std::move(folder)) {}

    // Returns an empty string when the bundle is unknown or its file is damaged.
    std::string Find(uint64_t recipe) const;
    void Keep(uint64_t recipe, const std::string& bytes) const;
    // Removes the bundles that nobody has asked for in a week.
    void Prune() const;

private:
    std::filesystem::path folder;
};
