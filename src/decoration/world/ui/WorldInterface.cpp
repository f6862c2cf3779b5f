// Registers what the player touches on the lane: the bubbles, the node panel, their pop-ups and the story day.
#include "config/NewWorld.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/model/DecoRooms.h"
#include "decoration/world/ui/KeepScaleAndPosition.h"
#include "decoration/world/ui/Main_WorldDecorationController.h"
#include "decoration/world/ui/StoryDayCard.h"
#include "decoration/world/ui/UIPopupBuildingFinishController.h"
#include "decoration/world/ui/UIPopupMaskController.h"
#include "decoration/world/ui/bubbles/NodeBubbleManager.h"
#include "framework/Feature.h"
#include "framework/SceneHooks.h"
#include "game/merge/model/BoardHooks.h"
#include "home/window/HomeHooks.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

class AffordablePlaces : public AffordableDecorations {
    int Count() const override {
        if (!Config::isNewWorld()) return DecoRooms::Get().CountAffordableNodes();
        const DecoWorld* world = DecoManager::Instance().CurrentWorld();
        if (!world) return 0;
        int count = 0;
        for (const auto& [areaId, nodes] : world->GetUnlockAndNotOwnedNodes())
            for (const DecoNode* node : nodes) count += !node->IsOwned() && node->CanAfford();
        for (const auto& [id, node] : DecoWorld::NodeLib)
            if (node->IsOwned() && !node->IsBindRoomFinish())
                count += DecoRooms::Get().CountAffordableNodesOf(node->GetBuildingRoom());
        return count;
    }
};

void ResetBubbles() {
    NodeBubbleManager& bubbles = NodeBubbleManager::Instance();
    bubbles.UnLoadBubble();
    bubbles.SetBubbleActive(true);
    bubbles.Init();
}

}

void AddWorldInterface(Feature& feature) {
    RegisterComponents<KeepScaleAndPosition>();
    feature.Add(HomeSubView{.type = UIHomeMainController::UIType::World,
                            .view = "Home/UIWorldDecoration",
                            .controller = &TypeOf<Main_WorldDecorationController>()});
    feature.Window<UIPopupBuildingFinishController>(UINameConst::UIPopupBuildingFinish, {.areaId = 101});
    feature.Window<UIPopupMaskController>(UINameConst::UIPopupMask, [] {
        return MaskArgs{.camera = DecoManager::Instance().GetCamera(), .isPlayCameraAni = false};
    });
    feature.Provide<AffordablePlaces>();

    feature.OnLoad(LoadStep::NodeBubbles, ResetBubbles);
    SceneHooks::Instance().loggedOut.Add(ResetBubbles);
    SceneHooks::Instance().homeEntered.Add(HomeStep::Other, StoryDayCard::ShowRetrieveReward);
}

}
