#pragma once
// What the seasons tell their views. Seasons 1, 3, 4 and 5 share the names without a number. The game tells what the
// player does for a task through game/economy/TaskProgress.h, not through the two TASK_REFRESH names.
#include "common/events/Event.h"

namespace Game::EventEnum {

inline constexpr Event<> BATTLE_PASS_PURCHASE_UNLOCK{"BATTLE_PASS_PURCHASE_UNLOCK"};
inline constexpr Event<int /*taskType*/, int /*id*/, int /*count*/> BATTLE_PASS_TASK_REFRESH{
    "BATTLE_PASS_TASK_REFRESH"};
inline constexpr Event<> BATTLE_PASS_REFRESH{"BATTLE_PASS_REFRESH"};
inline constexpr Event<int /*points gained*/> BATTLE_PASS_STORE_REFRESH{"BATTLE_PASS_STORE_REFRESH"};
inline constexpr Event<int /*taskId*/, int /*total*/, int /*number*/, int /*amount*/> BATTLE_PASS_TASK_COMPLETE{
    "BATTLE_PASS_TASK_COMPLETE"};
inline constexpr Event<> BATTLE_PASS_COLLECT_LOOP{"BATTLE_PASS_COLLECT_LOOP"};
inline constexpr Event<> BATTLE_PASS_SHOP_PANEL_CLOSEW{"BATTLE_PASS_SHOP_PANEL_CLOSE"};
inline constexpr Event<> BATTLE_PASS_2_PURCHASE{"BATTLE_PASS_2_PURCHASE"};
inline constexpr Event<> BATTLE_PASS_2_PURCHASE_UNLOCK{"BATTLE_PASS_2_PURCHASE_UNLOCK"};
inline constexpr Event<int /*taskType*/, int /*id*/, int /*count*/> BATTLE_PASS_2_TASK_REFRESH{
    "BATTLE_PASS_2_TASK_REFRESH"};
inline constexpr Event<> BATTLE_PASS_2_REFRESH{"BATTLE_PASS_2_REFRESH"};
inline constexpr Event<int /*points gained*/> BATTLE_PASS_2_STORE_REFRESH{"BATTLE_PASS_2_STORE_REFRESH"};
inline constexpr Event<int /*taskId*/, int /*total*/, int /*number*/, int /*amount*/> BATTLE_PASS_2_TASK_COMPLETE{
    "BATTLE_PASS_2_TASK_COMPLETE"};
inline constexpr Event<> BATTLE_PASS_2_COLLECT_LOOP{"BATTLE_PASS_2_COLLECT_LOOP"};

}
