#pragma once
#include "framework/Game.h"
#include "platform/scene/Component.h"

namespace Game {

// The window of the inspector: the save, all tables, managers, events, what features tell scripts, the frame settings,
// and the windows with their nodes and components. InGameMemInspector creates and destroys its node.
class MBCodeMemInspector : public Component {
public:
    void OnCreate() override;
};

}
