#pragma once
#include <string_view>

#include "events/ranked/RankedModel.h"

namespace Game::UINameConst {
inline constexpr std::string_view UICatSwimmingStart = "Activity/CatSwimming/UICatSwimmingStart";
inline constexpr std::string_view UICatSwimmingMain = "Activity/CatSwimming/UICatSwimmingMain";
inline constexpr std::string_view UICatSwimmingHelp = "Activity/CatSwimming/UICatSwimmingHelp";
inline constexpr std::string_view UICatSwimmingLeaderBoardMain = "Activity/CatSwimming/UICatSwimmingLeaderBoardMain";
}

namespace Game {

// The Cat Swims: merges and orders bring sardines, for which a cat swims upstream from pad to pad.
class CatSwimmingModel : public RankedModel, public OneActivity<CatSwimmingModel> {
public:
    CatSwimmingModel();
};

}
