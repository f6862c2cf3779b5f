#pragma once
#include "events/racing/balloon/SpeedRacePlayerItem.h"
#include "events/racing/rounds/views/SpeedRaceWindow.h"
#include "platform/scene/Node.h"

namespace Game {

// The main window of Balloon Morning.
class UISpeedRaceMainController : public SpeedRaceWindow {
    SpeedRaceRow* AttachRow(Node& view) override { return view.Attach<SpeedRacePlayerItem>(); }
};

}
