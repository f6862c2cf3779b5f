#pragma once
// What the hunts and the pond tell their views.
#include <vector>

#include "common/events/Event.h"
#include "game/economy/ResData.h"
#include "game/merge/model/MergeTypes.h"

namespace Game::EventEnum {

inline constexpr Event<MergeBoardEnum, int /*cell*/, const ResList& /*rewards*/, const std::vector<int>& /*lines*/>
    FishPond_CLEANUP_TURNIN{"FishPond_CLEANUP_TURNIN"};
inline constexpr Event<MergeBoardEnum> FishPond_CLEANUP_LevelFinish{"FishPond_CLEANUP_LevelFinish"};
inline constexpr Event<> FishPond_CLEANUP_Finish{"FishPond_CLEANUP_Finish"};
inline constexpr Event<> AddFishpondToken{"AddFishpondToken"};

}
