#pragma once
#include <optional>
#include <string>

#include "config/room/RoomTables.h"
#include "game/economy/ResData.h"

namespace Game {

class Room;

// The rules of buying a room node. They need the entered room, but no screen.
struct RoomPurchase {
    enum class Payment { Price, Video, Delivered /*by the event, whose shop has taken the price*/ };

    static bool CostsVideo(Room& room, const Config::TableRoomNode& row);  // the node itself, or its extra style
    static bool CanPay(const Config::TableRoomNode& row);                  // The event's tokens are always enough.
    static ResList Rewards(Room& room, const Config::TableRoomNode& row);  // An extra style brings none.

    // The whole purchase in one step: it takes the price, decorates the node, saves the style, opens the next nodes and
    // grants the rewards, which it returns. It returns nothing, and changes nothing, if the node is not for sale or
    // costs too much.
    static std::optional<ResList> Buy(Room& room, const Config::TableRoomNode& row, const std::string& styleId,
                                      Payment payment);
};

}
