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
    // Resources that are published while the player is here take no area away. The next start fetches them.
    int CountMissingBundles(int areaId) override {
        if (complete->contains(areaId)) return 0;
        size_t missing = AssetCheckManager::Instance().GetAreaResNeedToDownload(areaId).Count();
        if (missing == 0) complete->insert(areaId);
        return static_cast<int>(missing);
    }
    FollowTargetBase* CreateOverlay(int areaId) override {
        return UIAreaLoadingComponent::Create(areaId, UIRoot::Instance().mWorldUIRoot);
    }

    OfPlayer<std::set<int>> complete;
};

// Loading fetches the areas that the player has reached. It asks before the tables are loaded.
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
    feature.OnInit([] { ResourceUpdate::Instance().needed.Add({&AssetCheckManager::Instance(), &AddReachedAreas}); });
    feature.ScriptKey("area-missing", [](int areaId) { return AreaDownloads::Get().CountMissingBundles(areaId); });
}

}
