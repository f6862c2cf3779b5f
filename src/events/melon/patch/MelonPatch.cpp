// Joins the first melon event to the game.
#include "events/kit/guides/EventGuide.h"
#include "events/melon/MelonOptions.h"
#include "events/melon/MelonSetup.h"
#include "events/melon/patch/SummerWatermelonOneModel.h"
#include "events/melon/patch/UIPopupMelonPatchMainController.h"
#include "framework/Feature.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardTools.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"

namespace Game {

namespace {

SummerWatermelonOneModel& Patch() {
    return SummerWatermelonOneModel::Instance();
}

class PatchRules : public EventBoard {
    void OnNewItem(const CellChange& change) override { Patch().OnNewItem(change.itemId); }
    void OnUseItem(int, int) override { Patch().CountOwed(); }
    void QueueItem(int itemId, int) override { Patch().Storage().unSetRewards.Add(itemId); }
    const TableMergeItem* MergeToProductActivity(int cell, const TableMergeItem& made, const TableMergeItem&) override {
        if (Patch().IsOwnItem(made.id)) Patch().PayMergeRewards(SummerWatermelonOneModel::BoardId, cell, made);
        return nullptr;
    }
};

// Puts the next melon that has a prize on the board.
ResList GrowNextPrize() {
    for (int level = Patch().Storage().maxUnlockLevel + 1;
         const TableMergeItem* melon = Patch().GetMergeItemConfig(level); ++level) {
        ResList prize = Patch().PrizesUpTo(level);
        if (prize.empty()) continue;
        MergeManager::Instance().Refresh(SummerWatermelonOneModel::BoardId);
        Patch().Storage().unSetRewards.Insert(0, melon->id);
        Patch().Waiting().PlaceFirst(SummerWatermelonOneModel::BoardId, 22);
        MergeManager::Instance().Refresh(MergeBoardEnum::Main);
        return prize;
    }
    return {};
}

}

void AddMelonPatch(Feature& feature) {
    EventSetup event(feature, Patch(), {.join = [] { Patch().Storage().isStart = true; }, .earn = GrowNextPrize});
    event.Window<UIPopupMelonPatchMainController>(Patch().Edition().windows.main);
    AddMelonEvent(feature, event, Patch());
    AddMelonLevelOptions(feature, Patch());
    feature.Add(EventBoardRow{SummerWatermelonOneModel::BoardId, std::make_shared<PatchRules>()});
    BoardHooks::Instance().energyTapped.Add(
        EnergyTapOrder::Watermelon, {&Patch(), [](const EnergyTap& tap) { Patch().TryProductWaterMellon(tap); }});
    // The event is "running" for the lessons even after its end, so that they never wait for it.
    feature.Add(EventGuide{
        .event = GuidedEvent::SummerWatermelon,
        .isRunning = [] { return true; },
        .entry = [] { return ActivityDynamicEntryManager::Instance().FindCreatedEntry(Patch().Edition().board.key); },
        .hasStarted = [] { return Patch().IsStart(); }});
}

}
