#pragma once
#include <cstdint>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

namespace Platform {
struct HttpAnswer;
struct HttpRequest;
}

namespace Sdk {

// Keeps the answers to GET requests in a folder, as far as their headers allow. A fresh copy needs no request, and for
// a stale one the server is asked whether it still holds. Every call reads or writes the disk, so workers make them.
// Times are UTC milliseconds.
class HttpDiskCache {
public:
    struct Entry {
        std::string body, etag, lastModified;
        int64_t freshUntil = 0;

        void AddConditions(Platform::HttpRequest& request) const;  // lets the server answer "not modified"
    };
    static constexpr int Ok = 200, NotModified = 304;

    explicit HttpDiskCache(std::string folder) : folder(std::move(folder)) {}
    const std::string& Folder() const { return folder; }

    // Counts as a use. A damaged file is deleted.
    std::optional<Entry> Find(const std::string& key, int64_t now);
    // Takes a whole answer, or "not modified" with the entry that it confirms. One that may not be kept ends the old.
    void Store(const std::string& key, const Platform::HttpAnswer& answer, Entry entry, int64_t now);
    // Deletes what was last used before `oldestUse`, then the least recently used until the rest fits.
    void Maintain(int64_t oldestUse, uint64_t mostBytes);

private:
    const std::string folder;
    std::mutex lock;
};

}
