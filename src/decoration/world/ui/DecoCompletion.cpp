// What follows the press on the panel's button: the look is built, the story goes on, the rewards fly, and perhaps the
// next area opens. The player owns all of it already, so the game may end at any step.
#include "common/events/EventEnum.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/StoryTables.h"
#include "decoration/world/downloads/AssetCheckManager.h"
#include "decoration/world/model/InteractLogicManager.h"
#include "decoration/world/streaming/WorldFogManager.h"
#include "decoration/world/ui/DecoSelectUI.h"
#include "decoration/world/ui/StoryDayCard.h"
#include "decoration/world/ui/UIPopupBuildingFinishController.h"
#include "decoration/world/ui/bubbles/NodeBubbleManager.h"
#include "decoration/world/views/DecoAreaGraphic.h"
#include "decoration/world/views/DecoWorldGraphic.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/FreeFlights.h"
#include "game/rewards/LevelWindows.h"
#include "game/rewards/UICurrencyGroupController.h"
#include "game/rewards/UIPopupRewardController.h"
#include "home/popups/UIPopupTaskNewDayController.h"
#include "home/window/UIHomeMainController.h"
#include "platform/time/Completing.h"
#include "protocol/AnalyticsNames.h"
#include "services/audio/AudioManager.h"
#include "tutorial/GuideSubSystem.h"
#include "tutorial/story/StorySubSystem.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

void ShowGroups(std::initializer_list<AnimKey> keys, bool shown) {
    for (AnimKey key : keys) AnimControlManager::Instance().AnimShow(key, shown);
}

void ClearScreen() {
    ShowGroups({AnimKey::World_BuyNode, AnimKey::Main_ResBar, AnimKey::World_Top}, false);
}

CurrencyGroupManager::Expected Expect(const ResList& paid) {
    CurrencyGroupManager& counters = CurrencyGroupManager::Instance();
    auto expected = counters.Expect(paid);
    if (counters.Bar()) counters.Bar()->UpdateUI();
    return expected;
}

Routine FlyToBar(ResList rewards, CurrencyGroupManager::Expected expected, Callback<> landed) {
    constexpr double barsSlideIn = 0.3;  // a flight aims at where its counter is when it starts
    if (!rewards.empty()) co_await Seconds(barsSlideIn);
    FreeFlights::Fly(rewards, std::move(landed));
    expected.Release();
}

bool IsDue(StoryTrigger trigger, int id) {
    const auto* row = Config::GlobalConfigManager::GetTableStory(static_cast<int>(trigger), std::to_string(id));
    return row && !StorySubSystem::Instance().IsStoryFinished(row->id);
}

// The task has ended already if no dialogue is due.
Task<> Tell(StoryTrigger trigger, int id) {
    Task<> told;
    StorySubSystem::Instance().Trigger(trigger, std::to_string(id), Completing<bool>(told));
    return told;
}

}

void DecoSelectUI::AfterBuyNode() {
    StartSequence(Begin::WithCamera);
}

void DecoSelectUI::StartSequence(Begin begin, NodePurchase purchase, Task<> barMoved) {
    if (decoNode && !IsBusy())
        sequence = DecoManager::Instance().Run(RunSequence(begin, std::move(purchase), barMoved));
}

Routine DecoSelectUI::RunSequence(Begin begin, NodePurchase purchase, Task<> barMoved) {
    Celebration run{*decoNode, std::move(purchase)};
    run.expected = Expect(run.purchase.nodeRewards);
    run.expected.Add(Expect(run.purchase.dayRewards));
    run.expectedFromArea = Expect(run.purchase.areaRewards);
    co_await run.lock.WaitFor(barMoved);

    if (begin != Begin::AtOnce) {
        ClearScreen();
        Task<> arrived;
        DecoWorldGraphic::Of(run.node.World()).Camera().FocusNode(run.node, Completing(arrived));
        co_await run.lock.WaitFor(arrived);
    }
    co_await ApplySelect(&run);
}

void DecoSelectUI::Close() {
    EventEnum::HIDE_NODE_BUY.Raise();
    RestLocalData();
    StoryDayCard::ShowRetrieveReward();  // another place may have come by itself
}

// --- The look

Routine DecoSelectUI::ApplySelect(Celebration* run) {
    using Placement = DecoManager::Placement;
    DecoNode& node = run->node;
    UIHomeMainController::HideUI(HomeMotion::Animated);
    bool isFirstLook = fromFirstBuy || !node.IsOwned();
    if (fromFirstBuy) InteractLogicManager::Instance().Interact(node.Config().interactLogic);
    co_await NextFrame();

    const DecoArea* nextArea = node.World().AreaDict().Find(node.Area().Config().nextAreaId);
    run->purchase.wasNextAreaUnlocked = !nextArea || nextArea->IsUnlock();
    Task<> placed;
    DecoManager::Instance().ChangeItemAsync(node, selectDecItem.Get(),
                                            fromFirstBuy ? Placement::First : Placement::Replace, Completing(placed));
    NodeDepends();
    co_await run->lock.WaitFor(placed);
    AudioManager::PlaySound(SoundId::BuildingDone);
    if (isFirstLook) {
        node.World().UpdateSuggestNode();
        co_await PlayGetRewardAnim(run);
    } else {
        co_await FinishLookChange(run);
    }
}

// The node that this one follows takes the look at the same place of its own list, if it is mended.
void DecoSelectUI::NodeDepends() {
    if (!selectDecItem || decoNode->Config().nodeDepends < 1 || decoNode->Storage().currentItemId < 1) return;
    int index = std::max(decoNode->SelectItemIndex(selectDecItem->Id()), 0);
    DecoNode* leader = DecoManager::Instance().FindNode(decoNode->Config().nodeDepends);
    if (leader && index < std::ssize(leader->Config().itemList))
        DecoManager::Instance().ApplyItem({leader->Config().itemList[index]});
}

Routine DecoSelectUI::FinishLookChange(Celebration* run) {
    int itemId = run->node.Storage().currentItemId;
    co_await run->lock.WaitFor(Tell(StoryTrigger::DecoItemSuccess, itemId));
    DecoWorldGraphic::Of(run->node.World()).Camera().FocusDefaultCameraSize({});
    Close();
    run->node.ForgetPreview();
}

// --- The rewards

Routine DecoSelectUI::PlayGetRewardAnim(Celebration* run) {
    co_await Seconds(0.1);
    AudioManager::PlaySound(SoundId::RewardsFly);
    co_await run->lock.WaitFor(Tell(StoryTrigger::DecoItemSuccess, run->node.Id()));

    run->opensNextArea = run->node.UnlockNextAfterFirstBuy() && !run->purchase.wasNextAreaUnlocked;
    if (run->opensNextArea)
        co_await OpenNextArea(run);
    else
        co_await LeadToNextNode(run);
}

// All rewards fly at once. They go on by themselves when the panel has closed, and when the player has left.
Task<> DecoSelectUI::FlyRewardObject(Celebration* run) {
    ResList rewards = run->purchase.nodeRewards;
    std::ranges::copy(run->purchase.dayRewards, std::back_inserter(rewards));
    Task<> landed;
    DecoManager::Instance().Run(FlyToBar(std::move(rewards), run->expected, Completing(landed)));
    return landed;
}

// A level that the rewards bring comes when they have landed. Until then there is no button to press in vain.
Routine DecoSelectUI::ShowLevelUps(Celebration* run, Task<> landed) {
    UICurrencyGroupController* bar = CurrencyGroupManager::Instance().Bar();
    if (!bar || !ExperenceModel::Instance().IsCanLevelUp()) co_return;
    ShowGroups({AnimKey::Main_ResBar}, true);
    co_await run->lock.WaitFor(landed);
    Task<> levelled;
    bar->CheckLevelUp(Completing(levelled));  // it calls late, because more experience may be on its way
    std::function<bool()> isOver = [levelled] {
        return levelled.IsDone() || (!ExperenceModel::Instance().IsCanLevelUp() &&
                                     !UIManager::Opened<UIPopupMergeLevelTipsShowController>());
    };
    co_await run->lock.WaitUntil(isOver);
}

Routine DecoSelectUI::CheckAndShowAreaReward(Celebration* run) {
    // A node that was not bought here, such as a free one, may reach a step too.
    ResList rewards = DecoManager::Instance().ClaimAreaRewards(run->node.Area().Id());
    run->expectedFromArea.Add(Expect(rewards));
    std::ranges::copy(run->purchase.areaRewards, std::back_inserter(rewards));
    if (rewards.empty()) co_return;

    ClearScreen();
    co_await Seconds(0.5);
    ShowGroups({AnimKey::Main_ResBar}, true);
    Task<> collected, closed;
    CommonRewardManager::Instance().PopCommonReward(rewards, Grant::AlreadyDone,
                                                    {Protocol::ITEM_CHANGE_REASON_DECORATE_CHEST}, Completing(closed),
                                                    Completing(collected));
    co_await run->lock.WaitFor(collected);
    run->expectedFromArea.Release();  // the flights hold the counters back from here on
    co_await run->lock.WaitFor(closed);
    const bool isWindowNext = run->opensNextArea || run->purchase.isNewDay;  // the gift would fly over its words
    if (isWindowNext) co_await run->lock.WaitUntil([] { return !FreeFlights::AreWindowsRewardsFlying(); });
}

// --- The way on

Routine DecoSelectUI::EndDay(Celebration* run) {
    if (!run->purchase.isNewDay) co_return;
    Task<> morning;
    UIHomeMainController::HideUI(HomeMotion::Animated);
    UIManager::Open<UIPopupTaskNewDayController>({Completing(morning), DaysManager::Instance().DayNum()});
    co_await run->lock.WaitFor(morning);
}

Routine DecoSelectUI::OpenNextArea(Celebration* run) {
    constexpr float fogSeconds = 0.5f;
    DecoManager& deco = DecoManager::Instance();
    int nextAreaId = run->node.Area().Config().nextAreaId;
    DecoViews::Get().ForceLoadCurrentChunk();
    if (DecoNode* first = deco.GetFirstNode(nextAreaId)) {
        NodeBubbleManager::Instance().SetBubbleActive(NodeBubbleManager::BubbleType::Lock, *first);
        NodeBubbleManager::Instance().OnLoadBubble(*first);
    }

    // The player's own lane comes first, as it is now.
    constexpr double timeToLook = 2;
    Task<> landed = FlyRewardObject(run), shown;
    ShowGroups({AnimKey::Main_ResBar}, true);
    DecoWorldGraphic::Of(run->node.World()).Camera().FocusArea(run->node.Area().Id(), Completing(shown));
    co_await run->lock.WaitFor(shown);
    co_await Seconds(timeToLook);
    co_await ShowLevelUps(run, landed);
    co_await CheckAndShowAreaReward(run);

    Task<> closed, arrived, lifted;
    UIPopupBuildingFinishController::ShowUI(run->node.Area().Id(), Completing(closed));
    co_await run->lock.WaitFor(closed);
    co_await EndDay(run);
    deco.TriggerAreaUnlock(nextAreaId, Completing(arrived));
    co_await run->lock.WaitFor(arrived);
    WorldFogManager::Instance().Hide(nextAreaId, Animate::Yes, Completing(lifted), fogSeconds);
    co_await run->lock.WaitFor(lifted);
    co_await run->lock.WaitFor(Tell(StoryTrigger::AfterDecoItem, run->node.Id()));

    // The welcome of an area that has to be downloaded first is noted, and told when the player is back on the lane.
    if (AreaDownloads::Get().CountMissingBundles(nextAreaId) == 0)
        co_await run->lock.WaitFor(Tell(StoryTrigger::AreaUnlock, nextAreaId));
    else
        AssetCheckManager::Instance().CheckAreaResourcesAfterUnlock(nextAreaId, {});
    Close();
}

Routine DecoSelectUI::LeadToNextNode(Celebration* run) {
    DecoNode& node = run->node;
    co_await CheckAndShowAreaReward(run);
    co_await EndDay(run);
    Task<> landed = FlyRewardObject(run);
    co_await ShowLevelUps(run, landed);
    if (node.Config().costId == UserData::Coin) EventEnum::FocusOnSuggestNode.Post(&node);

    const bool hasStory = IsDue(StoryTrigger::AfterDecoItem, node.Id());
    if (hasStory) co_await Seconds(1);
    co_await run->lock.WaitFor(Tell(StoryTrigger::AfterDecoItem, node.Id()));

    Close();
    if (!hasStory && node.World().IsFinish()) {
        co_await run->lock.WaitFor(landed);  // the window would cover them
        UIManager::Instance().OpenWindow(UINameConst::UIPopupMapComingSoon);
    }
    GuideSubSystem::Instance().Trigger(GuideTriggerPosition::DecoFinish);
    GuideSubSystem::Instance().Trigger(GuideTriggerPosition::EnterHome);
}

}
