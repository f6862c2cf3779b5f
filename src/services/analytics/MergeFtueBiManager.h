#pragma once
#include <string_view>

namespace Game {

// The board and the order strip report their first-use steps here. Analytics has no events for these steps, so nothing
// is sent.
struct MergeFtueBiManager {
    enum class SendType { Product, Merge, FinishTask, TouchProduct };
    static void SendFtueBi(SendType /*type*/, std::string_view /*itemOrOrderId*/) {}
};

}
