#pragma once
#include "events/racing/rounds/views/SpeedRaceWindow.h"

namespace Game {

// The main window of Molehill Derby. Its sky and ground change as the races go on.
class UIMoleBurrowingMainController : public SpeedRaceWindow {
    void OnOpen() override;
    SpeedRaceRow* AttachRow(Node& view) override;
    void SetObjState(int showIndex);
};

}
