#pragma once
#include "framework/Game.h"
#include "framework/Replaceable.h"

namespace Platform {
class Node;
}

namespace Game {

// What the tutorial needs from the merge game, which lies a storey above it.
class GuideBoard : public Replaceable<GuideBoard> {
public:
    virtual int PlayerLevel() const { return 1; }
    virtual bool HasEmptyCell() const { return true; }
    virtual bool IsHandFull() const { return false; }  // the player holds an item
    // The floating hand of a weak step.
    virtual void ShowHand(Node& /*target*/) {}
    virtual void HideHand() {}
};

}
