#include "events/racing/regatta/CityExpressIcons.h"

#include <algorithm>
#include <utility>

#include "events/kit/views/PrizeBox.h"
#include "events/racing/regatta/CityExpressModel.h"
#include "game/orders/strip/BaseOrderController.h"
#include "platform/scene/Node.h"

namespace Game {

void Home_CityExpress::OnRefresh() {
    Child("Place").SetActive(true);
    ShowLook(Child("Place"), std::max(CityExpressModel::Instance().MyRank(), 1));
}

void Game_CityExpress::OnRefresh() {
    const CityExpressModel& race = CityExpressModel::Instance();
    Child("Root/Reward").SetActive(true);
    ShowLook(Child("Root/Reward"), race.MyRank());

    const bool isComplete = race.CurRound() && CityExpressModel::IsComplete(*race.CurRound());
    BaseOrderController* strip = BaseOrderController::Instance();
    if (std::exchange(Finish, isComplete) || !isComplete || !strip) return;
    using Anchor = CommonUtils::MoveTargetType;
    strip->ScrollToTarget(GetNode(), Anchor::Left, Anchor::Middle, BaseOrderController::ScrollIf::Hidden);
}

}
