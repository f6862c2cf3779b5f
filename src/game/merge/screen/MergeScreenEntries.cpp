// Offers two places above the board to the piggy bank and the growing gift, which show there what an order adds.
#include "framework/Feature.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/screen/MergeMainController.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"

namespace Game {
namespace {

Node* MergeScreenPoint(std::string_view path) {
    MergeMainController* screen = MergeMainController::Get();
    return screen ? &screen->Child(path) : nullptr;
}

void RefreshMergeScreenEntries(MergeMainController&) {
    for (EntryPlace place : {EntryPlace::PigBoxPoint, EntryPlace::GiftBagPoint})
        for (std::string_view key : EntriesInOrder(place)) ActivityDynamicEntryManager::Instance().GetDynamicEntry(key);
}

}

void AddMergeScreenEntries(Feature& feature) {
    feature.Add(EntryHost{EntryPlace::PigBoxPoint, [] { return MergeScreenPoint("Root/PigBoxPoint"); }});
    feature.Add(EntryHost{EntryPlace::GiftBagPoint, [] { return MergeScreenPoint("Root/GiftBagProogress"); }});
    BoardHooks::Instance().screenTicked.Add(RefreshMergeScreenEntries);
}

}
