// What follows the press on the bar's button: the style grows into place, the story goes on, the rewards fly, and
// perhaps the room's box opens. The player owns the node and its rewards already, so the game may end at any step.
#include "ads/rules/AdSubSystem.h"
#include "common/events/EventEnum.h"
#include "config/NewWorld.h"
#include "decoration/room/model/RoomHooks.h"
#include "decoration/room/model/RoomManager.h"
#include "decoration/room/ui/Main_DecorationController.h"
#include "decoration/room/ui/RoomRewardBoxLogic.h"
#include "decoration/room/ui/RoomSound.h"
#include "decoration/room/ui/UIItemGroup.h"
#include "decoration/room/ui/UIProgress.h"
#include "decoration/world/ui/ChoiceBar.h"
#include "decoration/world/ui/SequenceLock.h"
#include "framework/SceneHooks.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/UserData.h"
#include "game/rewards/FreeFlights.h"
#include "game/rewards/UICurrencyGroupController.h"
#include "home/popups/UIPopupNoMoneyController.h"
#include "home/window/UIHomeMainController.h"
#include "liveops/groups/ADConstDefine.h"
#include "platform/core/Format.h"
#include "platform/time/Completing.h"
#include "platform/time/Timers.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"
#include "tutorial/GuideSubSystem.h"
#include "tutorial/story/StorySubSystem.h"

namespace Game {

namespace {

// As the story's table names it.
std::string ProgressOf(int roomId) {
    return Format("{0}_{1}", roomId, RoomManager::Instance().GetRoomProgress(roomId).decNum);
}

}

// --- What the player owns changes here

void UIItemGroup::OnNodeBuy() {
    if (!roomNode) return;
    if (RoomPurchase::CostsVideo(roomNode->GetRoom(), nodeCfg))
        return Buy(RoomPurchase::Payment::Video, /*barStays=*/0);
    if (!RoomPurchase::CanPay(nodeCfg)) return UIPopupNoMoneyController::ShowUI();
    Buy(RoomPurchase::Payment::Price, /*barStays=*/0.5);
}

void UIItemGroup::OnNodeBuyActivity() {
    if (!roomNode || IsBusy()) return;
    AudioManager::PlaySound(SoundId::Built);
    Buy(RoomPurchase::Payment::Delivered, /*barStays=*/1.5);
}

void UIItemGroup::Buy(RoomPurchase::Payment payment, double barStays) {
    using Payment = RoomPurchase::Payment;
    if (IsBusy()) return;
    Main_DecorationController& view = *Main_DecorationController::mainController;
    const bool countsForArea = UIProgress::CountsForArea(nodeCfg.roomId);
    if (countsForArea && payment != Payment::Video) view.Progress().UpdateSlider(nodeCfg);
    auto rewards = RoomPurchase::Buy(roomNode->GetRoom(), nodeCfg, selectItem ? selectItem->Id() : "", payment);
    if (!rewards) return OnSelectionCancelClick();
    if (!countsForArea) view.Progress().UpdateSlider(nodeCfg);
    view.UpdateBubble();
    if (!RoomMapScreens::Get().IsOldUserLimit(nodeCfg.roomId)) {
        StorySubSystem::Instance().Owe(StoryTrigger::RoomProgress, ProgressOf(nodeCfg.roomId));
        // Nobody comes back to a finished room behind a door of the lane.
        if (countsForArea && RoomManager::Instance().IsFinish(nodeCfg.roomId))
            StorySubSystem::Instance().Owe(StoryTrigger::RoomFinish, std::to_string(nodeCfg.roomId));
    }

    Change change{.isBuy = true, .barStays = barStays, .rewards = *rewards};
    CurrencyGroupManager& counters = CurrencyGroupManager::Instance();
    change.expected = counters.Expect(change.rewards);
    if (counters.Bar()) counters.Bar()->UpdateUI(/*seconds=*/0.5f);
    if (payment == Payment::Price) {
        ChoiceBar::ShowPaid(Child(ConfirmButton));
        AudioManager::PlaySound(SoundId::RoomFurnish);
    }
    sequence = StartShared(RunSequence(std::move(change)));
}

void UIItemGroup::Restyle() {
    RoomData& data = roomNode->GetRoom().Data();
    data.SetSelectId(nodeCfg.id, selectItem->Id());
    data.GetNodeStorage(nodeCfg.id)->isStyleDue = false;
    sequence = StartShared(RunSequence({}));
}

// --- The style

Routine UIItemGroup::RunSequence(Change change) {
    SequenceLock lock("a room is being furnished");
    if (change.barStays > 0) co_await Seconds(change.barStays);
    UIHomeMainController::HideUI(HomeMotion::Animated);
    Main_DecorationController::mainController->AnimShowUIs(false);
    bool isCleaning = change.isBuy && nodeCfg.isClear;
    if (isCleaning) co_await PlayCleanRoomAnim(&lock);
    co_await ReplaceRoomNode(/*isPlayAudio=*/!isCleaning, &lock);
    if (!change.isBuy) co_return onEvent(Event::SelectionConfirm, HomeUI::Show);
    co_await ReplaceNodeEndCall(&lock);
    co_await HandleDecorationReward(&change, &lock);
    co_await HandleEndCallLogic(&lock);
}

Routine UIItemGroup::PlayCleanRoomAnim(SequenceLock* lock) {
    co_await Seconds(0.5);
    PlayAudio();
    Task<> cleaned;
    RoomManager::Instance().PlayCleanRoomAnim(&nodeCfg, Completing(cleaned));
    co_await lock->WaitFor(cleaned);
}

Routine UIItemGroup::ReplaceRoomNode(bool isPlayAudio, SequenceLock* lock) {
    co_await Seconds(0.5);
    if (!selectItem) co_return;
    if (isPlayAudio) PlayAudio();
    GameBIManager::Instance().SendDecoEvent_ChangeItem(nodeCfg.roomId, nodeCfg.id, selectItem->Id());
    selectItem->SetPlayEffect(true);
    roomNode->SetShowNodes(RoomNode::Controlled::Hidden);  // They appear when the animation ends.
    Task<> grown;
    selectItem->OnConfirm(Completing(grown));
    selectItem = nullptr;
    co_await lock->WaitFor(grown);
}

// A room that has no sound of that name uses the common one.
void UIItemGroup::PlayAudio() {
    bool isOneTime = nodeCfg.oneTimeClean && selectItem && selectItem->CanOneTimeChoice();
    int soundId = isOneTime ? nodeCfg.oneTimeSound : nodeCfg.sound;
    if (RoomSound::Play(soundId).length < 0) AudioManager::PlaySound(static_cast<SoundId>(soundId));
}

// --- The story and the rewards

Routine UIItemGroup::ReplaceNodeEndCall(SequenceLock* lock) {
    constexpr double barsSlideIn = 0.35;
    RoomManager& rooms = RoomManager::Instance();
    int roomId = nodeCfg.roomId;
    Task<> told;
    if (!RoomMapScreens::Get().IsOldUserLimit(roomId))
        StorySubSystem::Instance().Trigger(StoryTrigger::RoomProgress, ProgressOf(roomId), Completing<bool>(told));
    co_await lock->WaitFor(told);
    UIHomeMainController::ShowUI(HomeMotion::Animated);
    if (Room* room = rooms.CurrentInRoom()) room->FocusOff();
    co_await Seconds(barsSlideIn);
}

Routine UIItemGroup::HandleDecorationReward(Change* change, SequenceLock* lock) {
    if (change->rewards.empty()) co_return;
    AudioManager::PlaySound(SoundId::RewardsFly);
    Task<> landed;
    FreeFlights::Fly(change->rewards, Completing(landed));
    change->expected.Release();
    // Whatever opens next would lie below the flights.
    const bool isWindowNext =
        ExperenceModel::Instance().IsCanLevelUp() || RoomRewardBoxLogic::IsStepDone(nodeCfg.roomId);
    if (isWindowNext) co_await lock->WaitFor(landed);
}

Routine UIItemGroup::HandleEndCallLogic(SequenceLock* lock) {
    bool isCanLevelUp = ExperenceModel::Instance().IsCanLevelUp();
    Task<> levelled;
    if (UICurrencyGroupController* bar = CurrencyGroupManager::Instance().Bar())
        bar->CheckLevelUp(Completing(levelled));
    co_await lock->WaitFor(levelled);

    lock->Release();  // The box has a lock of its own.
    Routine box = Config::isNewWorld() ? RoomRewardBoxLogicPlanB::RoomDecorationBoxLogic()
                                       : RoomRewardBoxLogic::RoomDecorationBoxLogic();
    co_await std::move(box);
    HandleRewardCallback(isCanLevelUp);
}

void UIItemGroup::HandleRewardCallback(bool isCanLevelUp) {
    onEvent(Event::SelectionConfirm, HomeUI::Leave);
    HandlePostDecorationLogic(isCanLevelUp);
}

void UIItemGroup::HandlePostDecorationLogic(bool isCanLevelUp) {
    if (isCanLevelUp) {
        EventEnum::GAME_LEVEL_UP.Raise();
        SceneHooks::Instance().levelUpDue.Raise();
    }
    GuideSubSystem::Instance().Trigger(GuideTriggerPosition::DecoFinish);
    GuideSubSystem::Instance().Trigger(GuideTriggerPosition::EnterHome);
    // The sequence still keeps everything else away.
    if (AdSubSystem& ads = AdSubSystem::Instance(); isBuySuccess && !nodeCfg.isRvGet)
        After(&ads, 0, [&ads] { ads.TryPlayOnFreeScreen(ADConstDefine::IN_Room_Decorate); });
    if (isBuySuccess && RoomManager::Instance().IsFinishLastNode()) EventEnum::FinishNode.Post(int(nodeCfg.roomId));
}

}
