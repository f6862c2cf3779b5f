#pragma once
#include "framework/Game.h"
#include "platform/scene/Component.h"

namespace Game {

// Shows the game's state as trees: a root of the save or the components of a class, the frame settings, and the windows
// with their nodes. InGameMemInspector creates and destroys its node.
class MBCodeMemInspector : public Component {
public:
    void OnCreate() override;
};

}
