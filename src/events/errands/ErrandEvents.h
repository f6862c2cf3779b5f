#pragma once
// What the errands tell their views.
#include "common/events/Event.h"

namespace Game::EventEnum {

inline constexpr Event<> STAR_JOURNEY_UPDATE_DISCOUNT{"STAR_JOURNEY_UPDATE_DISCOUNT"};
inline constexpr Event<> COMBO_PLAY_INIT{"COMBO_PLAY_INIT"};
inline constexpr Event<> COMBO_PLAY_COMBO_STATE_REFRESH{"COMBO_PLAY_COMBO_STATE_REFRESH"};
inline constexpr Event<int /*score*/, bool /*isLast*/, int /*flight*/> COMBO_PLAY_SCORE_REFRESH{
    "COMBO_PLAY_SCORE_REFRESH"};
inline constexpr Event<> COMBO_PLAY_DOUBLE_PRODUCT{"COMBO_PLAY_DOUBLE_PRODUCT"};
inline constexpr Event<int /*flight*/> COMBO_PLAY_SHOW_NUM{"COMBO_PLAY_SHOW_NUM"};
inline constexpr Event<> STAGE_REWARD_TASK_UPDATE{"STAGE_REWARD_TASK_UPDATE"};
inline constexpr Event<int /*stage*/, int /*mark*/> STAGE_REWARD_PROGRESS_UPDATE{"STAGE_REWARD_PROGRESS_UPDATE"};
inline constexpr Event<> STAGE_REWARD_END_REWARD_UPDATE{"STAGE_REWARD_END_REWARD_UPDATE"};
inline constexpr Event<> COIN_SPIN_GET_COIN{"COIN_SPIN_GET_COIN"};

}
