#pragma once
#include "framework/Game.h"
#include "platform/scene/Component.h"

namespace Platform {
class Node;
}

namespace Game {

// The model screens as a place to walk about in: their buttons lead from one to the other, lists scroll, items can be
// dragged over the board. For whoever draws or writes views.
class LookTour : public Component {
public:
    void OnCreate() override { Go("Home"); }

private:
    void Go(const char* view);
    void OpenPopUp();
    void ClosePopUp();
    void Link(Node& view, const char* path, void (LookTour::*call)());

    void GoHome() { Go("Home"); }
    void GoBoard() { Go("MergeScreen"); }
    void GoShop() { Go("Shop"); }

    Ref<Node> screen, popUp;
};

}
