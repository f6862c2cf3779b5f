// Connects the world with the home screen.
#include <algorithm>

#include "decoration/world/camera/WorldHost.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/model/DecoNode.h"
#include "decoration/world/model/DecoWorld.h"
#include "decoration/world/views/DecoAreaGraphic.h"
#include "decoration/world/views/DecoWorldGraphic.h"
#include "framework/Feature.h"
#include "framework/SceneHooks.h"
#include "home/window/HomeHooks.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {
namespace {

class HomeAsWorldHost : public WorldHost {
    void StartGuideLogic() override { SceneHooks::Instance().homeGuideDue.Raise(); }

    void ShowHomeUI(bool shown) override {
        if (shown)
            UIHomeMainController::ShowUI(HomeMotion::Animated);
        else
            UIHomeMainController::HideUI(HomeMotion::Immediate);
    }
};

// Otherwise the area has only a sign that offers it.
bool IsOnDevice(const DecoNode& node) {
    return AreaDownloads::Get().CountMissingBundles(node.Area().Id()) == 0;
}

// A passing message or the home bars hold nobody back.
bool IsWindowOpen() {
    return std::ranges::any_of(UIManager::Instance().ShownWindows(), [](const UIWindow* window) {
        const UIWindowLayer layer = window->uiWindowLayer;
        return (layer == UIWindowLayer::Normal || layer == UIWindowLayer::Notice) &&
               window->m_WindowType != UIWindowType::Fixed;
    });
}

class DecorateButton : public HomeWorld {
    void OnDecorate() override {
        DecoManager& deco = DecoManager::Instance();
        if (!deco.IsInWorld)
            return HomeRooms::Get().CoverScreen(HomeRooms::MaskTarget::World,
                                                [] { DecoManager::Instance().TransToWorld(); });
        DecoWorld* world = deco.CurrentWorld();
        DecoNode* node = world ? world->GetSuggestNode() : nullptr;
        if (!node) {  // all is mended and furnished
            if (world && world->IsFinish()) UIManager::Instance().OpenWindow(UINameConst::UIPopupMapComingSoon);
            return;
        }
        if (!IsOnDevice(*node)) return DecoWorldGraphic::Of(*world).Camera().FocusArea(node->Area().Id());
        // The looks can be tried before there are coins for one.
        if (!node->IsOwned()) return deco.SelectNode(*node);
        // A mended building leads on into its first unfinished room, unless a window has opened on the way.
        auto onArrival = [node] {
            if (!node->IsBindRoomFinish() && !IsWindowOpen()) DecoManager::Instance().EnterRoomOf(*node);
        };
        constexpr float scale = 1;
        constexpr int speed = 10;
        world->LookAtSuggestNodeBySpeed(node, Animate::Yes, scale, speed, deco.Want({node, onArrival}));
    }
};

}

void AddWorldAtHome(Feature& feature) {
    feature.Provide<HomeAsWorldHost>();
    feature.Provide<DecorateButton>();
}

}
