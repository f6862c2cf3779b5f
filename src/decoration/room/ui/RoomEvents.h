#pragma once
#include "common/events/EventEnum.h"

namespace Game {

// The event's shop has sold that node of its room. The room's sub-view installs it without a price.
inline constexpr Event<int /*nodeId*/> RoomNodeDelivered{EventEnum::BuildingInstall};
// A purchase has left the last room finished.
inline constexpr Event<int /*roomId*/> LastRoomFinished{EventEnum::FinishNode};

}
