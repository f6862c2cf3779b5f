// Registers what the player touches in a room.
#include "config/NewWorld.h"
#include "decoration/room/model/RoomHooks.h"
#include "decoration/room/model/RoomManager.h"
#include "decoration/room/ui/Main_DecorationController.h"
#include "decoration/room/ui/RoomRewardBoxLogic.h"
#include "decoration/room/ui/RoomTimeLineManager.h"
#include "decoration/world/model/DecoManager.h"
#include "framework/Feature.h"
#include "framework/SceneHooks.h"
#include "home/window/HomeHooks.h"
#include "platform/time/Completing.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/WindowTurn.h"

namespace Game {

namespace {

// The game may have ended between the last purchase in a room and its box.
Routine OpenBoxesLeftOver(Callback<> done) {
    const DecoManager& deco = DecoManager::Instance();
    RoomManager& rooms = RoomManager::Instance();
    while (WindowTurn::IsTaken()) co_await NextFrame();  // a level may be due as well
    if (!Config::isNewWorld()) co_await RoomRewardBoxLogic::RoomDecorationBoxLogic(Callback<>());
    for (int index = 0; Config::isNewWorld() && rooms.GetRoomIdByChapterIndex(index) > 0; ++index) {
        int roomId = rooms.GetRoomIdByChapterIndex(index), areaId = deco.GetAreaIdByRoomId(roomId);
        if (areaId > 0 && deco.CheckAreaHasReward(areaId))
            co_await RoomRewardBoxLogicPlanB::RoomDecorationBoxLogic(Callback<>(), roomId);
    }
    if (int barn = rooms.GetActivityRoomId(); RoomRewardBoxLogic::IsBoxLeftOver(barn))
        co_await RoomRewardBoxLogic::OpenBoxLeftOver(barn);
    done();
}

class ScreensOfRooms : public RoomScreens {
    static Main_DecorationController* View() { return Main_DecorationController::mainController.Get(); }

    void UpdateBubble() override {
        if (View()) View()->UpdateBubble();
        UIHomeMainController::UpdateRoomBubbles();
    }
    void ShowHideBubbles(bool shown) override {
        if (View()) View()->ShowHideBubbles(shown);
    }
    void ChooseBubble(int nodeId) override {
        if (View()) View()->ChoiceBubble(nodeId);
    }
    bool ChooseNextPiece() override { return View() && View()->ChooseNextPiece(); }
    bool LeaveCloseUp() override { return View() && View()->LeaveCloseUp(); }
    void CloseDetail() override {
        if (!View()) return;
        View()->Hide();
        View()->UpdateBubble();
    }
    Task<> ShowRewardBox() override {
        Task<> ended;
        StartShared(OpenBoxesLeftOver(Completing(ended)));
        return ended;
    }
};

// Points at the first bubble as soon as the player can pay for it.
bool TriggerFirstBubble() {
    RoomManager& rooms = RoomManager::Instance();
    bool isDue = !Config::isNewWorld() && rooms.GetRoomId() == rooms.GetFirstRoomId() &&
                 rooms.GetRoomProgress(rooms.GetRoomId()).decNum == 0 && rooms.GetCanDecorationNodeNum() > 0;
    return isDue && GuideSubSystem::Instance().Trigger(GuideTriggerPosition::ClickDecoNode);
}

}

void AddRoomInterface(Feature& feature) {
    feature.Add(HomeSubView{.type = UIHomeMainController::UIType::Room,
                            .view = "Home/UIDecorationMain",
                            .controller = &TypeOf<Main_DecorationController>()});
    feature.Provide<ScreensOfRooms>();
    feature.Add(HomeGuideStep{TriggerFirstBubble});
    SceneHooks::Instance().loggedOut.Add(
        [] { RoomTimeLineManager::Instance().StopRoomAnim(RoomTimeLineManager::Furniture::AsItIs); });
}

}
