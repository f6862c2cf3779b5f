#include "decoration/room/ui/RoomRewardBoxLogic.h"

#include <utility>

#include "config/NewWorld.h"
#include "config/room/TableConfigManage.h"
#include "decoration/room/model/RoomHooks.h"
#include "decoration/room/model/RoomManager.h"
#include "decoration/room/ui/Main_DecorationController.h"
#include "decoration/room/ui/RoomTimeLineManager.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/ui/SequenceLock.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/FreeFlights.h"
#include "home/window/UIHomeMainController.h"
#include "platform/time/Completing.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"
#include "tutorial/story/StorySubSystem.h"

namespace Game {

namespace {

StorageRoom* SavedRoom(int roomId) {
    return SavedHome().roomData.Get(roomId).get();
}

void MarkBoxTaken(int roomId) {
    if (StorageRoom* saved = SavedRoom(roomId)) saved->isGetBox = true;
}

}

// --- Whether a box is due

Routine RoomRewardBoxLogic::RoomDecorationBoxLogic(Callback<> animEnd, int roomId) {
    Box box{roomId < 0 ? RoomManager::Instance().CurRoomId() : roomId};
    // The program may have ended between the box and the story.
    const bool mayBeOwed = IsComplete(box.roomId) && IsBoxTaken(box.roomId);
    if (Task<> told = mayBeOwed ? TellStory(box.roomId) : Task<>(); !told.IsDone()) {
        co_await told;
        UIHomeMainController::ShowUI(HomeMotion::Animated);
    }
    if (ValidateRoomState(box.roomId)) co_await Open(box);
    animEnd();
}

Routine RoomRewardBoxLogicPlanB::RoomDecorationBoxLogic(Callback<> animEnd, int roomId) {
    Log::Info("RoomRewardBoxLogicPlanB ---->RoomDecorationBoxLogic");
    // On the lane the player may be in another room than the last that was unlocked.
    if (roomId < 0) roomId = RoomManager::Instance().CurRoomId();
    Box box{roomId, DecoManager::Instance().GetAreaIdByRoomId(roomId)};
    if (!box.IsOfArea())
        co_await RoomRewardBoxLogic::RoomDecorationBoxLogic(Callback<>(), roomId);
    else if (DecoManager::Instance().GetCurrentAreaRewardConfig(box.areaId))
        co_await Open(box);
    else if (ValidateRoomState(roomId))
        co_await PlayCompletionAnimations(box);
    animEnd();
}

bool RoomRewardBoxLogic::IsStepDone(int roomId) {
    const int areaId = Config::isNewWorld() ? DecoManager::Instance().GetAreaIdByRoomId(roomId) : 0;
    return IsComplete(roomId) || (areaId > 0 && DecoManager::Instance().GetCurrentAreaRewardConfig(areaId));
}

bool RoomRewardBoxLogic::IsBoxTaken(int roomId) {
    return SavedRoom(roomId) && SavedRoom(roomId)->isGetBox;
}

bool RoomRewardBoxLogic::IsBoxLeftOver(int roomId) {
    return SavedRoom(roomId) && !IsBoxTaken(roomId) && RoomManager::Instance().IsFinish(roomId);
}

Routine RoomRewardBoxLogic::OpenBoxLeftOver(int roomId) {
    const ResList rewards = DistributeRewards({roomId});
    if (rewards.empty()) co_return;
    Task<> ended;
    CommonRewardManager::Instance().PopCommonReward(rewards, Grant::AlreadyDone,
                                                    {Protocol::ITEM_CHANGE_REASON_DECORATE_CHEST}, Completing(ended));
    co_await ended;
}

bool RoomRewardBoxLogic::IsComplete(int roomId) {
    return RoomManager::Instance().CurrentInRoom() && RoomManager::Instance().IsFinish(roomId);
}

bool RoomRewardBoxLogic::ValidateRoomState(int roomId) {
    if (!IsComplete(roomId) || !SavedRoom(roomId)) return false;
    if (IsBoxTaken(roomId) && !Config::isNewWorld())
        RoomManager::Instance().CanUnLockNewRoom(RoomManager::Offer::InWindow);
    return !IsBoxTaken(roomId);
}

// --- The box

Routine RoomRewardBoxLogic::Open(Box box) {
    const ResList rewards = DistributeRewards(box);
    if (IsComplete(box.roomId)) SendCompletionEvents(box.roomId);
    auto expected = CurrencyGroupManager::Instance().Expect(rewards);
    Callback<> collected = Unowned([expected] { expected.Release(); });

    SequenceLock lock("a room's box opens");
    PrepareUIForReward();
    co_await ShowRewardAnimation();
    co_await HandleRewardDisplay(rewards, collected, &lock);
    expected.Release();
    if (const auto& view = Main_DecorationController::mainController) view->ResetUI();
    if (!IsComplete(box.roomId)) co_return RestoreUI();
    co_await lock.WaitUntil([] { return !FreeFlights::AreWindowsRewardsFlying(); });  // the counters leave now
    lock.Release();
    co_await PlayCompletionAnimations(box);
}

void RoomRewardBoxLogic::PrepareUIForReward() {
    if (const auto& view = Main_DecorationController::mainController) {
        view->ShowHideBubbles(false);
        view->AnimShowUIs(false, Pace::Immediate);
        view->isGetingBox = true;
    }
    bool isTopShown = AnimControlManager::Instance().IsShow(AnimKey::Der_Top);
    UIHomeMainController::HideUI(isTopShown ? HomeMotion::Animated : HomeMotion::Immediate);
    if (Room* room = RoomManager::Instance().CurrentInRoom()) room->FocusOff();
}

Routine RoomRewardBoxLogic::ShowRewardAnimation() {
    Task<> entered;
    if (const auto& view = Main_DecorationController::mainController) view->ShowFullSlider();
    AnimControlManager::Instance().AnimShow(AnimKey::Der_Top, true, Pace::Animated, Completing(entered));
    co_await entered;
    co_await Seconds(0.2);
}

Routine RoomRewardBoxLogic::HandleRewardDisplay(ResList rewards, Callback<> collected, SequenceLock* lock) {
    AudioManager::PlaySound(SoundId::GrandPrize);
    const auto& view = Main_DecorationController::mainController;
    if (!view) co_return;
    Task<> ended;
    view->ShowDecorationReward(rewards, Completing(ended), std::move(collected));
    co_await lock->WaitFor(ended);
}

ResList RoomRewardBoxLogic::DistributeRewards(Box box) {
    MarkBoxTaken(box.roomId);
    if (box.IsOfArea()) return DecoManager::Instance().ClaimAreaRewards(box.areaId);
    const auto* row = Config::TableConfigManage::GetTableRoom(box.roomId);
    ResList rewards = row ? ResData::FromLists(row->rewardId, row->rewardNum) : ResList();
    UserData::Instance().AddRes(rewards, {Protocol::ITEM_CHANGE_REASON_DECORATE_CHEST});
    return rewards;
}

void RoomRewardBoxLogic::SendCompletionEvents(int roomId) {
    GameBIManager& analytics = GameBIManager::Instance();
    analytics.SendGameEvent(Protocol::GAME_EVENT_DEC_MISSION_ROOM, std::to_string(roomId));
    GameBIManager::SendRoomCompleteThirdBI(RoomManager::Instance().GetCurrRoomIndex());
    analytics.SendDecoEvent_complete_room(roomId);
}

// --- The show, the story and the next room

Routine RoomRewardBoxLogic::PlayCompletionAnimations(Box box) {
    SequenceLock lock("a finished room is shown");
    MarkBoxTaken(box.roomId);
    UIHomeMainController::HideUI(HomeMotion::Animated);
    AnimControlManager::Instance().AnimShow(AnimKey::Der_Top, false);
    Task<> shown;
    RoomTimeLineManager::Instance().PlayRoomAnim(box.roomId, Completing(shown));
    co_await lock.WaitFor(shown);
    co_await HandleRoomUnlock(box, &lock);
}

Task<> RoomRewardBoxLogic::TellStory(int roomId) {
    Task<> told;
    if (!RoomMapScreens::Get().IsOldUserLimit(roomId) &&
        StorySubSystem::Instance().Trigger(StoryTrigger::RoomFinish, std::to_string(roomId), Completing<bool>(told)))
        UIHomeMainController::HideUI(HomeMotion::Animated);
    return told;
}

Routine RoomRewardBoxLogic::HandleRoomUnlock(Box box, SequenceLock* lock) {
    Task<> told = TellStory(box.roomId);
    co_await lock->WaitFor(told);
    // On the lane the window also leads out of the last room.
    int nextRoomId = RoomManager::Instance().GetNextRoomChapter(box.roomId);
    if (Config::isNewWorld() ? box.IsOfArea() : nextRoomId > 0) RoomMapScreens::Get().OpenUnlockRoomWindow(nextRoomId);
    RestoreUI();
}

void RoomRewardBoxLogic::RestoreUI() {
    UIHomeMainController::ShowUI(HomeMotion::Animated);
    UIHomeMainController::UpdateRoomBubbles();
    if (const auto& view = Main_DecorationController::mainController) {
        view->AnimShowUIs(false, Pace::Immediate);
        view->ShowHideBubbles(true);
    }
}

}
