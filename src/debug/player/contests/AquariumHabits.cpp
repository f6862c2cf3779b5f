// Teaches the simple player The Aquarium: it watches the fish move in.
#include "debug/player/Belongings.h"
#include "debug/player/EventSteps.h"
#include "debug/player/SimplePlayer.h"
#include "events/ranked/aquarium/FishCultureModel.h"
#include "events/ranked/aquarium/UIFishCultureMainController.h"
#include "framework/Feature.h"

namespace Game {

namespace {

// The main window may open at any moment, and buys the next fish. The last shells for it may have come just before.
ResList RentOfNextFish() {
    const FishCultureModel::Fish* next = Aquarium().IsRunning() ? Aquarium().GetNextFish() : nullptr;
    return next ? ResData::FromLists(next->RewardId, next->RewardNum) : ResList();
}

}

void AddAquariumHabits(Feature& feature) {
    feature.Add(PossiblePrize{RentOfNextFish});
    feature.Add(PlayerDuty{"fish watched", WatchWindow<UIFishCultureMainController>});
}

}
