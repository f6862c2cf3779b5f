#include <set>

#include "config/decoration/DecorationConfigManager.h"
#include "decoration/world/downloads/AreaDownloadOverlay.h"
#include "decoration/world/downloads/UIPopupMapDownloadController.h"
#include "decoration/world/views/DecoAreaGraphic.h"
#include "framework/Feature.h"
#include "framework/Presence.h"
#include "platform/data/JsonValue.h"
#include "sdk/asset/ResourceUpdate.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIRoot.h"

namespace Game {

namespace {

class CheckedAreaDownloads : public AreaDownloads {
    // Newer resources take no area away. They come with a start.
    int CountMissingBundles(int areaId) override {
        if (complete->contains(areaId)) return 0;
        constexpr bool checkHash = false;
        const VersionManager& versions = VersionManager::Instance();
        int missing = 0;
        for (const auto& [bundle, md5] : AssetCheckManager::Instance().GetAreaResNeedToDownload(areaId))
            missing += !versions.IsHeld(/*group=*/"", bundle, checkHash);
        if (missing == 0) complete->insert(areaId);
        return missing;
    }
    FollowTargetBase* CreateOverlay(int areaId) override {
        return UIAreaLoadingComponent::Create(areaId, UIRoot::Instance().mWorldUIRoot);
    }

    OfPlayer<std::set<int>> complete;
};

// Loading begins to fetch the areas that the player has reached. It asks before the tables are loaded.
void AddReachedAreas(AssetCheckManager::Files& files) {
    constexpr bool onlyOnce = true;
    DecoTables::DecorationConfigManager::InitConfigs(onlyOnce);
    for (const auto& [bundle, md5] : AssetCheckManager::Instance().GetNeedDownloadFiles()) files.Add(bundle, md5);
}

}

void AddAreaDownloads(Feature& feature) {
    feature.SubSystem<AssetCheckManager>(SubSystemOrder::AssetCheckManager);
    feature.Provide<CheckedAreaDownloads>();
    feature.Window<UIPopupMapDownloadController>(UINameConst::UIPopupMapDownload);
    feature.OnInit([] { ResourceUpdate::Instance().welcome.Add({&AssetCheckManager::Instance(), &AddReachedAreas}); });
    feature.ScriptKey("area-missing", [](int areaId) { return AreaDownloads::Get().CountMissingBundles(areaId); });
}

}
