#pragma once
// What the seasons tell their views. Each notice ends with the number of the season it is about, since seasons 1, 3, 4
// and 5 share their names: a view of one season passes over the notices of the others. Take the names from
// PassEdition::bus. What the player does for a task arrives through game/economy/TaskProgress.h.
#include "common/events/Event.h"
#include "common/events/EventEnum.h"

namespace Game {

struct PassBus {
    Event<int /*season*/> purchase;                             // something was paid for; the shop hears it too
    Event<int /*season*/> shopPanelClose;                       // the windows that sell may close
    Event<int /*season*/> refresh;                              // a new day has brought new tasks
    Event<int /*points gained*/, int /*season*/> storeRefresh;  // the player has seen the points of finished tasks
    Event<int /*taskId*/, int /*total*/, int /*number*/, int /*amount*/, int /*season*/> taskComplete;  // or a step
    Event<int /*season*/> collectLoop;  // a box beyond the last level was opened
};

inline constexpr PassBus passBus{.purchase = Event<int>{EventEnum::BATTLE_PASS_PURCHASE},
                                 .shopPanelClose = Event<int>{"BATTLE_PASS_SHOP_PANEL_CLOSE"},
                                 .refresh = Event<int>{"BATTLE_PASS_REFRESH"},
                                 .storeRefresh = Event<int, int>{"BATTLE_PASS_STORE_REFRESH"},
                                 .taskComplete = Event<int, int, int, int, int>{"BATTLE_PASS_TASK_COMPLETE"},
                                 .collectLoop = Event<int>{"BATTLE_PASS_COLLECT_LOOP"}};

// The second season's windows close when the purchase is announced.
inline constexpr PassBus passBus2{.purchase = Event<int>{"BATTLE_PASS_2_PURCHASE"},
                                  .shopPanelClose = Event<int>{"BATTLE_PASS_2_PURCHASE"},
                                  .refresh = Event<int>{"BATTLE_PASS_2_REFRESH"},
                                  .storeRefresh = Event<int, int>{"BATTLE_PASS_2_STORE_REFRESH"},
                                  .taskComplete = Event<int, int, int, int, int>{"BATTLE_PASS_2_TASK_COMPLETE"},
                                  .collectLoop = Event<int>{"BATTLE_PASS_2_COLLECT_LOOP"}};

}
