#pragma once
// What analytics reports about the player but only higher storeys know.
#include "framework/Game.h"
#include "framework/Replaceable.h"

namespace Game {

// The merge feature answers this for the main board.
class BoardSpace : public Replaceable<BoardSpace> {
public:
    virtual int BagItems() const { return 0; }
    virtual int BagSize() const { return 0; }
    virtual int FreeCells() const { return 0; }
    virtual bool IsResource(int /*id*/) const { return false; }  // true for ids that never go onto the board
};

// The rooms answer this.
class RoomProgress : public Replaceable<RoomProgress> {
public:
    virtual int Completion() const { return 0; }
};

// The player groups answer this.
class PlayerSegments : public Replaceable<PlayerSegments> {
public:
    virtual int AdCommonId() const { return 0; }
    virtual int PayLevel() const { return 0; }
    virtual bool IsDebugPayLevel() const { return false; }
};

}
