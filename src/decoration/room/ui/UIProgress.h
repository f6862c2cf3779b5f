#pragma once
#include <vector>

#include "config/room/RoomTables.h"
#include "decoration/world/ui/GiftBar.h"
#include "platform/time/Tween.h"

namespace Game {

// The bar above a room while a node is chosen: how far the room is, where its stories come, and what its box holds.
// For a room on the lane it shows the way to the area's next reward instead.
class UIProgress : public GiftBar {
public:
    void ShowSlider(const Config::TableRoomNode& row) { ShowSlider(row.roomId); }
    void ShowSlider(int roomId);
    void UpdateSlider(const Config::TableRoomNode& row);  // On the lane, call it before the purchase, else after.
    void SetSliderFull();

    void OnCreate() override;

private:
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
