#pragma once
#include <cstdint>
#include <string>

namespace Protocol {
enum ItemChangeReason : int;
}

namespace Game {

// Why an amount of the player changed, for analytics. A reason alone is enough:
// {Protocol::ITEM_CHANGE_REASON_LEVEL_UP}.
struct ItemChangeReasonArgs {
    ItemChangeReasonArgs(Protocol::ItemChangeReason reason = {}) : reason(reason) {}
    Protocol::ItemChangeReason reason;
    std::string data1, data2, data3;  // such as the shop row, the placement of a video
    uint32_t boostId = 0;
    uint64_t cardId = 0;
};

}
