#include "events/racing/coin/Game_CoinRaceRacing.h"

#include "events/racing/coin/CoinRaceRacingModel.h"

namespace Game {

void Game_CoinRaceRacing::OnRefresh() {
    ShowRaceBar(*this, !Owner<CoinRaceRacingModel>().CanJoin());
}

}
