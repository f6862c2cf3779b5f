#include "events/racing/regatta/CityExpressIcons.h"

#include <algorithm>

#include "events/kit/views/PrizeBox.h"
#include "events/racing/regatta/CityExpressModel.h"
#include "platform/scene/Node.h"

namespace Game {

void Home_CityExpress::OnRefresh() {
    Child("Place").SetActive(true);
    ShowLook(Child("Place"), std::max(CityExpressModel::Instance().MyRank(), 1));
}

bool Game_CityExpress::CanClaim() const {
    return CityExpressModel::Instance().IsPrizeWaiting();
}

void Game_CityExpress::Claim() {
    CityExpressModel::Instance().TryOpenMain();
}

void Game_CityExpress::OnRefresh() {
    ClaimIcon::OnRefresh();
    Child("Root/Reward").SetActive(true);
    ShowLook(Child("Root/Reward"), CityExpressModel::Instance().MyRank());
}

}
