#pragma once
// Everything that can lie on a merge board: items, their lines, the first board, levels, bag slots, boxes to choose
// from.
#include "config/RunTable.h"
#include "config/merge/MergeTables.h"

namespace Config {

class GameConfigManager {
public:
    static void InitConfigs();

    static inline RunTable<TableMergeItem> MergeItemList;
    static inline RunTable<TableMergeLine> MergeLineList;
    static inline RunTable<TableBoardGrid> BoardGridList;
    static inline RunTable<TableLevel> LevelList;
    static inline RunTable<TableBag> BagList;
    static inline RunTable<TableBagBuilding> BagBuildingList;
    static inline RunTable<TableChoiceChest> ChoiceChestList;
    static inline bool InitFlag = false;  // the tables are there

    // Null when there is none.
    static const TableMergeItem* GetItemConfig(int id) { return MergeItemList.Find(id); }
    static const TableMergeLine* GetMergeLine(int id) { return MergeLineList.Find(id); }
    static const TableChoiceChest* GetChoiceChest(int id) { return ChoiceChestList.Find(id); }

    using Items = std::vector<const TableMergeItem*>;
    // The items of a line by level.
    static const Items& GetMergeInLineItems(int line);
    // The item's own line, then the related ones; a line that shares two numbers with it stands there twice.
    static Ints GetMergeReLine(const TableMergeItem* item);
    // The special items of a line's related lines by price.
    static Items GetMergeResources(int line);

private:
    static inline Platform::OrderedMap<int, Items> itemsByLine;
};

}
