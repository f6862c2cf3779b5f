#include "sdk/asset/DownloadManager.h"

#include <algorithm>
#include <filesystem>
#include <functional>

#include "platform/assets/Assets.h"
#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "platform/core/Threads.h"
#include "platform/data/Digest.h"
#include "platform/data/Files.h"
#include "platform/net/Http.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/api/BIManager.h"
#include "sdk/asset/FilePathTools.h"
#include "sdk/asset/VersionManager.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/SdkEvents.h"

namespace Sdk {

namespace Log = Platform::Log;
using Platform::Clock;
using Platform::Files;
using Platform::HttpAnswer;

namespace {

constexpr double connectTimeout = 5, timeout = 20;  // seconds without a byte; what has arrived is kept
constexpr double sizeTimeout = 10;                  // the player is looking at an empty bar until then

constexpr int64_t largestFile = 256 << 20;  // bytes

void Report(Protocol::CommonGameEventType event, const DownloadInfo& info, int64_t bytes, std::string detail = {}) {
    std::vector<std::string> params{info.fileName, std::to_string(bytes)};
    if (!detail.empty()) params.push_back(std::move(detail));
    BIManager::Instance().SendCommonGameEvent(event, std::move(params));
}

Protocol::CommonGameEventType HeadEvent(Platform::HttpEnd end) {
    switch (end) {
        case Platform::HttpEnd::Aborted: return Protocol::COMMON_GAME_EVENT_TYPE_HEAD_FILE_ABORT;
        case Platform::HttpEnd::ConnectTimeout:
        case Platform::HttpEnd::Timeout: return Protocol::COMMON_GAME_EVENT_TYPE_HEAD_FILE_TIMEOUT;
        default: return Protocol::COMMON_GAME_EVENT_TYPE_HEAD_FILE_FAILURE;
    }
}

constexpr std::string_view collectedSuffix = ".temp";
std::string CollectedPath(const std::string& bundle) {
    return FilePathTools::GetBundleLoadPath(bundle).append(collectedSuffix);
}

bool HasDigest(const std::string& path, std::string_view md5) {
    const auto digest = Platform::Md5OfFile(path);
    return digest && Platform::Hex(*digest) == TrimmedDigest(md5);
}

// The pieces of "a_b_c_VERSION_MD5.ab".
std::vector<std::string> Split(std::string_view name) {
    std::vector<std::string> pieces{""};
    for (char letter : name)
        if (letter == '_')
            pieces.emplace_back();
        else
            pieces.back() += letter;
    return pieces;
}

}

DownloadSum::DownloadSum(const std::vector<std::shared_ptr<DownloadInfo>>& downloads) {
    int known = 0, unknown = 0;
    for (const auto& download : downloads) {
        if (download->downloadSize <= 0) {
            ++unknown;
        } else if (download->downloadedSize <= download->downloadSize) {
            ++known;
            done += static_cast<double>(download->downloadedSize);
            total += static_cast<double>(download->downloadSize);
        }
    }
    isExact = unknown == 0;
    if (known > 0) total += unknown * total / known;
}

struct DownloadManager::Task {
    Download info;
    std::string collected;  // the path at which the file grows
    Platform::HttpHandle request;
    bool isWhole = false;                              // the server sends the file from its first byte on
    DownloadResult failure = DownloadResult::Success;  // known before the request has ended
};

DownloadManager::Download DownloadManager::DownloadInSeconds(const std::string& bundle, const std::string& md5,
                                                             Result onComplete) {
    std::string name = bundle;
    std::ranges::replace(name, '\\', '/');
    return Add(name, md5, VersionManager::Instance().GetRemoteAssetBundleUrl(name), std::move(onComplete));
}

DownloadManager::Download DownloadManager::Collect(const std::string& bundle, const std::string& md5,
                                                   Result onComplete) {
    return Add(bundle, md5, VersionManager::Instance().GetRemoteAssetBundleUrl(bundle), std::move(onComplete),
               /*isOnlyCollected=*/true);
}

DownloadManager::Download DownloadManager::Renew(const std::string& bundle, const std::string& md5) {
    if (VersionManager::Instance().IsHeld(/*group=*/"", bundle, /*checkHash=*/false)) return Collect(bundle, md5, {});
    return DownloadInSeconds(bundle, md5, [](const DownloadInfo& file) {
        if (file.result == DownloadResult::Success) VersionManager::Instance().RefreshRemoteToLocal({file.fileName});
    });
}

bool DownloadManager::IsCollected(const std::string& bundle, const std::string& md5) {
    return HasDigest(CollectedPath(bundle), md5);
}

void DownloadManager::PutInPlace(const std::vector<std::string>& bundles) {
    std::vector<std::string> changed;
    for (const std::string& bundle : bundles)
        if (PutInPlace(bundle)) changed.push_back(bundle);
    if (!changed.empty()) VersionManager::Instance().RefreshRemoteToLocal(changed);
}

bool DownloadManager::PutInPlace(const std::string& bundle) {
    if (!Files::Size(CollectedPath(bundle))) return false;  // Somebody else has needed it, too.
    const std::string place = FilePathTools::GetBundleLoadPath(bundle);
    if (Files::IsUseless(place)) Files::Delete(place);  // a folder, for example
    if (!Files::Move(CollectedPath(bundle), place)) return false;
    std::error_code ignored;  // VersionManager sees by this time that its list is older
    std::filesystem::last_write_time(place, std::filesystem::file_time_type::clock::now(), ignored);
    Platform::Assets::Forget(bundle);
    return true;
}

std::vector<std::string> DownloadManager::ListCollected() {
    std::vector<std::string> bundles;
    for (const std::string& file : Files::List(FilePathTools::GetBundleLoadPath()))
        if (file.ends_with(collectedSuffix)) bundles.push_back(file.substr(0, file.size() - collectedSuffix.size()));
    return bundles;
}

void DownloadManager::DropCollected(const std::string& bundle) {
    Files::Delete(CollectedPath(bundle));
}

DownloadManager::Download DownloadManager::DownloadInSeconds(const std::string& directory,
                                                             const std::string& fileNameWithMd5, ActivityResType type,
                                                             Result onComplete, bool isOnlyCollected) {
    if (type == ActivityResType::Non) {
        Log::Error("DownloadInfo Error:Non");
        return Add("", "", "", std::move(onComplete));
    }
    constexpr std::string_view suffix = ".ab";
    std::string name = fileNameWithMd5;
    std::ranges::replace(name, '\\', '/');
    std::vector<std::string> pieces;
    if (name.ends_with(suffix)) pieces = Split(name.substr(0, name.size() - suffix.size()));
    if (pieces.size() < 3) return Add("", "", "", std::move(onComplete));

    std::string fileName = pieces[0];
    for (size_t i = 1; i + 2 < pieces.size(); i++) fileName += "/" + pieces[i];
    std::string url = Platform::Format("{0}/{1}/{2}/{3}", FilePathTools::AssetBundleDownloadPath(),
                                       type == ActivityResType::Activity ? "activities" : "bundles", directory, name);
    return Add(fileName + std::string(suffix), pieces.back(), std::move(url), std::move(onComplete), isOnlyCollected);
}

DownloadManager::Download DownloadManager::DownloadInSeconds(const std::string& directory, const std::string& fileName,
                                                             const std::string& md5, Result onComplete,
                                                             Result onProgress) {
    std::string url = Files::Join(Files::Join(FilePathTools::AssetBundleDownloadPath(), directory), fileName);
    Download info = Add(fileName, md5, std::move(url), std::move(onComplete));
    info->onProgress.Add(std::move(onProgress));
    return info;
}

DownloadManager::Download DownloadManager::Add(std::string fileName, std::string md5, std::string url,
                                               Result onComplete, bool isOnlyCollected) {
    auto isSame = [&](const Download& other) {
        return other->fileName == fileName && other->fileMd5 == md5 && other->result != DownloadResult::ForceAbort;
    };
    auto known = std::ranges::find_if(pending, isSame);
    Download info = known != pending.end() ? *known : nullptr;
    for (const TaskPtr& task : running)
        if (isSame(task->info)) info = task->info;
    if (!info) {
        if (pending.empty() && running.empty()) isRoomShort = FilePathTools::IsDiskFull();
        info = std::make_shared<DownloadInfo>();
        info->fileName = std::move(fileName);
        info->fileMd5 = std::move(md5);
        info->url = std::move(url);
        info->isOnlyCollected = isOnlyCollected;
        pending.push_back(info);
    }
    info->isOnlyCollected &= isOnlyCollected;
    info->onComplete.Add(std::move(onComplete));
    return info;
}

void DownloadManager::OnFrame() {
    std::deque<Download> aborted;
    std::erase_if(pending, [&](const Download& info) {
        if (info->result == DownloadResult::ForceAbort) aborted.push_back(info);
        return info->result == DownloadResult::ForceAbort;
    });
    for (const Download& info : aborted) Finish(*info);

    // Two versions of one file would be collected in the same place, so the later one waits.
    auto canStart = [this](const Download& info) {
        auto isSameFile = [&](const TaskPtr& task) { return task->info->fileName == info->fileName; };
        return Clock::GameTime() >= info->restsUntil && std::ranges::none_of(running, isSameFile);
    };
    for (auto free = (isRoomShort ? 1 : maxDownloads) - std::ssize(running); free > 0; --free) {
        auto next = std::ranges::find_if(pending, canStart);
        if (next == pending.end()) return;
        Download info = std::move(*next);
        pending.erase(next);
        StartTask(std::move(info));
    }
}

void DownloadManager::SetMaxDownloadsCount(int count) {
    maxDownloads = count;
    Log::Info("Set Max Downloads Count:{0}", count);
}

void DownloadManager::StartTask(Download info) {
    // Names and addresses come from lists that others made.
    if (info->url.empty() || !Files::IsPlain(info->fileName)) {
        Log::Error("there is no such download: {0}", info->fileName);
        info->result = DownloadResult::Failed;
        return Finish(*info);
    }
    TaskPtr task = running.emplace_back(std::make_shared<Task>());
    task->info = info;
    task->collected = CollectedPath(info->fileName);
    info->downloadedSize = static_cast<int64_t>(Files::Size(task->collected).value_or(0));
    AskSize(task);
}

void DownloadManager::AskSize(const TaskPtr& task) {
    DownloadInfo& info = *task->info;
    Log::Debug("Start Download:{0}", info.fileName);
    Report(Protocol::COMMON_GAME_EVENT_TYPE_HEAD_FILE_START, info, 0, std::to_string(info.retry));
    task->request = Platform::Http::Send(
        {.method = "HEAD", .url = info.url, .connectTimeout = connectTimeout, .timeout = sizeTimeout},
        {this, [=, this, &info](const HttpAnswer& answer) {
             if (task->failure != DownloadResult::Success) {  // Aborted, though the size may have come all the same.
                 Report(Protocol::COMMON_GAME_EVENT_TYPE_HEAD_FILE_ABORT, info, 0, std::to_string(info.retry));
                 return EndAttempt(task, task->failure);
             }
             auto size = Platform::ParseNumber<int64_t>(answer.Header("Content-Length"));
             if (answer.IsGood() && size && *size >= 0 && *size <= largestFile) {
                 Report(Protocol::COMMON_GAME_EVENT_TYPE_HEAD_FILE_SUCCESS, info, *size, std::to_string(info.retry));
                 Log::Debug("Will download {0} bytes for  '{1}'", *size, info.fileName);
                 info.downloadSize = *size;
                 return info.downloadedSize == *size ? Check(task) : Fetch(task);
             }
             Report(HeadEvent(answer.end), info, 0, std::to_string(info.retry));
             Log::Warning("the size of {0}: {1}", info.fileName, answer.Problem());
             EndAttempt(task, answer.status ? DownloadResult::Failed : DownloadResult::ServerUnreachable);
         }});
}

void DownloadManager::Fetch(const TaskPtr& task) {
    DownloadInfo& info = *task->info;
    Report(Protocol::COMMON_GAME_EVENT_TYPE_DOWNLOAD_FILE_START, info, info.downloadedSize);
    task->request = Platform::Http::Send(
        {.url = info.url,
         .headers = {{"Range", Platform::Format("bytes={0}-{1}", info.downloadedSize, info.downloadSize)}},
         .connectTimeout = connectTimeout,
         .timeout = timeout,
         .mayTakeLong = true,
         .limit = largestFile},
        {this,
         [=, this, &info](const HttpAnswer& answer) {
             if (answer.IsGood() && task->failure == DownloadResult::Success) return Check(task);
             if (task->failure == DownloadResult::ForceAbort) {
                 Report(Protocol::COMMON_GAME_EVENT_TYPE_HEAD_FILE_ABORT, info, 0, std::to_string(info.retry));
                 return EndAttempt(task, task->failure);
             }
             Log::Warning("the download of {0}: {1}", info.fileName, answer.Problem());
             if (task->failure == DownloadResult::Success) {  // Otherwise Keep has reported it.
                 bool isRefused = answer.end == Platform::HttpEnd::Finished;
                 Report(Protocol::COMMON_GAME_EVENT_TYPE_DOWNLOAD_FILE_FAILURE, info,
                        isRefused ? info.downloadedSize : 0, isRefused ? std::to_string(answer.status) : "rep=null");
                 task->failure = isRefused ? DownloadResult::Failed : DownloadResult::ServerUnreachable;
             }
             if (answer.status == 416) Files::Delete(task->collected);  // we hold more than there is
             EndAttempt(task, task->failure);
         }},
        {this, [=, this](const HttpAnswer& head, std::string_view bytes) { Keep(*task, head.status, bytes); }});
}

void DownloadManager::Keep(Task& task, int status, std::string_view bytes) {
    if (status >= 300 || task.failure != DownloadResult::Success) return;
    DownloadInfo& info = *task.info;
    // The server sends all of it though the rest was asked for.
    if (status == 200 && !std::exchange(task.isWhole, true) && info.downloadedSize) {
        Files::Delete(task.collected);
        info.downloadedSize = 0;
    }
    auto fail = [&](const char* reason) {
        Report(Protocol::COMMON_GAME_EVENT_TYPE_DOWNLOAD_FILE_FAILURE, info, info.downloadedSize, reason);
        task.failure = DownloadResult::Failed;
        task.request.Abort();
    };
    if (info.downloadedSize + std::ssize(bytes) > info.downloadSize) {
        Files::Delete(task.collected);
        return fail("longer than announced");
    }
    Files::Result written =
        FilePathTools::HasRoomFor(bytes.size()) ? Files::Append(task.collected, bytes) : Files::Result::NoSpace;
    if (written != Files::Result::Done) {
        const char* stage = written == Files::Result::NoSpace ? "DiskFullException" : "IOException";
        EventManager::Trigger(DownloadFileEvent{info.fileName, stage, info.downloadedSize});
        // The parts of several files would take the last room from each other, and none would ever be whole.
        auto isOther = [&](const TaskPtr& other) {
            return other.get() != &task && other->failure == DownloadResult::Success;
        };
        if (written == Files::Result::NoSpace && std::ranges::any_of(running, isOther)) {
            Files::Delete(task.collected);
            isRoomShort = true;
        }
        return fail(stage);
    }
    info.downloadedSize += static_cast<int64_t>(bytes.size());
    info.onProgress.Raise(info);
}

void DownloadManager::Check(const TaskPtr& task) {
    // The worker passes the task on: its callbacks must not be destroyed there.
    Platform::RunOnWorker([task = task]() mutable {
        auto digest = Files::Secure(task->collected) ? Platform::Md5OfFile(task->collected) : std::nullopt;
        Platform::RunOnMain(
            [task = std::move(task), md5 = digest ? Platform::Hex(*digest) : ""] { Instance().OnDigest(task, md5); });
    });
}

void DownloadManager::OnDigest(const TaskPtr& task, const std::string& md5) {
    if (std::ranges::count(running, task) == 0) return;  // of a run that is over
    DownloadInfo& info = *task->info;
    if (task->failure != DownloadResult::Success) return EndAttempt(task, task->failure);
    if (md5 != TrimmedDigest(info.fileMd5)) {
        Log::Warning("md5 error, retry download:{0} => {1} ## {2}", info.fileName, md5, info.fileMd5);
        Report(Protocol::COMMON_GAME_EVENT_TYPE_DOWNLOAD_FILE_FAILURE, info, info.downloadedSize, "md5");
        Files::Delete(task->collected);
        return EndAttempt(task, DownloadResult::Md5Error);
    }
    Log::Debug("md5 check success, move temp to final :{0}", info.fileName);
    if (!info.isOnlyCollected && !PutInPlace(info.fileName)) return EndAttempt(task, DownloadResult::Failed);
    Report(Protocol::COMMON_GAME_EVENT_TYPE_DOWNLOAD_FILE_SUCCESS, info, info.downloadedSize);
    EndAttempt(task, DownloadResult::Success);
    EventManager::Trigger(DownloadFileEvent{info.fileName, "finish", info.downloadedSize});
}

void DownloadManager::EndAttempt(const TaskPtr& task, DownloadResult result) {
    Download info = task->info;
    std::erase(running, TaskPtr(task));
    if (info->result == DownloadResult::ForceAbort) return Finish(*info);
    info->result = result;
    if (result == DownloadResult::Success || info->retry < 1) return Finish(*info);
    // A lost network is often back in a moment, so the pauses are 1, 2 and 4 seconds.
    if (result == DownloadResult::ServerUnreachable) info->restsUntil = Clock::GameTime() + (8 >> info->retry);
    info->retry--;
    pending.push_back(info);
}

void DownloadManager::Finish(DownloadInfo& info) {
    info.isFinished = true;
    info.onComplete.Raise(info);
}

void DownloadManager::AbortDownloadTask(const std::string& fileName) {
    for (const TaskPtr& task : running) {
        if (task->info->fileName != fileName) continue;
        task->info->result = task->failure = DownloadResult::ForceAbort;
        Log::Debug("Cancelling download: {0}", fileName);
        task->request.Abort();
    }
}

void DownloadManager::AbortAllDownloadTask() {
    for (const Download& info : pending) info->result = DownloadResult::ForceAbort;
    for (const TaskPtr& task : running) AbortDownloadTask(task->info->fileName);
}

DownloadManager::Checksums DownloadManager::FiterUpdateFiles(const Checksums& files) {
    Checksums needed;
    for (const auto& [bundle, md5] : files)
        if (!HasDigest(FilePathTools::GetBundleLoadPath(bundle), md5)) needed[bundle] = md5;
    return needed;
}

void DownloadManager::CopyBundleToDownloadFolder(BundleCopy copy, Platform::Callback<> onComplete,
                                                 Platform::Callback<const std::string&> onError) {
    // Callbacks must not be copied or destroyed on another thread.
    auto tell = std::make_shared<std::function<void(const std::vector<std::string>&)>>([=](const auto& failed) {
        for (const std::string& file : failed) onError(file + " copy error");
        if (failed.empty()) onComplete();
    });
    Platform::RunOnWorker([copy = std::move(copy), tell = std::move(tell)]() mutable {
        if (copy.clearDir) Files::Delete(copy.destination);
        std::vector<std::string> failed;
        for (const std::string& name : copy.names) {
            std::string source = Files::Join(copy.source, name + ".ab");
            auto bytes = Files::Read(source);
            if (!bytes || Files::Write(Files::Join(copy.destination, name + ".ab"), *bytes) != Files::Result::Done)
                failed.push_back(source);
        }
        Platform::RunOnMain([tell = std::move(tell), failed] { (*tell)(failed); });
    });
}

}

template class Framework::Manager<Sdk::DownloadManager>;
