#include "program/states/SceneFsmTransition.h"

#include "common/events/EventEnum.h"
#include "decoration/room/model/RoomManager.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/model/DecoRooms.h"
#include "decoration/world/views/DecoAreaGraphic.h"
#include "framework/SceneHooks.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/finder/MergeResourceManager.h"
#include "game/merge/guide/MergeGuideLogic.h"
#include "game/merge/popups/MergeInfoView.h"
#include "game/merge/screen/MergeMainController.h"
#include "game/orders/model/BaseOrderManager.h"
#include "game/orders/strip/BaseOrderController.h"
#include "liveops/groups/UserGroupManager.h"
#include "platform/time/Completing.h"
#include "program/states/HomeScreen.h"
#include "sdk/storage/records/Home.h"
#include "services/audio/AudioManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIRoot.h"

namespace Game {

namespace {

constexpr double BarsReturnAfter = 0.5;  // seconds

Routine ShowResourceBarSoon() {
    co_await Seconds(BarsReturnAfter);
    if (SceneFsm::Current() == StatusType::Game || SceneFsm::Current() == StatusType::Transition)
        HomeScreen::ShowResourceBar();
}

void CloseBoard() {
    UIRoot::Instance().RemoveTouchBlock();
    UIManager::Instance().CloseWindow(UINameConst::MergeMain);
    SceneHooks::Instance().boardClosed.Raise();
}

// Puts the world or the room behind the board.
Routine PrepareHomeScene() {
    DecoManager& deco = DecoManager::Instance();
    RoomScene* rooms = RoomScene::Find();
    if (IsWorldMode()) {
        const DecoNode* node = deco.CurrentWorld() ? deco.CurrentWorld()->GetSuggestNode() : nullptr;
        const int behindDoor = node && node->IsOwned() ? node->GetBuildingRoom() : 0;
        const bool invites =  // once, until the player has seen the room
            behindDoor > 0 && !SavedHome().roomData.ContainsKey(behindDoor);
        const int visited = RoomManager::Instance().GetRoomId();
        if (deco.GetAreaIdByRoomId(visited) > 0 && !DecoRooms::Get().IsFinish(visited))  // stays there, or out of there
            deco.IsInWorld ? deco.TransToWorld() : deco.TransToRoom();
        else if (rooms && invites && AreaDownloads::Get().CountMissingBundles(node->Area().Id()) == 0)
            rooms->EnterRoom(behindDoor, [] { RoomScene::Find()->UpdateBubbles(); });
        else
            deco.TransToWorld();
    } else if (rooms->LastRoomId() == rooms->CurRoomId() || !rooms->IsLastRoomOnDevice()) {
        deco.TransToRoom();
    } else {
        Task<> entered;
        rooms->EnterRoom(rooms->LastRoomId(), Completing(entered));
        co_await entered;
        rooms->UpdateBubbles();
    }
}

}

void SceneFsmTransition::Enter(const SceneArguments& arguments) {
    AudioManager::PlaySound("sfx_ui_transition");
    if (arguments.empty()) return;
    param.assign(arguments.begin() + 1, arguments.end());
    GuideSubSystem::Instance().CloseCurrent(GuideLimits::Lift);
    MergeResourceManager::Instance().CancelMergeResource();
    UserGroupManager::Instance().UpdateSubUserGroup();

    auto next = arguments.front().As<StatusType>();
    if (next == StatusType::Game) passage = StartShared(EnterGameLogic());
    if (next == StatusType::BackHome) passage = StartShared(EnterHomeLogic());
    if (next == StatusType::FlushGame) SceneFsm::Get()->ChangeState(next, param);
}

void SceneFsmTransition::Exit() {
    passage.Stop();
    lock.Release();
}

Routine SceneFsmTransition::EnterGameLogic() {
    lock = InputLock(nullptr, "the board appears");
    RoomScene* rooms = RoomScene::Find();
    if (rooms) rooms->CloseDetail();
    HomeScreen::SlideOutForBoard();

    BaseOrderManager::Instance().AutoTryCreateOrder();
    MergeMainController* screen = UIManager::Open<MergeMainController>();
    if (!screen) {
        co_await EnterHomeLogic();
        co_return;
    }
    if (MergeBoard* board = screen->Board()) {
        board->RefreshGridsStatus();
        board->RefreshGridsImage();
    }
    EventEnum::UserDataUpdate.Post(0);
    StartShared(ShowResourceBarSoon());
    Task<> appeared;
    screen->PlayAnimation(/*isAppear=*/true, Completing(appeared));
    GuideSubSystem::Instance().FinishCurrent(GuideFinish::Played);
    co_await appeared;

    if (rooms) rooms->Hide();
    DecoViews::Get().ShowScene(false);
    SceneFsm::Get()->ChangeState(StatusType::Game, param);
    lock.Release();
    // A tutorial step that began while the board appeared holds its lock by right.
    if (!GuideSubSystem::Instance().IsShowingGuide()) Input::ReleaseForgottenLocks();
    MergeGuideLogic::Instance().CheckMergeGuide();
    if (BaseOrderController* orders = BaseOrderController::Instance()) orders->ScrollToOrder();
}

Routine SceneFsmTransition::EnterHomeLogic() {
    UIManager::Instance().CloseWindow(UINameConst::UIStore);
    MergeInfoView::Instance().CloseAllMergeInfo();
    lock = InputLock(nullptr, "the board disappears");
    co_await PrepareHomeScene();

    RoomScene* rooms = RoomScene::Find();
    HomeScreen::PrepareReturn();
    if (rooms) rooms->Show();
    EventEnum::UserDataUpdate.Post(0);
    if (auto* screen = UIManager::Opened<MergeMainController>()) screen->PlayAnimation(/*isAppear=*/false, &CloseBoard);
    co_await Seconds(BarsReturnAfter);

    bool selectsRoomNode = !param.empty() && param.front().IsNumber();
    if (!selectsRoomNode) {
        param.clear();
        co_await HomeScreen::SlideIn();
    }
    SceneFsm::Get()->ChangeState(StatusType::BackHome, param);
    if (rooms) rooms->ShowBubbles(!selectsRoomNode);
}

}
