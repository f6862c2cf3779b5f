// Connects the world with the home screen, the tutorial and the story.
#include "decoration/world/camera/WorldHost.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/model/DecoNode.h"
#include "decoration/world/model/DecoWorld.h"
#include "framework/Feature.h"
#include "framework/SceneHooks.h"
#include "ui/guide/GuideSubSystem.h"
#include "ui/guide/story/StorySubSystem.h"
#include "ui/home/window/HomeHooks.h"

namespace Game {
namespace {

class HomeAsWorldHost : public WorldHost {
    bool IsShowingGuide() const override { return GuideSubSystem::Instance().IsShowingGuide(); }
    void StartGuideLogic() override { SceneHooks::Instance().homeGuideDue.Raise(); }

    void ShowHomeUI(bool shown) override {
        if (shown)
            UIHomeMainController::ShowUI(HomeMotion::Animated);
        else
            UIHomeMainController::HideUI(HomeMotion::Immediate);
    }

    // The story calls back with false when no dialogue starts, but the world expects no call then.
    bool TriggerOpeningStory(std::string_view parameter, Callback<bool> onFinish) override {
        return StorySubSystem::Instance().Trigger(StoryTrigger::OpenAni, parameter, Unowned([onFinish](bool finished) {
                                                      if (finished) onFinish(true);
                                                  }));
    }
};

void OnRoomEntered(bool entered) {
    if (!entered) return;
    HomeRooms::Get().ShowBubbles();
    GuideSubSystem::Instance().Trigger(GuideTriggerPosition::EnterRoom);
}

// A mended building leads on into its first unfinished room.
void EnterRoomOf(DecoNode& node) {
    if (!node.IsOwned() || !node.BindRoomConfig() || node.IsBindRoomFinish()) return;
    HomeRooms::Get().HideBubbles();
    HomeRooms::Get().CoverScreen(
        HomeRooms::MaskTarget::Room,
        {&node, [&node] { HomeRooms::Get().EnterRoom(node.GetBuildingRoom(), OnRoomEntered); }});
}

class DecorateButton : public HomeWorld {
    void OnDecorate() override {
        DecoManager& deco = DecoManager::Instance();
        if (!deco.IsInWorld)
            return HomeRooms::Get().CoverScreen(HomeRooms::MaskTarget::World,
                                                [] { DecoManager::Instance().TransToWorld(); });
        DecoWorld* world = deco.CurrentWorld();
        DecoNode* node = world ? world->GetSuggestNode() : nullptr;
        if (!node) return;
        constexpr float scale = 1;
        constexpr int speed = 10;
        world->LookAtSuggestNodeBySpeed(node, Animate::Yes, scale, speed, {node, [node] { EnterRoomOf(*node); }});
    }
};

}

void AddWorldAtHome(Feature& feature) {
    feature.Provide<HomeAsWorldHost>();
    feature.Provide<DecorateButton>();
}

}
