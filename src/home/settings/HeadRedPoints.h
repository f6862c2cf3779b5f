#pragma once
// Red dots for heads that the player has collected but not looked at yet. Each shows and hides its own node.
#include <optional>

#include "framework/Game.h"
#include "platform/scene/Component.h"

namespace Game {

class HeadRedPoint : public Component {
public:
    // Watches one head, or all of them. Only the first call counts.
    void Init(std::optional<int> avatarId = {});

private:
    void Refresh();

    std::optional<int> watchedId;
    bool isInit = false;
};

using UIPopupSetRedPoint = HeadRedPoint;
using UIPopupSetHeadRedPoint = HeadRedPoint;
using UIPopupSetHeadCellRedPoint = HeadRedPoint;

}
