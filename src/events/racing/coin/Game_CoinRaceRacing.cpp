#include "events/racing/coin/Game_CoinRaceRacing.h"

#include "events/racing/coin/CoinRaceRacingModel.h"
#include "platform/scene/Node.h"

namespace Game {

void Game_CoinRaceRacing::OnRefresh() {
    Child("Root/SliderGroup").SetActive(!Owner<CoinRaceRacingModel>().CanJoin());
}

}
