#pragma once
#include <string_view>

#include "events/racing/rounds/SpeedRaceModel.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIBalloonRacingMain = "Activity/BalloonRacing/UISpeedRaceMain";
inline constexpr std::string_view UIBalloonRacingStart = "Activity/BalloonRacing/UIPopupSpeedRaceStart";
inline constexpr std::string_view UIBalloonRacingFail = "Activity/BalloonRacing/UIPopupSpeedRaceFail";
inline constexpr std::string_view UIBalloonRacingOpenBox = "Activity/BalloonRacing/UIBalloonRacingOpenBox";
inline constexpr std::string_view UIBalloonRacingReward = "Activity/BalloonRacing/UIBalloonRacingReward";
inline constexpr std::string_view UIBalloonRacingLeaderBoardMain =
    "Activity/BalloonRacing/UIBalloonRacingLeaderBoardMain";
inline constexpr std::string_view UIPopupSpeedRaceWinning = "Activity/BalloonRacing/UIPopupSpeedRaceWinning";
}

namespace Game {

// Balloon Morning: the speed race in which flames lift five balloons to the finish line.
class CarRacingModel : public SpeedRaceModel, public OneActivity<CarRacingModel> {
public:
    CarRacingModel();
};

}
