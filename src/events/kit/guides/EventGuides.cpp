// The steps that introduce a running event on the merge screen. Each points at the event's entry or at its badge on an
// order card, and scrolls the strip there.
#include <algorithm>

#include "common/view/ScrollTo.h"
#include "events/kit/guides/EventGuide.h"
#include "framework/Feature.h"
#include "framework/Presence.h"
#include "framework/Registry.h"
#include "game/economy/EnergyTorrentModel.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/board/MergeBoardItem.h"
#include "game/merge/guide/MergeGuideLogic.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/orders/strip/BaseOrderArea.h"
#include "game/orders/strip/BaseOrderController.h"
#include "game/orders/strip/OrderStripWidgets.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "platform/widgets/ScrollView.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/popups/AutoPopUpUIQueue.h"

namespace Game {

namespace {

// Where in the strip the target comes to stand.
constexpr float NearOffset = 220, EntryOffset = 240, BadgeOffset = 300;
constexpr int DetectiveLeaderBoardStep = 731, CatSwimmingLeaderBoardStep = 734;

// Returns the event's row if the event is running.
const EventGuide* RunningEvent(GuidedEvent event) {
    const EventGuide* row = Registry<EventGuide>::Find(&EventGuide::event, event);
    return row && row->isRunning() ? row : nullptr;
}

void ScrollStripTo(const Node* target, float offset) {
    const BaseOrderController* strip = BaseOrderController::Instance();
    if (!strip || !target) return;
    Node& content = strip->ContentRect();
    const float room = std::max(content.Size().x - content.Parent()->Size().x, 0.f);
    const float place = std::clamp(offset - target->LocalPosition().x, -room, 0.f);  // beyond, it would slide back
    content.SetAnchoredPosition({place, content.AnchoredPosition().y});
}

Node* FirstCard() {
    const BaseOrderController* strip = BaseOrderController::Instance();
    const BaseOrderArea* card = strip ? strip->GetOrderAreaByIndex(0) : nullptr;
    return card ? &card->GetNode() : nullptr;
}

Node* IfActive(Node* node) {
    return node && node->IsActive() ? node : nullptr;
}

struct Introduction {
    GuideTriggerPosition position;
    Node* target;
    float offset = NearOffset;
    bool isLifted = true;
    Node* scrollTo = nullptr;  // the target itself by default
};

// Both return whether the step runs now.
bool PointAt(Node* target, GuideTriggerPosition position, bool isLifted = true) {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (!target || guide.isFinished(position)) return false;
    guide.RegisterTarget(position, target, {.topLayers = {isLifted ? target : nullptr}});
    return guide.Trigger(position);
}

bool Introduce(const Introduction& step) {
    if (!PointAt(step.target, step.position, step.isLifted)) return false;
    ScrollStripTo(step.scrollTo ? step.scrollTo : step.target, step.offset);
    return true;
}

void IntroduceLeaderBoard(const EventGuide& event, GuideTriggerPosition position, int stepId) {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (!guide.IsShowingGuide() && event.hasLeaderBoard() && Introduce({position, event.entry()}))
        guide.ForceFinished(stepId);
}

void IntroduceBadge(GuideTriggerPosition position, const BaseOrderArea& card, Node* badge) {
    Introduce({.position = position, .target = badge, .offset = BadgeOffset, .scrollTo = &card.GetNode()});
}

}

bool IntroduceEntry(std::string_view entryKey, GuideTriggerPosition step) {
    constexpr float atOnce = 0;
    Node* icon = IfActive(ActivityDynamicEntryManager::Instance().FindCreatedEntry(entryKey));
    if (!PointAt(icon, step)) return false;
    if (auto* list = icon->Parent()->GetInParents<ScrollView>())
        CommonUtils::ScrollViewMoveTarget(*list, *icon, *list->Viewport(), {}, atOnce);
    return true;
}

// Nobody is interrupted while they merge or read, so an introduction waits for the next way to the board. One that goes
// on there from another screen does not.
void AddEventGuides(Feature&) {
    BoardHooks::Instance().guideChecked.Add([] {
        if (GuideSubSystem::Instance().InGuideChain || !AutoPopUpUIQueue::Instance().IsPlayerBusy())
            EventGuides::Instance().CheckAll();
    });
    // Only the board ends a chain, and this player may never come there.
    Presence::Instance().ended.Add([] { GuideSubSystem::Instance().InGuideChain = false; });
}

void EventGuides::CheckAll() {
    CheckCatSwimmingLogic();
    CheckDetectiveLogic();
    CheckCardCollectionGuide();
    CheckRecoverCoinLogic();
    CheckThemeDecoLogic();
    CheckNewbieRoomLogic();
    CheckStarJourneyEntrance();
    CheckStarJourneyTask();
    CheckSummerWatermelonLogic();
    CheckFrenzyCardTask();
    EnergyTorrentLogic8();
}

void EventGuides::BeginGuideChain(GuidedEvent event) {
    GuideSubSystem::Instance().InGuideChain = true;
    chainOwner = event;
}

// While a chain is pending, only the checks that name its event may run, and the first of them ends the chain.
bool EventGuides::PassesChainGate(GuidedEvent event) {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (!guide.InGuideChain) return true;
    if (chainOwner != event) return false;
    guide.InGuideChain = false;
    chainOwner.reset();
    return true;
}

void EventGuides::CheckCatSwimmingLogic() {
    const EventGuide* event = RunningEvent(GuidedEvent::CatSwimming);
    if (!event) return;
    if (Introduce({CatSwimmingGameDes, event->entry()})) return;
    IntroduceLeaderBoard(*event, CatSwimmingLeaderBoardMergeEntrance, CatSwimmingLeaderBoardStep);
}

void EventGuides::CheckDetectiveLogic() {
    if (const EventGuide* event = RunningEvent(GuidedEvent::Detective))
        IntroduceLeaderBoard(*event, DetectiveLeaderBoardMergeEntrance, DetectiveLeaderBoardStep);
}

void EventGuides::CheckCardCollectionGuide() {
    if (const EventGuide* event = RunningEvent(GuidedEvent::CardCollection))
        Introduce({CardPackageEntrance, IfActive(event->entry())});
}

void EventGuides::CheckRecoverCoinLogic() {
    const EventGuide* event =
        PassesChainGate(GuidedEvent::RecoverCoin) ? RunningEvent(GuidedEvent::RecoverCoin) : nullptr;
    if (!event) return;
    if (Introduce({.position = RecoverCoinTask, .target = FirstCard(), .isLifted = false})) return;
    Introduce({RecoverCoinInfo, IfActive(event->entry())});
}

void EventGuides::CheckThemeDecoLogic() {
    if (PassesChainGate(GuidedEvent::RecoverCoin) && RunningEvent(GuidedEvent::ThemeDecoration))
        Introduce({ThemeDecorationTask, FirstCard()});
}

void EventGuides::CheckNewbieRoomLogic() {
    if (!PassesChainGate(GuidedEvent::RecoverCoin)) return;
    if (const EventGuide* event = RunningEvent(GuidedEvent::NewbieRoom))
        Introduce({NewbieRoomGameEntry, event->entry(), EntryOffset});
}

void EventGuides::CheckStarJourneyEntrance() {
    if (!PassesChainGate(GuidedEvent::RecoverCoin)) return;
    if (const EventGuide* event = RunningEvent(GuidedEvent::StarJourney))
        Introduce({StarJourneyEntrance, event->entry(), EntryOffset});
}

void EventGuides::CheckStarJourneyTask() {
    const BaseOrderController* strip = BaseOrderController::Instance();
    if (!PassesChainGate(GuidedEvent::RecoverCoin) || !RunningEvent(GuidedEvent::StarJourney) || !strip) return;
    if (const BaseOrderArea* card = strip->GetStarJourneyIndex())
        IntroduceBadge(StarJourneyTask, *card, card->StarJourneyTrans());
}

void EventGuides::CheckFrenzyCardTask() {
    const BaseOrderController* strip = BaseOrderController::Instance();
    if (!PassesChainGate(GuidedEvent::RecoverCoin) || !RunningEvent(GuidedEvent::FrenzyCard) || !strip) return;
    if (const BaseOrderArea* card = strip->GetFrenzyCardIndex())
        IntroduceBadge(FrenzyCardTask, *card, card->GetFrenzyCardTrans());
}

// The first step points at a producer and leads on to the entry. Without a producer the entry comes at once.
void EventGuides::CheckSummerWatermelonLogic() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    const EventGuide* event =
        PassesChainGate(GuidedEvent::SummerWatermelon) ? RunningEvent(GuidedEvent::SummerWatermelon) : nullptr;
    if (!event || !event->hasStarted() || !MergeGuideLogic::BoardView() || guide.isFinished(SummerWatermelonEntrance) ||
        guide.isFinished(SummerWatermelonProductInfo))
        return;
    const std::vector<MergeBoard::Grid>& grids = MergeGuideLogic::BoardView()->Grids();
    auto producer = std::ranges::find_if(grids, [](const MergeBoard::Grid& grid) {
        return grid.board && grid.state == static_cast<int>(MergeItemStatus::open) &&
               MergeConfigManager::IsProductItem(grid.board->Row()) &&
               MergeConfigManager::IsEnergyProductItem(grid.board->Row());
    });
    if (producer != grids.end()) {
        MergeGuideLogic::PointAtCell(SummerWatermelonProductInfo, producer->board->Index());
        if (!guide.Trigger(SummerWatermelonProductInfo) || !BaseOrderController::Instance()) return;
    }
    Node* entry = event->entry();
    if (!entry) return;
    guide.RegisterTarget(SummerWatermelonEntrance, entry, {.topLayers = {entry}});
    if (producer == grids.end()) guide.Trigger(SummerWatermelonEntrance);
    ScrollStripTo(entry, EntryOffset);
}

void EventGuides::EnergyTorrentLogic8() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    EnergyTorrentModel& energy = EnergyTorrentModel::Instance();
    if (guide.IsShowingGuide() || guide.isFinished(GuideTriggerPosition::EnergyTorrent7) ||
        !energy.IsUnlock4Multiply() || !EightFoldEnergyEvent::Get().CanShowX8())
        return;
    if (guide.Trigger(GuideTriggerPosition::EnergyTorrent7)) energy.SetMultiplyX4();
}

}
