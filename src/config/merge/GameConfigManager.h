#pragma once
// Everything that can lie on a merge board: items, their lines, the first board, levels, bag slots, boxes to choose
// from.
#include "config/RunTable.h"
#include "config/merge/MergeTables.h"

namespace Config {

class GameConfigManager {
public:
    static void InitConfigs();

    static RunTable<TableMergeItem> MergeItemList;
    static RunTable<TableMergeLine> MergeLineList;
    static RunTable<TableBoardGrid> BoardGridList;
    static RunTable<TableLevel> LevelList;
    static RunTable<TableBag> BagList;
    static RunTable<TableBagBuilding> BagBuildingList;
    static RunTable<TableChoiceChest> ChoiceChestList;
    static inline bool InitFlag = false;  // the tables are there

    // Null when there is none.
    static const TableMergeItem* GetItemConfig(int id);
    static const TableMergeLine* GetMergeLine(int id);
    static const TableChoiceChest* GetChoiceChest(int id);

    using Items = std::vector<const TableMergeItem*>;
    // The items of a line by level.
    static const Items& GetMergeInLineItems(int line);
    // The item's own line, then the related ones; a line that shares two numbers with it stands there twice.
    static Ints GetMergeReLine(const TableMergeItem* item);
    // The special items of a line's related lines by price.
    static const Items& GetMergeResources(int line);

private:
    static Platform::OrderedMap<int, Items> itemsByLine, specialItemsByLine;
};

}
