#pragma once
#include "events/racing/rounds/SpeedRaceModel.h"

namespace Game {

// Balloon Morning: the speed race in which flames lift five balloons to the finish line.
class CarRacingModel : public SpeedRaceModel, public OneActivity<CarRacingModel> {
public:
    CarRacingModel();
};

}
