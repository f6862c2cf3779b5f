#pragma once
#include <map>
#include <mutex>
#include <string>

#include "framework/Singleton.h"
#include "platform/core/Callback.h"
#include "sdk/online/FileMemoryCacheManager.h"

namespace Platform {
struct HttpAnswer;
}

namespace Sdk {

// Fetches files into the memory cache. All who ask for an address meanwhile share one transfer. Any thread may ask; the
// end of a transfer is reported on the main thread.
class NetworkFileIOManager : public Framework::Singleton<NetworkFileIOManager> {
public:
    using OnResponse = Platform::Callback<bool /*success*/, FileBytes, int /*status*/>;

    NetworkFileIOManager();
    // A cached file is returned, and reported at once with status 0. Otherwise this returns null.
    FileBytes GetFileBytesWithUrl(const std::string& url, OnResponse onResponse);
    bool IsImageDownloaded(const std::string& url) const;
    void RemoveGetFileBytesResponse(const std::string& url);  // The transfer goes on.
    static std::string Url2Key(const std::string& url);

private:
    void Download(const std::string& url);
    void OnEnd(const std::string& url, const Platform::HttpAnswer& answer, FileBytes bytes);

    std::mutex lock;
    std::map<std::string, Platform::CallbackList<bool, FileBytes, int>> downloadingActions;
};

}
