#pragma once
#include "framework/Game.h"
#include "platform/scene/Component.h"

namespace Game {

// The window of the inspector: the save, all tables, what the managers tell scripts, the frame settings, and the
// windows with their nodes. InGameMemInspector creates and destroys its node.
class MBCodeMemInspector : public Component {
public:
    void OnCreate() override;
};

}
