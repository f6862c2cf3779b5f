#pragma once
// The levels of the cleaning game, their steps, and the pictures, tools and effects that the steps name.
#include <string>

#include "config/FeatureConfig.h"
#include "platform/core/Math.h"

namespace Config {

enum class FlushGameTypes { WaterFlush = 1, Shovel, LawnMower, SprayTool, GrinderTool };

struct FlushGameLevel {
    Field<int> Id{"Id"};
    Field<std::string> TipId{"TipId"};
    Field<std::string> ResName{"ResName"};
    Field<Ints> ClickStep{"ClickStep"};
    Field<Ints> FlushStep{"FlushStep"};
    Field<int> SkipPercent{"SkipPercent"};  // the bar's value from which the finish button is offered
};

struct FlushGameClickStep {
    Field<int> Id{"Id"};
    Field<std::string> ButtonName{"ButtonName"};
    Field<std::string> AniName{"AniName"};
    Field<std::string> FinishAniName{"FinishAniName"};
    Field<int> FinishNum{"FinishNum"};  // points on the bar
    Field<int> SoundID{"SoundID"};
};

struct FlushGameStep {
    Field<int> Id{"Id"};
    Field<int> FinishNum{"FinishNum"};          // points on the bar
    Field<int> FinishPercent{"FinishPercent"};  // of the dirt that must be gone
    Field<int> BrushSize{"BrushSize"};          // a radius, in the picture's layout units
    Field<int> Gametype{"Gametype"};
    Field<int> SoundID{"SoundID"};
    Field<int> ResBgId{"ResBgId"};
    Field<int> ResMaskId{"ResMaskId"};
    Field<int> ResToolId{"ResToolId"};
    Field<Ints> ToolPos{"ToolPos"};
    Field<int> FinishEffect{"FinishEffect"};
    Field<Ints> SafePosStart{"SafePosStart"};
    Field<Ints> SafePosEnd{"SafePosEnd"};
    Field<Ints> UiBgPos{"UiBgPos"};  // both positions count in hundredths
    Field<Ints> MaskPos{"MaskPos"};
    Field<int> UiBgScale{"UiBgScale"};  // percent
    Field<int> HasInitGuide{"HasInitGuide"};
    Field<int> UiShowWait{"UiShowWait"};  // milliseconds between the tool's entrance and the first stroke
    // The water gun gives way to a finger below [0] percent of the screen's height, by [1] percent of the distance.
    Field<Ints> Param1{"Param1"};
};

struct FlushGameResouse {
    Field<int> Id{"Id"};
    Field<std::string> Path{"Path"};  // of a sprite or a view
};

// Reads a cell of two numbers. Any other gives zeros.
inline Platform::Vec2 PairOf(const Ints& cell) {
    return cell.size() == 2 ? Platform::Vec2{float(cell[0]), float(cell[1])} : Platform::Vec2{};
}

class FlushGameConfigManager : public FeatureConfig<FlushGameConfigManager> {
public:
    static constexpr const char* path = "Configs/FlushGameConfig/FlushGame";
    Table<FlushGameLevel> FlushGameLevelList{"flushgamelevel"};
    Table<FlushGameClickStep> FlushGameClickStepList{"flushgameclickstep"};
    Table<FlushGameStep> FlushGameStepList{"flushgamestep"};
    Table<FlushGameResouse> FlushGameResouseList{"flushgameresouse"};
};

}
