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

// The steps of its lessons.
inline constexpr GuideTriggerPosition CatSwimmingStart{170};
inline constexpr GuideTriggerPosition CatSwimmingPreview{171};
inline constexpr GuideTriggerPosition CatSwimmingDes{172};
inline constexpr GuideTriggerPosition CatSwimmingPlay{173};
inline constexpr GuideTriggerPosition CatSwimmingLeaderBoardHomeEntrance{454};
inline constexpr GuideTriggerPosition CatSwimmingLeaderBoardMainEntrance{456};
inline constexpr GuideTriggerPosition CatSwimmingLeaderBoardDescribe{458};

// The Cat Swims: merges and orders bring sardines, for which a cat swims upstream from pad to pad.
class CatSwimmingModel : public RankedModel, public OneActivity<CatSwimmingModel> {
public:
    CatSwimmingModel();
};

}
