#include "assetbuilder/BundleCache.h"

#include <unistd.h>

#include <chrono>
#include <fstream>

#include "assetbuilder/Source.h"
#include "platform/data/Digest.h"

namespace fs = std::filesystem;

namespace {

// A file holds the bundle and then its digest.
constexpr size_t DigestSize = 32;
constexpr std::chrono::days UnusedLifetime{7};

}

std::string BundleCache::Find(uint64_t recipe) const {
    if (folder.empty()) return {};
    fs::path path = folder / std::to_string(recipe);
    std::string bytes = ReadFile(path);
    if (bytes.size() < DigestSize) return {};
    std::string digest = bytes.substr(bytes.size() - DigestSize);
    bytes.resize(bytes.size() - DigestSize);
    if (digest != Platform::Hex(Platform::Md5(bytes))) return {};
    std::error_code ignored;
    fs::last_write_time(path, fs::file_time_type::clock::now(), ignored);
    return bytes;
}

void BundleCache::Keep(uint64_t recipe, const std::string& bytes) const {
    if (folder.empty()) return;
    std::error_code ignored;
    fs::create_directories(folder, ignored);
    fs::path path = folder / std::to_string(recipe), unfinished = path.string() + "." + std::to_string(getpid());
    std::ofstream(unfinished, std::ios::binary) << bytes << Platform::Hex(Platform::Md5(bytes));
    fs::rename(unfinished, path, ignored);
}

void BundleCache::Prune() const {
    std::error_code error;
    auto oldest = fs::file_time_type::clock::now() - UnusedLifetime;
    for (const fs::directory_entry& entry : fs::directory_iterator(folder, error))
        if (entry.last_write_time(error) < oldest && !error) fs::remove(entry.path(), error);
}
