#pragma once
#include <string_view>

#include "events/racing/rounds/SpeedRaceModel.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIMoleBurrowingRacingMain = "Activity/MoleBurrowing/UIMoleBurrowingMain";
inline constexpr std::string_view UIMoleBurrowingRacingStart = "Activity/MoleBurrowing/UIPopupMoleBurrowingStart";
inline constexpr std::string_view UIMoleBurrowingRacingFail = "Activity/MoleBurrowing/UIPopupMoleBurrowingFail";
inline constexpr std::string_view UIMoleBurrowingRacingOpenBox = "Activity/MoleBurrowing/UIMoleBurrowingOpenBox";
inline constexpr std::string_view UIMoleBurrowingLeaderBoardMain =
    "Activity/MoleBurrowing/UIMoleBurrowingLeaderBoardMain";
inline constexpr std::string_view UIPopupMoleBurrowingWinning = "Activity/MoleBurrowing/UIPopupMoleBurrowingWinning";
}

namespace Game {

// Molehill Derby: the speed race in which carrots make five moles dig to the pantry.
class MoleBurrowingRacingModel : public SpeedRaceModel, public OneActivity<MoleBurrowingRacingModel> {
public:
    static constexpr int GroundCount = 3;

    MoleBurrowingRacingModel();

    int ShowBgIndex() const;  // the ground of the current race, from 0: garden soil, clay or crystal rock
};

}
