// Teaches the simple player the hunts: it starts each one, looks in when it has a few tools, and searches until none is
// left. On a lawn it digs on where something shows.
#include <algorithm>
#include <iterator>
#include <string>
#include <vector>

#include "debug/player/Belongings.h"
#include "debug/player/EventSteps.h"
#include "debug/player/SimplePlayer.h"
#include "events/hunts/dig/GardenTreasureModel.h"
#include "events/hunts/dig/UIGardenTreasureMainController.h"
#include "events/hunts/houses/HouseHuntWindow.h"
#include "events/hunts/houses/HouseHunts.h"
#include "framework/Feature.h"
#include "game/economy/UserData.h"
#include "platform/core/Format.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

std::vector<HouseHunt*> HouseHunts() {
    return {&TreasureHuntModel::Instance(), &LuckyGoldenEggModel::Instance()};
}

std::vector<const Hunt*> Hunts() {
    std::vector<const Hunt*> all{&GardenTreasureModel::Instance()};
    for (const HouseHunt* hunt : HouseHunts()) all.push_back(hunt);
    return all;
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
    for (const Hunt* hunt : Hunts())
        if (hunt->CanPlay() && player.TakeUp("started a hunt", hunt->GetFace().start)) return true;
    return false;
}

bool SearchHouse(SimplePlayer& player) {
    for (const HouseHunt* hunt : HouseHunts()) {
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

// Returns the cells that a person would dig: the rest of what shows, or else any.
std::vector<int> CellsToDig(const Lawn& lawn) {
    const GardenTreasureModel& dig = GardenTreasureModel::Instance();
    auto isOpen = [&dig](int cell) { return dig.IsOpen(cell); };
    std::vector<int> closed, rest;
    for (int cell = 0; cell < lawn.side * lawn.side; ++cell)
        if (!isOpen(cell)) closed.push_back(cell);
    for (const BuriedThing& thing : lawn.things)
        if (std::ranges::any_of(thing.cells, isOpen))
            std::ranges::remove_copy_if(thing.cells, std::back_inserter(rest), isOpen);
    return rest.empty() ? closed : rest;
}

bool DigLawn(SimplePlayer& player) {
    const GardenTreasureModel& dig = GardenTreasureModel::Instance();
    std::string_view window = dig.GetFace().main;
    if (!player.IsInFront(window)) return false;
    player.Wait(SimplePlayer::Patience);
    const auto* shown = UIManager::Opened<UIGardenTreasureMainController>();
    if (!player.IsInFront(window) || shown->IsLeavingLawn()) return true;
    bool hasFirecracker = UserData::Instance().CanAfford(UserData::GardenBomb, 1);
    if (!dig.CanPlay() || dig.CountTools() < 1) return false;
    int tool = hasFirecracker ? UserData::GardenBomb : UserData::GardenShovel;
    if (tool != shown->ChosenTool()) {
        player.Press("chose a tool", window, hasFirecracker ? "Root/ButtonGroup/Small" : "Root/ButtonGroup/Big", {});
        return true;
    }

    const int cell = player.Pick(CellsToDig(*dig.CurrentLawn())), lawn = dig.Storage().showLevelId;
    const std::string turf = Format("Root/Grid/Lawn/Turfs/{0}", cell + 1);
    const size_t found = dig.Storage().getShapes.Count();
    if (hasFirecracker) player.Press("aimed", window, turf, {});
    player.Press(Format("dug at {0} in lawn {1}", cell, lawn), window, turf,
                 {.oneOf = {{}, CountRewards(dig.Track().Next(dig.GetProgress())->rewards)}});
    player.Count(hasFirecracker ? "firecrackers in big_dig" : "spades in big_dig");
    bool isNextLawn = dig.Storage().showLevelId > lawn;
    if (isNextLawn) player.Count("lawns done in big_dig");
    if (isNextLawn || dig.Storage().getShapes.Count() > found) player.Count("finds in big_dig");
    return true;
}

bool VisitHunt(SimplePlayer& player) {
    for (const Hunt* hunt : Hunts())
        if (hunt->CanPlay() && hunt->CountTools() > 0 && OpenEntry(player, hunt->GetFace().boardIcon)) return true;
    return false;
}

}

void AddHuntHabits(Feature& feature) {
    feature.Add(PlayerHabit{"hunts visited", UINameConst::MergeMain, 20, VisitHunt});
    feature.Add(PlayerDuty{"hunts joined", JoinHunt});
    feature.Add(PlayerDuty{"hunt moves", SearchHouse});
    feature.Add(PlayerDuty{"lawn moves", DigLawn});
}

}
