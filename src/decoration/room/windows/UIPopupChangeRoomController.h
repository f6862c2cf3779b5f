#pragma once
#include <vector>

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

struct ChangeRoomArgs {
    std::vector<int> rooms;  // their indices; by default, those at the same place on the lane as the current one
};

// Lists the rooms of one place on the lane, and changes between them.
class UIPopupChangeRoomController : public Window<ChangeRoomArgs> {
    void OnOpen() override;
};

}
