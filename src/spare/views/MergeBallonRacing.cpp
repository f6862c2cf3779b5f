#include "spare/views/MergeBallonRacing.h"

#include "events/racing/balloon/CarRacingModel.h"

namespace Game {

void MergeBallonRacing::Init() {
    SpeedRaceModel* race = &CarRacingModel::Instance();
    InitFor(*race, View, {race, &SpeedRaceModel::TryOpenMain},
            {race, [race] { return race->CanJoin() ? 0 : race->Race().MyRank() + 1; }});
}

}
