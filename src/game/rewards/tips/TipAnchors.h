#pragma once
#include <vector>

#include "framework/Game.h"
#include "framework/Singleton.h"
#include "platform/core/Object.h"

namespace Platform {
class Node;
}

namespace Game {

inline constexpr double tipShowTime = 3;  // seconds

// The buttons that open one kind of tip. A press on one of them leaves the open tip alone, so that it can move there.
class TipAnchors {
public:
    void Add(Node& button);
    void Remove(const Node& button);
    // Returns whether a press began in this frame outside the bubble and outside every button, or one of them is
    // scrolled away.
    bool IsDismissed(const Node& bubble) const;

private:
    std::vector<Ref<Node>> buttons;
};

struct AllTipAnchors : Singleton<AllTipAnchors> {
    TipAnchors rewardTips, topTips;
};

}
