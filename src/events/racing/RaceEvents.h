#pragma once
// What the races tell their views.
#include "common/events/Event.h"
#include "events/kit/robots/RobotRace.h"
#include "platform/scene/Node.h"

namespace Game::EventEnum {

inline constexpr Event<const Racers& /*changed*/> BALLOON_RACING_SCORE_UPDATE{"BALLOON_RACING_SCORE_UPDATE"};
inline constexpr Event<> BALLOON_RACING_SCORE_UPDATE_RANK{"BALLOON_RACING_SCORE_UPDATE_RANK"};
inline constexpr Event<> BALLOON_RACING_JOIN{"BALLOON_RACING_JOIN"};
inline constexpr Event<> BALLOON_RACING_DONE{"BALLOON_RACING_DONE"};
inline constexpr Event<> BALLOON_RACING_AWARD{"BALLOON_RACING_AWARD"};
inline constexpr Event<int /*score*/> STAGE_COLLECTION_FLY_SUCCESS{"STAGE_COLLECTION_FLY_SUCCESS"};
inline constexpr Event<> BALLOON_RACING_WIN_REFRESH{"BALLOON_RACING_WIN_REFRESH"};
inline constexpr Event<> BALLOON_RACING_TOTAL_WIN_REFRESH{"BALLOON_RACING_TOTAL_WIN_REFRESH"};
inline constexpr Event<const Racers& /*changed*/> MOLE_BURROWING_RACING_SCORE_UPDATE{
    "MOLE_BURROWING_RACING_SCORE_UPDATE"};
inline constexpr Event<> MOLE_BURROWING_RACING_SCORE_UPDATE_RANK{"MOLE_BURROWING_RACING_SCORE_UPDATE_RANK"};
inline constexpr Event<> MOLE_BURROWING_RACING_JOIN{"MOLE_BURROWING_RACING_JOIN"};
inline constexpr Event<> MOLE_BURROWING_RACING_DONE{"MOLE_BURROWING_RACING_DONE"};
inline constexpr Event<> MOLE_BURROWING_RACING_AWARD{"MOLE_BURROWING_RACING_AWARD"};
inline constexpr Event<int /*score*/> MOLE_BURROWING_STAGE_COLLECTION_FLY_SUCCESS{
    "MOLE_BURROWING_STAGE_COLLECTION_FLY_SUCCESS"};
inline constexpr Event<> MOLE_BURROWING_RACING_WIN_REFRESH{"MOLE_BURROWING_RACING_WIN_REFRESH"};
inline constexpr Event<> MOLE_BURROWING_RACING_TOTAL_WIN_REFRESH{"MOLE_BURROWING_RACING_TOTAL_WIN_REFRESH"};
inline constexpr Event<const Racers& /*changed*/> COIN_RACE_RACING_SCORE_UPDATE{"COIN_RACE_RACING_SCORE_UPDATE"};
inline constexpr Event<> COIN_RACE_RACING_SCORE_UPDATE_RANK{"COIN_RACE_RACING_SCORE_UPDATE_RANK"};
inline constexpr Event<> COIN_RACE_RACING_JOIN{"COIN_RACE_RACING_JOIN"};
inline constexpr Event<> COIN_RACE_RACING_DONE{"COIN_RACE_RACING_DONE"};
inline constexpr Event<> COIN_RACE_RACING_AWARD{"COIN_RACE_RACING_AWARD"};
inline constexpr Event<int /*score*/> COIN_RACE_RACING_FLY_SUCCESS{"COIN_RACE_RACING_FLY_SUCCESS"};
inline constexpr Event<> SOLO_RACING_SCORE_UPDATE{"SOLO_RACING_SCORE_UPDATE"};
inline constexpr Event<> SOLO_RACING_SCORE_UPDATE_RANK{"SOLO_RACING_SCORE_UPDATE_RANK"};
inline constexpr Event<> SOLO_RACING_JOIN{"SOLO_RACING_JOIN"};
inline constexpr Event<> SOLO_RACING_DONE{"SOLO_RACING_DONE"};
inline constexpr Event<> SOLO_RACING_AWARD{"SOLO_RACING_AWARD"};
inline constexpr Event<int /*score*/> SOLO_RACING_FLY_SUCCESS{"SOLO_RACING_FLY_SUCCESS"};
inline constexpr Event<const Racers& /*changed*/> ORDER_RACING_SCORE_UPDATE{"ORDER_RACING_SCORE_UPDATE"};
inline constexpr Event<> ORDER_RACING_JOIN{"ORDER_RACING_JOIN"};
inline constexpr Event<> ORDER_RACING_DONE{"ORDER_RACING_DONE"};
inline constexpr Event<> ORDER_RACING_AWARD{"ORDER_RACING_AWARD"};
inline constexpr Event<int /*score*/> ORDER_RACING_FLY_SUCCESS{"ORDER_RACING_FLY_SUCCESS"};
inline constexpr Event<> ENERGY_RACING_SCORE_UPDATE{"ENERGY_RACING_SCORE_UPDATE"};
inline constexpr Event<> ENERGY_RACING_JOIN{"ENERGY_RACING_JOIN"};
inline constexpr Event<> ENERGY_RACING_DONE{"ENERGY_RACING_DONE"};
inline constexpr Event<> ENERGY_RACING_AWARD{"ENERGY_RACING_AWARD"};
inline constexpr Event<> ENERGY_RACING_WIN_REFRESH{"ENERGY_RACING_WIN_REFRESH"};
inline constexpr Event<Node* /*head*/, int /*level*/, int /*seat*/> ENERGY_RACING_PLAYER_FLY_DONE{
    "ENERGY_RACING_PLAYER_FLY_DONE"};
inline constexpr Event<> ENERGY_RACING_RESTART{"ENERGY_RACING_RESTART"};
inline constexpr Event<> ENERGY_RACING_PLAYER_MOVE_UP{"ENERGY_RACING_PLAYER_MOVE_UP"};

}
