#pragma once
// What the room model asks of the screens and the map, which are built on top of it.
#include "framework/Game.h"
#include "framework/Replaceable.h"
#include "platform/core/Callback.h"
#include "platform/time/Task.h"

namespace Game {

// The room sub-view of the home screen provides this.
class RoomScreens : public Replaceable<RoomScreens> {
public:
    virtual void UpdateBubble() {}
    virtual void ShowHideBubbles(bool /*shown*/) {}
    virtual void ChooseBubble(int /*nodeId*/) {}   // as if the player had tapped it
    virtual void CloseDetail() {}                  // The board is coming; IsShowDetailRoom is already false.
    virtual Task<> ShowRewardBox() { co_return; }  // ends at once if none is due
};

// The map and its windows provide this.
class RoomMapScreens : public Replaceable<RoomMapScreens> {
public:
    virtual bool IsUnlockNewMapItem(int /*roomId*/) const { return false; }  // true for the first room of a house
    virtual void ShowRoomView(int roomId, Callback<> entered);
    virtual void OpenUnlockRoomWindow(int /*roomId*/) {}

    // The end of the opening story. The first returns false if the map is not open.
    virtual bool HideMapWidgets() { return false; }
    virtual void PlayCarAnimation() {}
};

}
