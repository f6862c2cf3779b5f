#pragma once
#include <string>
#include <vector>

#include "framework/Game.h"
#include "framework/Replaceable.h"

namespace Game {

// What the world asks of the room mode, for nodes that are bound to rooms. Without that mode no node waits for a room.
class DecoRooms : public Replaceable<DecoRooms> {
public:
    virtual int GetRoomIdByChapterIndex(int /*index*/) const { return 0; }
    virtual int GetIndexByRoomId(int /*roomId*/) const { return -1; }
    virtual bool IsFinish(int /*roomId*/) const { return true; }
    virtual int CountDecoratedNodes(int /*roomId*/) const { return 0; }
    virtual int CountAffordableNodes() const { return 0; }  // of the newest room
    virtual int CountAffordableNodesOf(int /*roomId*/) const { return 0; }
    virtual std::vector<std::string> GetMissingBundles(int /*roomId*/) const { return {}; }  // without a hash check
};

}
