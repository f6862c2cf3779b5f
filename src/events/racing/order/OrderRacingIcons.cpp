#include "events/racing/order/OrderRacingIcons.h"

#include <utility>

#include "events/racing/RaceEvents.h"
#include "events/racing/order/OrderRacingModel.h"
#include "events/racing/rounds/views/SpeedRaceIcons.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"

namespace Game {

// Also on the board: a served order is answered as soon as its coins have arrived.
void Home_OrderRacing::OnTick() {
    if (!CurrencyGroupManager::Instance().IsExpecting()) OrderRacingModel::Instance().TimeCheckRacingEnding();
}

void Game_OrderRacing::OnRefresh() {
    const OrderRacingModel& race = OrderRacingModel::Instance();
    ShowRaceBar(*this, race.IsJoinRacing());
    Child<Image>("Root/SliderGroup/Slider").SetFillAmount(race.GetProgressEndTime());
    Child<Text>("Root/SliderGroup/Slider/Text").SetText(race.GetProgressEndTimeString());
}

void Game_OrderRacing::OnTick() {
    const bool isRunning = Owner().IsRunning();
    if (std::exchange(_lastShowState, isRunning) != isRunning) EventEnum::ORDER_RACING_DONE.Raise();
}

}
