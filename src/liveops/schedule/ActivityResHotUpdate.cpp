#include "liveops/schedule/ActivityResHotUpdate.h"

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <optional>

#include "platform/assets/Assets.h"
#include "platform/assets/Bundle.h"
#include "platform/core/Log.h"
#include "platform/data/Files.h"
#include "sdk/asset/DownloadManager.h"
#include "sdk/asset/FilePathTools.h"

namespace Game {
namespace {

struct ResEntry {
    std::string bundle, marker;  // below the download folder
};

// The server's text becomes a path here, so every piece must be a plain name.
std::optional<ResEntry> ReadResEntry(std::string_view name) {
    constexpr std::string_view suffix = ".ab", forbidden{"/\\:\0", 4};
    if (!name.ends_with(suffix) || name.find_first_of(forbidden) != name.npos) return std::nullopt;
    name.remove_suffix(suffix.size());
    std::vector<std::string> pieces(1);
    for (char letter : name)
        if (letter == '_')
            pieces.emplace_back();
        else
            pieces.back() += letter;
    auto isPlain = [](const std::string& piece) { return !piece.empty() && piece != "." && piece != ".."; };
    if (pieces.size() < 3 || !std::ranges::all_of(pieces, isPlain)) return std::nullopt;

    std::string bundle = pieces[0];
    for (size_t i = 1; i + 2 < pieces.size(); ++i) bundle += "/" + pieces[i];
    bundle += suffix;
    return ResEntry{bundle, bundle + "." + pieces[pieces.size() - 2]};
}

// In this version or another.
bool IsOnDevice(const std::string& name) {
    const auto entry = ReadResEntry(name);
    return entry && IsBundleDownloaded(entry->bundle);
}

// A bundle that was cut short is deleted. Its marker has to follow, or the event would open without its views.
void RemoveMarkerOfLostBundle(const std::string& name) {
    const auto entry = ReadResEntry(name);
    if (entry && FilePathTools::IsFileExists(entry->marker) && !IsBundleDownloaded(entry->bundle))
        Files::Delete(FilePathTools::GetBundleLoadPath(entry->marker));
}

template <class Map>
const typename Map::mapped_type* FindOfRun(const Map& map, const std::string& activityId) {
    auto found = map.find(activityId);
    return found == map.end() ? nullptr : &found->second;
}

}

// ---- The lists of a run

void ActivityResHotUpdate::SetActivityAllResMd5Dict(const std::string& activityId, ResEntries allResList) {
    allFiles[activityId] = std::move(allResList);
    areDownloaded.try_emplace(activityId, false);
}

const ActivityResHotUpdate::ResEntries* ActivityResHotUpdate::GetActivityAllMd5List(
    const std::string& activityId) const {
    return FindOfRun(allFiles, activityId);
}

void ActivityResHotUpdate::UpdateActivityUsingResList(const std::string& activityId, ResEntries resList) {
    for (const std::string& entry : resList)
        if (!ReadResEntry(entry)) Log::Error("the event run {0} lists a file with a bad name: {1}", activityId, entry);
    filesInUse[activityId] = std::move(resList);
}

const ActivityResHotUpdate::ResEntries* ActivityResHotUpdate::GetActivityMd5List(const std::string& activityId) const {
    return FindOfRun(filesInUse, activityId);
}

// ---- Whether a run is complete

bool ActivityResHotUpdate::IsActivityResourcesDownloaded(const std::string& activityId) const {
    const bool* flag = FindOfRun(areDownloaded, activityId);
    return flag && *flag && !activityId.empty();
}

bool ActivityResHotUpdate::IsActivityDownloadAllRes(const std::string& activityId) const {
    const ResEntries* inUse = GetActivityMd5List(activityId);
    return inUse && CheckResMd5Exist(*inUse);
}

void ActivityResHotUpdate::CheckSingleActivityResState(const std::string& activityId) {
    auto flag = areDownloaded.find(activityId);
    if (flag == areDownloaded.end()) return;
    const ResEntries* inUse = GetActivityMd5List(activityId);
    if (inUse) std::ranges::for_each(*inUse, RemoveMarkerOfLostBundle);
    // A run that was complete goes on with its files until newer ones have come.
    const bool canGoOn = flag->second && inUse && std::ranges::all_of(*inUse, IsOnDevice);
    flag->second = canGoOn || IsActivityDownloadAllRes(activityId);
}

void ActivityResHotUpdate::CheckActivityResState() {
    for (const auto& [activityId, flag] : areDownloaded) CheckSingleActivityResState(activityId);
}

// ---- Downloads

void ActivityResHotUpdate::TryPullActivityRes() {
    for (const auto& [activityId, inUse] : filesInUse) TryPullSingleActivityRes(activityId);
    PullOtherRes();
}

void ActivityResHotUpdate::TryPullSingleActivityRes(const std::string& activityId) {
    const ResEntries* inUse = GetActivityMd5List(activityId);
    if (!inUse) return;
    // A finished batch gives way to a new one when the run needs a file that it did not need before.
    const ActivityDownloadStatus* known = FindOfRun(downloads, activityId);
    if (known && (known->unfinished > 0 || IsActivityDownloadAllRes(activityId))) return;

    ActivityDownloadStatus& status = downloads[activityId] = {.ResList = *inUse};
    for (const std::string& entry : *inUse) {
        if (!ReadResEntry(entry) || !IsFileNeedDownload(entry)) continue;
        Log::Debug("### 开始下载活动资源: ####{0}", entry);
        ++status.unfinished;
        auto onComplete = [this, activityId, entry](const DownloadInfo& download) {
            OnDownloaded(activityId, entry, download);
        };
        status.DownloadInfoList.push_back(DownloadManager::Instance().DownloadInSeconds(
            activityId, entry, ActivityResType::Activity, {DownloadOwner(), onComplete}, IsOnDevice(entry)));
    }
}

void ActivityResHotUpdate::OnDownloaded(const std::string& activityId, const std::string& entry,
                                        const DownloadInfo& download) {
    const bool hasArrived = download.result == DownloadResult::Success;
    if (!hasArrived && download.result != DownloadResult::ForceAbort)
        Log::Error("can not download : {0}", download.url);

    // A failed batch stays until its other files have ended, so that no file is fetched twice at once.
    ActivityDownloadStatus& status = downloads[activityId];
    status.hasFailed |= !hasArrived;
    ResEntries ready;
    if (hasArrived) (download.isOnlyCollected ? status.collected : ready).push_back(entry);
    if (--status.unfinished == 0) {
        // New views with old pictures fit nobody, but the disk may have no room for both versions.
        auto hasTakenPlace = [](const std::string& each) {
            return IsFileNeedDownload(each) && DownloadManager::PutInPlace(GetFilePath(each));
        };
        if (!status.hasFailed || FilePathTools::IsDiskFull())
            std::ranges::copy_if(status.collected, std::back_inserter(ready), hasTakenPlace);
        if (status.hasFailed) downloads.erase(activityId);
    }
    for (const std::string& each : ready) TakeIn(each);
}

void ActivityResHotUpdate::TakeIn(const std::string& entry) {
    Assets::Forget(GetFilePath(entry));
    DownLoadPost(entry);
    // A first start fetches hundreds of files, so this looks only at the runs that one of them can complete.
    for (const auto& [run, inUse] : filesInUse)
        if (std::ranges::count(inUse, entry) > 0) CheckSingleActivityResState(run);
    resourcesChanged.Raise();
}

bool ActivityResHotUpdate::IsDownloading() const {
    return std::ranges::any_of(downloads, [](const auto& run) { return run.second.unfinished > 0; });
}

float ActivityResHotUpdate::GetActivityResourcesDownloadProgress(const std::string& activityId) const {
    const ActivityDownloadStatus* status = FindOfRun(downloads, activityId);
    return status && !activityId.empty() ? status->GetDownloadProgress() : 0;
}

float ActivityResHotUpdate::ActivityDownloadStatus::GetDownloadProgress() const {
    if (ResList.empty()) return 1;
    auto done = static_cast<float>(ResList.size() - DownloadInfoList.size());
    for (const auto& download : DownloadInfoList)
        done += download->result == DownloadResult::Success ? 1 : download->Progress();
    return done / static_cast<float>(ResList.size());
}

// ---- Single files

std::string ActivityResHotUpdate::GetFilePath(std::string_view fileNameWithMd5) {
    return ReadResEntry(fileNameWithMd5).value_or(ResEntry()).bundle;
}

bool ActivityResHotUpdate::IsFileNeedDownload(std::string_view fileNameWithMd5) {
    if (auto entry = ReadResEntry(fileNameWithMd5); entry && FilePathTools::IsFileExists(entry->marker)) return false;
    Log::Debug("活动资源:{0}需要下载", fileNameWithMd5);
    return true;
}

void ActivityResHotUpdate::ForgetReplacedFiles(const ResEntries& md5List) {
    constexpr auto tolerance = std::chrono::minutes(1);  // a restored backup has written them in any order
    for (const std::string& name : md5List) {
        const auto entry = ReadResEntry(name);
        if (!entry || !FilePathTools::IsFileExists(entry->marker)) continue;
        const std::string marker = FilePathTools::GetBundleLoadPath(entry->marker);
        std::error_code missing;
        const auto written = std::filesystem::last_write_time(FilePathTools::GetBundleLoadPath(entry->bundle), missing);
        if (!missing && written - std::filesystem::last_write_time(marker, missing) > tolerance) Files::Delete(marker);
    }
}

void ActivityResHotUpdate::DownLoadPost(std::string_view fileNameWithMd5) {
    auto entry = ReadResEntry(fileNameWithMd5);
    if (!entry || FilePathTools::IsFileExists(entry->marker)) return;
    const std::string path = FilePathTools::GetBundleLoadPath(entry->marker);
    Files::Append(path, "");
    Log::Debug("ActivityResHotUpdate DownLoadPost : {0}", path);
}

bool ActivityResHotUpdate::CheckResExist(const std::vector<std::string>& resPathList) {
    return std::ranges::all_of(
        resPathList, [](const std::string& path) { return Files::IsPlain(path) && FilePathTools::IsFileExists(path); });
}

bool ActivityResHotUpdate::CheckResMd5Exist(const ResEntries& md5List) {
    return std::ranges::none_of(md5List, IsFileNeedDownload);
}

}
