#pragma once
// Low-level access to a bundle: its index and its file handle or bytes. Any thread may read.
#include <atomic>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/assets/BundleFormat.h"

namespace Platform {

class BundleFile : public std::enable_shared_from_this<BundleFile> {
public:
    // Logs and returns null if the file is missing or damaged.
    static std::shared_ptr<BundleFile> Open(const std::string& path, std::string key);
    static std::shared_ptr<BundleFile> FromBytes(std::string bytes, std::string key);
    ~BundleFile();
    BundleFile(const BundleFile&) = delete;

    const std::string& Name() const { return name; }
    const std::vector<BundleFormat::Entry>& Entries() const { return entries; }
    // Returns the index of the first entry with that lower-case name and kind, or -1.
    int Find(std::string_view lowerName, AssetKind kind) const;
    // Logs and returns false if the entry is damaged.
    bool Read(int entry, std::vector<uint8_t>& bytes) const;
    // Does the same without unpacking the entry, which takes a small part of the time.
    bool Check(int entry) const;
    bool IsDamaged() const { return damaged; }  // true once a read has failed

private:
    BundleFile(std::string place, std::string key) : place(std::move(place)), key(std::move(key)) {}
    bool ReadIndex();
    bool ReadAt(uint64_t offset, void* target, size_t size) const;
    bool ReadStored(int number, std::vector<uint8_t>& stored) const;
    void ReportDamage(const BundleFormat::Entry& entry) const;
    uint64_t Size() const;

    std::string place, key, name;
    int handle = -1;
    std::string bytes;  // instead of the handle
    uint8_t seed[8] = {};
    mutable std::atomic<bool> damaged = false;
    std::vector<BundleFormat::Entry> entries;          // by name
    mutable std::vector<std::atomic<bool>> isChecked;  // by entry: Check has found it whole
};

}
