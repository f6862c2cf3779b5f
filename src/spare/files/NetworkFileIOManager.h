#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>

#include "framework/Singleton.h"
#include "platform/core/Callback.h"
#include "spare/files/FileMemoryCacheManager.h"
#include "spare/files/HttpDiskCache.h"

namespace Sdk {

// Fetches files into the memory cache, from the disk cache if the server allows it. All who ask for an address
// meanwhile share one transfer. Any thread may ask, though only the main thread can bind its callback to an owner. The
// end of a transfer is reported on the main thread.
class NetworkFileIOManager : public Framework::Singleton<NetworkFileIOManager> {
public:
    using OnResponse = Platform::Callback<bool /*success*/, FileBytes, int /*status*/>;
    static constexpr double timeout = 60;                // seconds
    static constexpr uint64_t maxCacheSize = 100 << 20;  // bytes on the disk; no file may be larger either
    static constexpr int maxCacheDays = 7;

    NetworkFileIOManager();
    // A cached file is returned, and reported at once with status 0. Otherwise this returns null.
    FileBytes GetFileBytesWithUrl(const std::string& url, OnResponse onResponse);
    bool IsImageDownloaded(const std::string& url) const;
    void RemoveGetFileBytesResponse(const std::string& url);  // The transfer goes on.
    static std::string Url2Key(const std::string& url);

private:
    using StoredCopy = std::optional<HttpDiskCache::Entry>;

    void LookOnDisk(const std::string& url);
    void Download(const std::string& url, StoredCopy stored);
    void OnEnd(const std::string& url, const Platform::HttpAnswer& answer, std::string body, StoredCopy stored);
    void Finish(const std::string& url, bool success, std::string body, int status);

    const std::shared_ptr<HttpDiskCache> diskCache;               // Workers may outlive the manager.
    const std::shared_ptr<bool> life = std::make_shared<bool>();  // Unlike a Ref, its weak pointers can cross threads.

    std::mutex lock;
    std::map<std::string, Platform::CallbackList<bool, FileBytes, int>> downloadingActions;
};

}
