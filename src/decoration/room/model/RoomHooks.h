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
    virtual void ChooseBubble(int /*nodeId*/) {}  // as if the player had tapped it
    virtual bool ChooseNextPiece() { return false; }
    virtual bool LeaveCloseUp() { return false; }
    virtual void CloseDetail() {}                  // The board is coming; IsShowDetailRoom is already false.
    virtual Task<> ShowRewardBox() { co_return; }  // ends at once if none is due
};

// The cleaning game provides this. The choice bar calls it while the mask covers the screen; `finished` buys the node.
class RoomCleaning : public Replaceable<RoomCleaning> {
public:
    virtual void InitAsmrGame(int /*level*/, Callback<> finished) { finished(); }
};

// The event that owns a room provides this.
class RoomEventShop : public Replaceable<RoomEventShop> {
public:
    virtual void Open() {}  // as soon as all is quiet, if the event still runs
};

// The map and its windows provide this.
class RoomMapScreens : public Replaceable<RoomMapScreens> {
public:
    virtual bool IsUnlockNewMapItem(int /*roomId*/) const { return false; }  // true for the first room of a house
    virtual bool IsOldUserLimit(int /*roomId*/) const { return false; }      // true if its house tells no stories
    virtual void ShowRoomView(int roomId, Callback<> entered);
    virtual void OpenUnlockRoomWindow(int /*roomId*/) {}
    virtual void UnlockOnMap(int /*roomId*/, int /*finishedRoomId*/) {}

    // The end of the opening story. The first returns false if the map is not open.
    virtual bool HideMapWidgets() { return false; }
    virtual void PlayCarAnimation() {}
};

}
