#pragma once
// The rooms of the room mode with their nodes.
#include "sdk/storage/Record.h"

namespace Sdk {

// A place in a room that the player decorates.
class StorageNode : public StorageBase {
public:
    Saved<int64_t> id{"id"};
    Saved<int> status{"status"};  // 0 locked, 1 open, 2 decorated, 3 decorated without its extra item, 4 with it
    Saved<std::string> selectId{"selectId"};  // the chosen style
    Saved<bool> isStyleDue{"isStyleDue"};     // another one has been paid for, and is still to be chosen
    Saved<bool> oneTimeChoice{"oneTimeChoice"};
};

// One room, created when its data is first built and kept for good.
class StorageRoom : public StorageBase {
public:
    Saved<int> id{"id"};
    StorageDictionary<int64_t, StorageNode> roomNodes{"roomNodes"};
    Saved<bool> isFinish{"isFinish"};      // kept for old saves
    Saved<bool> isClean{"isClean"};        // kept for old saves
    Saved<bool> isPlayAnim{"isPlayAnim"};  // kept for old saves
    Saved<bool> isGetBox{"isGetBox"};      // the reward box has been taken
};

}
