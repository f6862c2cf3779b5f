#pragma once
#include "events/racing/rounds/SpeedRaceModel.h"

namespace Game {

// Molehill Derby: the speed race in which carrots make five moles dig to the pantry.
class MoleBurrowingRacingModel : public SpeedRaceModel, public OneActivity<MoleBurrowingRacingModel> {
public:
    static constexpr int GroundCount = 3;

    MoleBurrowingRacingModel();

    int ShowBgIndex() const;  // the ground of the current race, from 0: garden soil, clay or crystal rock
};

}
