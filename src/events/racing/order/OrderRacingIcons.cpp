#include "events/racing/order/OrderRacingIcons.h"

#include <utility>

#include "events/racing/RaceEvents.h"
#include "events/racing/order/OrderRacingModel.h"
#include "events/racing/rounds/views/SpeedRaceIcons.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"

namespace Game {

void Home_OrderRacing::OnTick() {
    OrderRacingModel::Instance().TimeCheckRacingEnding();  // also while the player is on the board
}

void Game_OrderRacing::OnRefresh() {
    const OrderRacingModel& race = OrderRacingModel::Instance();
    ShowRaceBar(*this, race.IsJoinRacing());
    Child<Image>("Root/SliderGroup/Slider").SetFillAmount(race.GetProgressEndTime());
    Child<Text>("Root/SliderGroup/Slider/Text").SetText(race.GetProgressEndTimeString());
}

void Game_OrderRacing::OnTick() {
    const bool isRunning = Owner().IsRunning();
    if (std::exchange(wasShown, isRunning) != isRunning) EventEnum::ORDER_RACING_DONE.Raise();
}

}
