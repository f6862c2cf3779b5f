#include "sdk/online/NetworkFileIOManager.h"

#include "platform/core/Log.h"
#include "platform/core/Threads.h"
#include "platform/data/Digest.h"
#include "platform/net/Http.h"

namespace Sdk {

NetworkFileIOManager::NetworkFileIOManager() {
    Platform::Log::Info("http cache is support : {0}", false);  // Http keeps nothing on the disk.
}

std::string NetworkFileIOManager::Url2Key(const std::string& url) {
    return url.empty() ? "" : Platform::Hex(Platform::Md5(url));
}

bool NetworkFileIOManager::IsImageDownloaded(const std::string& url) const {
    return FileMemoryCacheManager::Instance().GetDataFromMemoryCache(Url2Key(url)) != nullptr;
}

FileBytes NetworkFileIOManager::GetFileBytesWithUrl(const std::string& url, OnResponse onResponse) {
    if (url.empty()) {
        Platform::Log::Warning("GetFileBytesWithUrl url is null or empty");
        return nullptr;
    }
    std::string key = Url2Key(url);
    if (FileBytes cached = FileMemoryCacheManager::Instance().GetDataFromMemoryCache(key)) {
        onResponse(true, cached, 0);
        return cached;
    }
    std::lock_guard guard(lock);
    auto [transfer, isNew] = downloadingActions.try_emplace(key);
    transfer->second.Add(std::move(onResponse));
    if (isNew) Platform::RunOnMain(Platform::Callback<>{this, [this, url] { Download(url); }});
    return nullptr;
}

void NetworkFileIOManager::RemoveGetFileBytesResponse(const std::string& url) {
    std::lock_guard guard(lock);
    if (auto transfer = downloadingActions.find(Url2Key(url)); transfer != downloadingActions.end())
        transfer->second.RemoveAll();
}

void NetworkFileIOManager::Download(const std::string& url) {
    using Platform::HttpAnswer;
    constexpr uint64_t largestFile = 100 << 20;
    auto bytes = std::make_shared<std::string>();
    Platform::Http::Send({.url = url, .timeout = 60, .limit = largestFile},
                         {this, [this, url, bytes](const HttpAnswer& answer) { OnEnd(url, answer, bytes); }},
                         {this, [bytes](const HttpAnswer&, std::string_view more) { *bytes += more; }});
}

void NetworkFileIOManager::OnEnd(const std::string& url, const Platform::HttpAnswer& answer, FileBytes bytes) {
    bool isFinished = answer.end == Platform::HttpEnd::Finished;
    if (isFinished)
        Platform::Log::Info("download finished : {0} , isSuccess : {1} , StatusCode : {2}", url, answer.IsGood(),
                            answer.status);
    else
        Platform::Log::Error("download unfinished : {0}", url);
    // An error page must not be cached: the next caller would take it for the file.
    if (answer.IsGood()) FileMemoryCacheManager::Instance().AddDataToMemoryCache(Url2Key(url), bytes);

    std::unique_lock guard(lock);
    auto waiting = downloadingActions.extract(Url2Key(url));
    guard.unlock();
    waiting.mapped().Raise(answer.IsGood(), bytes, isFinished ? answer.status : 0);
}

}
