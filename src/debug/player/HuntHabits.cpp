// Teaches the simple player the hunts through houses: it starts each one, looks in when it has a few tools, and
// searches until none is left.
#include <string>
#include <vector>

#include "debug/player/Belongings.h"
#include "debug/player/SimplePlayer.h"
#include "debug/player/StripSwiping.h"
#include "debug/script/ScriptWorld.h"
#include "events/core/entries/ActivityDynamicEntryManager.h"
#include "events/hunts/houses/HouseHuntWindow.h"
#include "events/hunts/houses/HouseHunts.h"
#include "framework/Feature.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

std::vector<HouseHunt*> Hunts() {
    return {&TreasureHuntModel::Instance(), &LuckyGoldenEggModel::Instance()};
}

// A search brings the key, one of the prizes that are left, or nothing.
Booking BookSearch(const HouseHunt& hunt) {
    const HouseLevel& house = *hunt.CurrentHouse();
    ResList won = ResData::FromLists(house.FinishReward, house.FinishRewardCount);
    if (hunt.HousesDone() + 1 == std::ssize(hunt.Houses()))
        for (const ResData& prize : hunt.LastPrizes()) won.push_back(prize);
    Booking booking{.oneOf = {{}, CountRewards(won)}};
    for (const ResData& prize : ResData::FromLists(house.RandomReward, house.RandomRewardCount))
        booking.oneOf.push_back(CountRewards({prize}));
    return booking;
}

bool JoinHunt(SimplePlayer& player) {
    for (const HouseHunt* hunt : Hunts())
        if (hunt->CanPlay() && player.TakeUp("started a hunt", hunt->GetFace().start)) return true;
    return false;
}

bool SearchHouse(SimplePlayer& player) {
    for (const HouseHunt* hunt : Hunts()) {
        std::string_view window = hunt->GetFace().main;
        if (!player.IsInFront(window)) continue;
        player.Wait(SimplePlayer::Patience);
        const auto* shown = UIManager::Opened<HouseHuntWindow>();
        if (!player.IsInFront(window) || shown->IsSearching()) return true;
        if (!hunt->CanPlay() || hunt->GetTools() < 1) return false;

        std::vector<int> closed;
        for (int place = 0; place < hunt->CurrentHouse()->ItemCount; ++place)
            if (!hunt->IsBreak(place)) closed.push_back(place);
        int tools = hunt->GetTools(), done = hunt->HousesDone(), place = player.Pick(closed);
        std::string key(hunt->AsEvent().Info().key);
        player.Press(Format("searched place {0} in {1}", place, key), window,
                     Format("Root/Content/House/{0}", place + 1), BookSearch(*hunt));
        if (hunt->GetTools() >= tools) player.Fail("the search has cost nothing");
        player.Count("searches in " + key);
        if (hunt->HousesDone() > done) player.Count("houses done in " + key);
        return true;
    }
    return false;
}

bool VisitHunt(SimplePlayer& player) {
    for (const HouseHunt* hunt : Hunts()) {
        if (!hunt->CanPlay() || hunt->GetTools() < 1) continue;
        const Node* icon = ActivityDynamicEntryManager::Instance().FindCreatedEntry(hunt->GetFace().boardIcon);
        if (!icon || !icon->IsActive() || !BringIntoView(player, *icon)) continue;
        player.Do("went hunting", {}, [&] { player.hands.press(ScriptWorld::Middle(*icon)); });
        player.Wait(SimplePlayer::Patience);
        return true;
    }
    return false;
}

}

void AddHuntHabits(Feature& feature) {
    feature.Add(PlayerHabit{"hunts visited", UINameConst::MergeMain, 20, VisitHunt});
    feature.Add(PlayerDuty{"hunts joined", JoinHunt});
    feature.Add(PlayerDuty{"hunt moves", SearchHouse});
}

}
