#pragma once
#include <vector>

#include "ui/windows/Window.h"

namespace Game {

class RoomMapItem;

struct RoomMapArgs {
    int unLockRoomID = -1;  // is downloaded and revealed
    int finishRoomID = -1;  // is celebrated first, if it completes its house
};

// The scrolling map with every house of the chapter. The Decorate button opens it, and so does a room that has to be
// downloaded or that begins a new house. It is also the backdrop of the opening story.
class UIRoomMapController : public Window<RoomMapArgs> {
public:
    void SetAllRoomItemsVisible(bool isVisible, bool playAnimation);
    void HideAllFinishedNode();
    void ScrollIntoView(const Node& marker);
    void PlayCarAni();
    static void TriggerGuide();  // lets the tutorial point at the newest house

    void PrivateAwake() override;
    void OnCloseWindow(bool destroy) override;
    bool OnBack() override;

private:
    void OnOpen() override;
    void BuildHouses();
    RoomMapItem* ItemOf(int roomId) const;
    void PlayEffectAndAutoDownload();
    void PlayAutoDownload();
    void ScrollToLastUnlockedRoom();
    void ScrollToRoom(int roomId);
    Routine DriveCar();
    void OnArrivalTold(bool played);

    std::vector<Ref<RoomMapItem>> roomMapItems;
};

}
