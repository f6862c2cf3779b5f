#pragma once
#include "config/room/RoomTables.h"
#include "decoration/room/windows/RoomWindowUtils.h"
#include "ui/windows/Window.h"

namespace Game {

// Lists the chapter's rooms and, on a second tab, those of events, the last room first. Opened with a room, it
// downloads and enters that room. The map has taken its place, so only the debug options open it.
class UIChooseRoomController : public Window<RoomArgs> {
public:
    void PrivateAwake() override;

private:
    void OnOpen() override;
    void OnItemRender(int index, Node& view);
    void BuildActivityList(const Config::Ints& roomIds);
    void UpdateScrollView();
    int FocusOf(const Config::Ints& roomIds) const;
    void ShowTab(bool isMain);
};

}
