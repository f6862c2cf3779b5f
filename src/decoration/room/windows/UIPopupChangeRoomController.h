#pragma once
#include "ui/windows/Window.h"

namespace Game {

// One room of the pop-up below.
class UIChangeRoomItem : public Component {
public:
    void Init(int room);

private:
    void OnClick();

    int roomId = -1;
};

// Lists the rooms that belong to the same place on the lane as the current one, and changes between them.
class UIPopupChangeRoomController : public Window<> {
    void OnOpen() override;
};

}
