#include "events/racing/rounds/views/UIPopupSpeedRaceWinningController.h"

#include <utility>

#include "events/racing/rounds/SpeedRaceModel.h"
#include "framework/Presence.h"
#include "game/rewards/RewardRow.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"

namespace Game {

void UIPopupSpeedRaceWinningController::PrivateAwake() {
    BindClick("Root/Button", [this] { AnimCloseWindow(); });
}

void UIPopupSpeedRaceWinningController::OnOpen() {
    SpeedRaceModel& race = Owner<SpeedRaceModel>();
    const SpeedRaceTotalWinReward* chest = race.GetCurrentTotalWinConfig();
    Child<RewardRow>("Root/Rewards").Show(chest ? chest->Rewards() : ResList{}, {.info = PrizeInfo::Source});
    for (int win = 1; win <= SpeedRaceModel::WinsPerChest; ++win)
        Child(Format("Root/Collection/Item{0}/Icon", win)).SetActive(win <= race.GetCollectNum());
    race.ClaimTotalWinReward({this, [this] { AnimCloseWindow(); }});
}

void UIPopupSpeedRaceWinningController::OnCloseWindow(bool /*destroy*/) {
    if (args.endCall) After(Presence::Owner(), 0, [endCall = std::exchange(args.endCall, {})] { endCall(); });
}

}
