#pragma once
#include <vector>

#include "config/room/RoomTables.h"
#include "decoration/world/ui/GiftBar.h"
#include "platform/time/Tween.h"

namespace Game {

// The bar above a room while a node is chosen: how far the room is, where its stories come, and what its box holds.
// For a room behind a door of the lane it shows the way to the area's next reward instead.
class UIProgress : public GiftBar {
public:
    void ShowSlider(const Config::TableRoomNode& row) { ShowSlider(row.roomId); }
    void ShowSlider(int roomId);
    void UpdateSlider(const Config::TableRoomNode& row);  // call it before the purchase if CountsForArea, else after
    static bool CountsForArea(int roomId) { return AreaOf(roomId) > 0; }
    void SetSliderFull();

    void OnCreate() override;

private:
    static int AreaOf(int roomId);
    void ShowArea(int areaId);
    void UpdateSliderA(int roomId);
    void UpdateSliderB(int areaId, Callback<> endCall = {});
    void SetValue(float share);
    void MoveTo(float share);
    void ShowStoryMarks(const Config::TableRoom& room, int needed);

    std::vector<Ref<Node>> storyItems;
    Tween moving;
};

}
