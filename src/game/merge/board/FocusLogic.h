#pragma once
#include "framework/Game.h"
#include "platform/scene/Component.h"
#include "platform/scene/Node.h"

namespace Game {

// The frame around the selected cell. It has a second look for items that cannot grow any more.
class FocusLogic : public Component {
public:
    void Focus(Vec3 position, bool isMax);  // on the board
    void Hide();

    void OnCreate() override;

private:
    Ref<Node> styleNormal, styleGray;
};

}
