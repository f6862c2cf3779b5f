#pragma once
// What the decoration modes, which lie in a higher storey, add to the home screen.
#include <string_view>

#include "framework/Replaceable.h"
#include "home/window/UIHomeMainController.h"

namespace Game {

// A sub-view. The window creates `view` as "Root/Views/UIWorldDecoration" or "Root/Views/UIDecorationMain", attaches
// the controller, a SuperMainController, and calls its Init.
//
//   feature.Add(HomeSubView{.type = UIHomeMainController::UIType::World,
//                           .view = "Home/UIWorldDecoration",
//                           .controller = &TypeOf<Main_WorldDecorationController>()});
struct HomeSubView {
    UIHomeMainController::UIType type;
    std::string_view view;
    const ComponentType* controller;
};

class HomeWorld : public Replaceable<HomeWorld> {
public:
    // Handles the Decorate button when no room has a use for it: leads to the next place to mend, or out of a room.
    virtual void OnDecorate() {}
};

class HomeRooms : public Replaceable<HomeRooms> {
public:
    virtual bool IsAwayFromHome() const { return false; }  // in the barn, or in a room behind a door of the lane
    virtual bool HasSisterRooms() const { return false; }  // the place of the current room leads into several
    virtual int CurrentRoomId() const { return 0; }
    virtual int GetLastRoomId() const { return 0; }
    virtual void EnterRoom(int /*roomId*/, Callback<bool /*entered*/> done) { done(false); }  // as on a first entry
    virtual void ShowBubbles() {}  // updates the room view's bubbles and shows them
    virtual void HideBubbles() {}
    virtual bool ChooseNextPiece() { return false; }  // to furnish in the present room; false if there is none
    virtual bool LeaveCloseUp() { return false; }     // false if none is shown
    // Opens the transition mask, and calls back when it covers the screen.
    enum class MaskTarget : int { World, Room };
    virtual void CoverScreen(MaskTarget, Callback<> covered) { covered(); }
};

}
