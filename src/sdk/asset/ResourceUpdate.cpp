#include "sdk/asset/ResourceUpdate.h"

#include <algorithm>

#include "framework/DebugSwitches.h"
#include "platform/core/Threads.h"
#include "platform/time/Timers.h"
#include "sdk/api/APIManager.h"
#include "sdk/asset/FilePathTools.h"
#include "sdk/asset/PathManager.h"
#include "sdk/asset/RoomResSystem.h"

namespace Sdk {

using UpdateFiles = VersionManager::UpdateFiles;

namespace {

constexpr int attempts = 3;
constexpr double pause = 1;  // seconds, after which a lost network is often back

// The first digest that is named for a bundle counts.
void Merge(UpdateFiles& all, const UpdateFiles& more) {
    for (const auto& [bundle, md5] : more)
        if (!all.Has(bundle)) all[bundle] = md5;
}

// What had begun to come stays behind when its publication is taken back.
void DropLeftovers() {
    auto isWanted = [](const std::string& bundle) {
        const VersionManager& versions = VersionManager::Instance();
        for (const auto& [name, group] : versions.GetRemoteVersion().ResGroups)
            if (group.AssetBundles.Has(bundle)) return !versions.IsHeld(name, bundle, /*checkHash=*/true);
        return false;
    };
    Platform::RunOnWorker([isWanted] {
        Platform::RunOnMain([isWanted, begun = DownloadManager::ListCollected()] {
            for (const std::string& bundle : begun)
                if (!isWanted(bundle)) DownloadManager::DropCollected(bundle);
        });
    });
}

}

bool ResourceUpdate::Set::HasFinished() const {
    return std::ranges::all_of(downloads, &DownloadInfo::isFinished);
}

bool ResourceUpdate::Set::IsWhole() const {
    auto isLacking = [](const auto& file) { return file->isOnlyCollected && file->result != DownloadResult::Success; };
    return std::ranges::none_of(downloads, isLacking);
}

ResourceUpdate::Set ResourceUpdate::Sort(const UpdateFiles& files) {
    Set set{.missing = DownloadManager::FiterUpdateFiles(files)};
    // The program may have ended between a download and its entry in the list: then the file is here already.
    for (const auto& [bundle, md5] : files)
        if (!set.missing.Has(bundle)) set.here.push_back(bundle);
    set.missing.RemoveIf([&](const std::string& bundle, const std::string& md5) {
        if (!DownloadManager::IsCollected(bundle, md5)) return false;
        set.collected.push_back(bundle);
        return true;
    });
    return set;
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
                                  if (attemptsLeft == 1) return End(Result::NoList);
                                  isAsking = true;
                                  Platform::After(this, pause, [=, this] { AskForList(attemptsLeft - 1); });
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
    UpdateFiles wishes;
    welcome.Raise(wishes);
    wishes.RemoveIf([&](const std::string& bundle, const std::string&) { return files.Has(bundle); });
    DropLeftovers();
    if (files.IsEmpty() && wishes.IsEmpty()) return Download(runs, {}, {});
    Platform::RunOnWorker([files, wishes, run = runs] {
        Platform::RunOnMain([needs = Sort(files), more = Sort(wishes), run] { Instance().Download(run, needs, more); });
    });
}

void ResourceUpdate::Download(int run, Set needs, Set wishes) {
    if (!onEnd || run != runs) return;
    first = std::move(needs);
    later = std::move(wishes);
    if (!first.missing.IsEmpty()) patience = {};  // a slow device has compared for a while
    const bool isCurrent = first.missing.IsEmpty() && first.here.empty() && first.collected.empty();
    outcome = isCurrent ? Result::Current : Result::Updated;
    DownloadManager& manager = DownloadManager::Instance();
    for (const auto& [bundle, md5] : first.missing)
        first.downloads.push_back(manager.Collect(bundle, md5, {this, &ResourceUpdate::OnDownloaded}));
    for (const auto& [bundle, md5] : later.missing) later.downloads.push_back(manager.Renew(bundle, md5));
}

void ResourceUpdate::OnFrame() {
    const bool isWaiting = isAsking || outcome;
    if (!onEnd || !isWaiting) return;
    const bool isReady = outcome && first.HasFinished();
    const bool isWorthWaiting = !later.HasFinished() && !patience.IsOver() && APIManager::Instance().HasNetwork();
    if (isReady && !isWorthWaiting) return End(*outcome);
    if (isReady || !patience.IsLineSilent()) return;
    DownloadManager::Instance().AbortAllDownloadTask();
    End(Result::Silent);
}

void ResourceUpdate::OnDownloaded(const DownloadInfo& file) {
    auto isThis = [&](const auto& download) { return download.get() == &file; };
    if (std::ranges::none_of(first.downloads, isThis)) return;  // one failed before
    if (file.result == DownloadResult::Success) return;
    DownloadManager::Instance().AbortAllDownloadTask();
    End(Result::Failed);
}

std::optional<float> ResourceUpdate::Progress() const {
    std::vector<DownloadManager::Download> all = first.downloads;
    all.insert(all.end(), later.downloads.begin(), later.downloads.end());
    const DownloadSum sum(all);
    if (sum.total == 0) return std::nullopt;
    return static_cast<float>(sum.done / sum.total);
}

void ResourceUpdate::End(Result result) {
    // New texts with old pictures, or new scenery without its tables, fit nobody. So what takes the place of another
    // file waits until all are here, unless the disk has no room for it beside an older download.
    const bool isDiskFull = FilePathTools::IsDiskFull();
    VersionManager& versions = VersionManager::Instance();
    std::vector<std::string> arrived;
    bool isWhole = true, hasMadeRoom = false;
    for (Set* set : {&first, &later}) {
        isWhole = isWhole && set->IsWhole();
        arrived.insert(arrived.end(), set->here.begin(), set->here.end());
        for (const auto& download : set->downloads)
            if (download->result == DownloadResult::Success && download->isOnlyCollected)
                set->collected.push_back(download->fileName);
        for (const std::string& bundle : set->collected) {
            const bool makesRoom = isDiskFull && FilePathTools::IsFileExists(bundle);
            const bool mayChange = isWhole || makesRoom || !versions.IsHeld(/*group=*/"", bundle, /*checkHash=*/false);
            if (!mayChange || !DownloadManager::PutInPlace(bundle)) continue;
            arrived.push_back(bundle);
            hasMadeRoom |= makesRoom;
        }
    }
    if (!arrived.empty()) versions.RefreshRemoteToLocal(arrived);
    Forget();
    if (hasMadeRoom && result == Result::Failed) return Compare();  // for the next ones
    if (result == Result::Failed) versions.DoubtRemoteVersion();
    std::exchange(onEnd, nullptr)(result);
}

void ResourceUpdate::Forget() {
    first = later = {};
    outcome.reset();
}

}

template class Framework::Manager<Sdk::ResourceUpdate>;
