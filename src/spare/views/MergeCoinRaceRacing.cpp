#include "spare/views/MergeCoinRaceRacing.h"

#include "events/racing/coin/CoinRaceRacingModel.h"

namespace Game {

void MergeCoinRaceRacing::Init() {
    CoinRaceRacingModel* race = &CoinRaceRacingModel::Instance();
    InitFor(
        *race, View, {race, &CoinRaceRacingModel::TryOpenMain},
        {race, [race] { return race->IsJoinRacing() || race->HasResultWaiting() ? race->Race().MyRank() + 1 : 0; }});
}

}
