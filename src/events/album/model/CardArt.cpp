#include "events/album/model/CardArt.h"

#include <algorithm>

#include "platform/core/Clock.h"
#include "platform/core/Format.h"
#include "platform/time/Timers.h"
#include "sdk/asset/VersionManager.h"

namespace Game {

namespace {

std::vector<AssetGroup> GetDownloadAssetGroups(int themeId) {
    constexpr auto group = "CardCollection";
    const std::string atlas = Format("spriteatlas/card{0}atlas", themeId);
    return {{group, VersionManager::Instance().ChooseAtlas(group, atlas + "/hd", atlas + "/sd",
                                                           VersionManager::AtlasSize::WhatIsHere,
                                                           /*checkHash=*/true) +
                        ".ab"},
            {group, Format("prefabs/card{0}.ab", themeId)}};
}

}

bool CardArt::IsResReady(int themeId) {
    constexpr double seconds = 1;
    Answer& answer = answers[themeId];
    if (answer.isReady || Clock::RealTime() < answer.until) return answer.isReady;
    const std::vector<AssetGroup> groups = GetDownloadAssetGroups(themeId);
    auto isHeld = [](const AssetGroup& file) {
        return VersionManager::Instance().IsHeld(file.groupName, file.resPath, /*checkHash=*/false);
    };
    answer.isReady =
        std::ranges::all_of(groups, isHeld) && AssetCheckManager::Instance().ResDownloadFitter(groups).IsEmpty();
    answer.until = Clock::RealTime() + seconds;
    return answer.isReady;
}

void CardArt::TryDownloadRes(int themeId, Callback<float, const std::string&> progress, Callback<bool> finished) {
    AssetCheckManager& assets = AssetCheckManager::Instance();
    auto files = assets.ResDownloadFitter(GetDownloadAssetGroups(themeId));
    auto watch = std::make_shared<TimerHandle>();
    auto tasks = std::make_shared<AssetCheckManager::Tasks>();
    auto end = [this, themeId, watch, finished](bool) {
        watch->Cancel();
        answers.erase(themeId);
        finished(IsResReady(themeId));
    };
    *tasks = assets.DownloadFiles(files, {this, end});
    if (tasks->empty()) return;
    constexpr double step = 0.1;
    *watch = Every(this, "CardArt" + std::to_string(themeId), step, step,
                   [tasks, progress] { AssetCheckManager::UpdateProgressFromDownloadInfoList(*tasks, progress); });
}

}
