#include "sdk/asset/ResourceUpdate.h"

#include <algorithm>

#include "framework/DebugSwitches.h"
#include "platform/core/Threads.h"
#include "sdk/api/APIManager.h"
#include "sdk/asset/FilePathTools.h"
#include "sdk/asset/PathManager.h"
#include "sdk/asset/RoomResSystem.h"

namespace Sdk {

using UpdateFiles = VersionManager::UpdateFiles;

namespace {

constexpr int attempts = 3;

// The first digest that is named for a bundle counts.
void Merge(UpdateFiles& all, const UpdateFiles& more) {
    for (const auto& [bundle, md5] : more)
        if (!all.Has(bundle)) all[bundle] = md5;
}

// What had begun to come stays behind when its publication is taken back.
void DropLeftovers(const UpdateFiles& needed) {
    std::vector<std::string> bundles;
    for (const auto& [name, group] : VersionManager::Instance().GetRemoteVersion().ResGroups)
        for (const auto& [bundle, info] : group.AssetBundles)
            if (group.UpdateWholeGroup && !needed.Has(bundle)) bundles.push_back(bundle);
    Platform::RunOnWorker(
        [bundles = std::move(bundles)] { std::ranges::for_each(bundles, DownloadManager::DropCollected); });
}

}

void ResourceUpdate::Run(OnEnd ended) {
    onEnd = std::move(ended);
    patience = {};
    if (isAsking) return;
    ++runs;
    Forget();  // downloads that go on are joined
    AskForList(attempts);
}

void ResourceUpdate::AskForList(int attemptsLeft) {
    VersionManager& versions = VersionManager::Instance();
    isAsking = true;
    versions.LoadVersionFile({this, [=, this, &versions](bool success) {
                                  isAsking = false;
                                  if (!onEnd) return;  // the start has gone on without it
                                  if (versions.OfflineMode() || !APIManager::Instance().HasNetwork())
                                      return End(Result::Current);
                                  if (success) return Compare();
                                  attemptsLeft > 1 ? AskForList(attemptsLeft - 1) : End(Result::NoList);
                              }});
}

void ResourceUpdate::Compare() {
    const VersionManager& versions = VersionManager::Instance();
    UpdateFiles files;
    Merge(files, versions.GetUpdateFilesDict(AssetBundleEnum::UI));
    Merge(files, versions.GetUpdateFilesDict(AssetBundleEnum::Data));
    Merge(files, RoomResSystem::LocalSpriteAtlasFiles());
    UpdateFiles more;
    isListComplete = true;
    needed.Raise(more);
    if (!isListComplete) return End(Result::NoList);
    Merge(files, more);
    if (skipsDownloads || Framework::DebugSwitches::isFBVersion) return End(Result::Current);
    DropLeftovers(files);
    if (files.IsEmpty()) return Download(runs, files, {}, {});

    // The program may have ended between a download and its entry in the list: then the file is here already.
    Platform::RunOnWorker([files, run = runs] {
        UpdateFiles missing;
        std::vector<std::string> here, collected;
        for (const auto& [bundle, md5] : DownloadManager::FiterUpdateFiles(files))
            if (DownloadManager::IsCollected(bundle, md5))
                collected.push_back(bundle);
            else
                missing[bundle] = md5;
        for (const auto& [bundle, md5] : files)
            if (!missing.Has(bundle) && !std::ranges::count(collected, bundle)) here.push_back(bundle);
        Platform::RunOnMain([=] { Instance().Download(run, missing, here, collected); });
    });
}

void ResourceUpdate::Download(int run, const UpdateFiles& files, const std::vector<std::string>& here,
                              const std::vector<std::string>& complete) {
    if (!onEnd || run != runs) return;
    if (!files.IsEmpty()) patience = {};  // a slow device has compared for a while
    arrived = here;
    collected = complete;
    outcome = files.IsEmpty() && here.empty() && collected.empty() ? Result::Current : Result::Updated;
    for (const auto& [bundle, md5] : files)
        downloads.push_back(DownloadManager::Instance().Collect(bundle, md5, {this, &ResourceUpdate::OnDownloaded}));
    welcome.Raise(welcomed);
}

void ResourceUpdate::OnFrame() {
    const bool isWaiting = isAsking || outcome;
    if (!onEnd || !isWaiting) return;
    auto isFinished = [](const auto& download) { return download->isFinished; };
    const bool isReady = outcome && std::ranges::all_of(downloads, isFinished);
    if (isReady && (std::ranges::all_of(welcomed, isFinished) || patience.IsOver())) return End(*outcome);
    if (isReady || !patience.IsLineSilent()) return;
    DownloadManager::Instance().AbortAllDownloadTask();
    End(Result::Silent);
}

void ResourceUpdate::OnDownloaded(const DownloadInfo& file) {
    auto isThis = [&](const auto& download) { return download.get() == &file; };
    if (std::ranges::none_of(downloads, isThis)) return;  // one failed before
    if (file.result == DownloadResult::Success) return;
    DownloadManager::Instance().AbortAllDownloadTask();
    End(Result::Failed);
}

std::optional<float> ResourceUpdate::Progress() const {
    Downloads all = downloads;
    all.insert(all.end(), welcomed.begin(), welcomed.end());
    const DownloadSum sum(all);
    if (sum.total == 0) return std::nullopt;
    return static_cast<float>(sum.done / sum.total);
}

void ResourceUpdate::End(Result result) {
    for (const auto& download : downloads)
        if (download->result == DownloadResult::Success)
            (download->isOnlyCollected ? collected : arrived).push_back(download->fileName);
    // New texts with old pictures, or new views without their tables, fit nobody. So what takes the place of another
    // file waits until all are here, unless the disk has no room for both.
    const bool isDiskFull = FilePathTools::IsDiskFull(), mayReplace = result == Result::Updated || isDiskFull;
    const VersionManager& versions = VersionManager::Instance();
    bool hasMadeRoom = false;
    for (const std::string& bundle : collected) {
        const bool mayChange = mayReplace || !versions.IsHeld(/*group=*/"", bundle, /*checkHash=*/false);
        if (!mayChange || !DownloadManager::PutInPlace(bundle)) continue;
        arrived.push_back(bundle);
        hasMadeRoom = isDiskFull;
    }
    if (!arrived.empty()) VersionManager::Instance().RefreshRemoteToLocal(arrived);
    Forget();
    if (hasMadeRoom && result == Result::Failed) return Compare();  // for the next ones
    std::exchange(onEnd, nullptr)(result);
}

void ResourceUpdate::Forget() {
    arrived.clear();
    collected.clear();
    downloads.clear();
    welcomed.clear();
    outcome.reset();
}

}

template class Framework::Manager<Sdk::ResourceUpdate>;
