#include "spare/files/NetworkFileIOManager.h"

#include <utility>

#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "platform/core/Threads.h"
#include "platform/data/Digest.h"
#include "platform/data/Files.h"
#include "platform/net/Http.h"
#include "platform/time/Durations.h"

namespace Sdk {

NetworkFileIOManager::NetworkFileIOManager()
    : diskCache(std::make_shared<HttpDiskCache>(Platform::Files::Join(Platform::Files::DataFolder(), "HTTPCache"))) {
    Platform::RunOnMain([cache = diskCache] {
        const int64_t oldestUse = Platform::Clock::DeviceMs() - maxCacheDays * Platform::DayMs;
        Platform::RunOnWorker([cache, oldestUse] { cache->Maintain(oldestUse, maxCacheSize); });
    });
    Platform::Log::Info("http cache is support : {0}", true);
    Platform::Log::Info("http cache path : {0}", diskCache->Folder());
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
    if (isNew)
        Platform::RunOnMain([this, life = std::weak_ptr(life), url] {
            if (!life.expired()) LookOnDisk(url);
        });
    return nullptr;
}

void NetworkFileIOManager::RemoveGetFileBytesResponse(const std::string& url) {
    std::lock_guard guard(lock);
    if (auto transfer = downloadingActions.find(Url2Key(url)); transfer != downloadingActions.end())
        transfer->second.RemoveAll();
}

void NetworkFileIOManager::LookOnDisk(const std::string& url) {
    const int64_t now = Platform::Clock::DeviceMs();
    Platform::RunOnWorker([this, life = std::weak_ptr(life), cache = diskCache, url, now] {
        Platform::RunOnMain([this, life, url, now, stored = cache->Find(Url2Key(url), now)]() mutable {
            if (life.expired()) return;
            if (stored && now < stored->freshUntil)
                return Finish(url, /*success=*/true, std::move(stored->body), HttpDiskCache::Ok);
            Download(url, std::move(stored));
        });
    });
}

void NetworkFileIOManager::Download(const std::string& url, StoredCopy stored) {
    using Platform::HttpAnswer;
    Platform::HttpRequest request{.url = url, .timeout = timeout, .limit = maxCacheSize};
    if (stored) stored->AddConditions(request);
    auto body = std::make_shared<std::string>();
    auto onEnd = [this, url, body, stored = std::move(stored)](const HttpAnswer& answer) mutable {
        OnEnd(url, answer, std::move(*body), std::move(stored));
    };
    auto onData = [body](const HttpAnswer&, std::string_view more) { *body += more; };
    Platform::Http::Send(std::move(request), {this, std::move(onEnd)}, {this, onData});
}

void NetworkFileIOManager::OnEnd(const std::string& url, const Platform::HttpAnswer& answer, std::string body,
                                 StoredCopy stored) {
    if (answer.end != Platform::HttpEnd::Finished) {
        Platform::Log::Error("download unfinished : {0}", url);
        return Finish(url, /*success=*/false, std::move(body), /*status=*/0);
    }
    const bool isConfirmed = stored && answer.status == HttpDiskCache::NotModified;
    if (!isConfirmed && answer.status != HttpDiskCache::Ok)
        return Finish(url, answer.IsGood(), std::move(body), answer.status);

    HttpDiskCache::Entry entry = isConfirmed ? std::move(*stored) : HttpDiskCache::Entry{.body = std::move(body)};
    Platform::RunOnWorker([cache = diskCache, url, answer, entry, now = Platform::Clock::DeviceMs()]() mutable {
        cache->Store(Url2Key(url), answer, std::move(entry), now);
    });
    Finish(url, /*success=*/true, std::move(entry.body), HttpDiskCache::Ok);
}

void NetworkFileIOManager::Finish(const std::string& url, bool success, std::string body, int status) {
    if (status != 0)
        Platform::Log::Info("download finished : {0} , isSuccess : {1} , StatusCode : {2}", url, success, status);
    const FileBytes bytes = std::make_shared<const std::string>(std::move(body));
    // An error page must not be cached: the next caller would take it for the file.
    if (success) FileMemoryCacheManager::Instance().AddDataToMemoryCache(Url2Key(url), bytes);

    std::unique_lock guard(lock);
    auto waiting = downloadingActions.extract(Url2Key(url));
    guard.unlock();
    waiting.mapped().Raise(success, bytes, status);
}

}
