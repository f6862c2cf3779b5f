#pragma once
// The fifth root: the decorated world as a tree of worlds, areas, stages, nodes and their items, each keyed by the id
// of its table row and created when first asked for.
#include "sdk/storage/Record.h"

namespace Sdk::Decoration {

// One style of a node.
class StorageItem : public StorageBase {
public:
    Saved<int> status{"status"};  // 0 locked, 1 unlocked, 2 bought
};

// A place of the world that the player decorates. The room mode has a record of the same name for its own nodes.
class StorageNode : public StorageBase {
public:
    Saved<int> id{"id"};
    Saved<int> status{"status"};                // 0 locked, 1 unlocked, 2 bought, 3 finished
    Saved<int> currentItemId{"currentItemId"};  // the style shown
    StorageDictionary<int, StorageItem> itemsData{"itemsData"};
};

// One stage of an area.
class StorageStage : public StorageBase {
public:
    StorageDictionary<int, StorageNode> nodesData{"nodesData"};
    Saved<int> state{"state"};  // 0 locked, 1 unlocked, 2 finished
};

// One area of a world.
class StorageArea : public StorageBase {
public:
    StorageDictionary<int, StorageStage> stagesData{"stagesData"};
    Saved<int> state{"state"};                              // 0 locked, 1 unlocked, 2 free of fog, 3 finished
    Saved<int> themeId{"themeId"};                          // kept for old saves
    Saved<bool> isGetReward{"isGetReward"};                 // kept for old saves
    StorageDictionary<int, bool> areaReward{"areaReward"};  // rewards taken, by their position in the table row
};

// One world.
class StorageWorld : public StorageBase {
public:
    Saved<int> state{"state"};  // 0 locked, 1 unlocked
    StorageDictionary<int, StorageArea> areasData{"areasData"};
    StorageDictionary<std::string, std::string> worldNpcStoryDict{"worldNpcStoryDict"};  // kept for old saves
    StorageList<std::string> worldNpcStoryList{"worldNpcStoryList"};                     // kept for old saves
    Saved<bool> isPlayAni{"isPlayAni"};  // the opening animation has been played
};

// The story days: a day counter driven by the number of bought nodes.
class StorageDays : public StorageBase {
public:
    Saved<bool> isFixDays{"isFixDays"};  // the one-time recount has run
    Saved<bool> initDays{"initDays"};
    Saved<int> dayNum{"dayNum"};    // index of the current day
    Saved<int> dayStep{"dayStep"};  // -1 while no node counts
    Saved<int> totalNodeNum{"totalNodeNum"};
    StorageDictionary<std::string, bool> getRewardState{"getRewardState"};  // kept for old saves
};

// The root itself.
class StorageDecoration : public StorageBase {
public:
    StorageDictionary<int, StorageWorld> worldMap{"worldMap"};
    Record<StorageDays> days{"days"};
    // animation state shown by each scene element
    StorageDictionary<int, std::string> interactElements{"interactElements"};
    StorageDictionary<int, int> extendArea{"extendArea"};  // the area row shown at each shared place
};

}

namespace Sdk {
Decoration::StorageDecoration& SavedDecoration();
}
