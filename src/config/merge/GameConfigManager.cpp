/*
 * Loads the merge tables and builds two indexes by line from them: the items by level, and the
 * special items of the related lines by price. InitConfigs has to run before the lookups. The
 * indexes point into the rows of MergeItemList, so they are rebuilt with each load and must not
 * outlive those rows.
 */
#include "config/merge/GameConfigManager.h"

#include <algorithm>

namespace Config {

RunTable<TableMergeItem> GameConfigManager::MergeItemList;
RunTable<TableMergeLine> GameConfigManager::MergeLineList;
RunTable<TableBoardGrid> GameConfigManager::BoardGridList;
RunTable<TableLevel> GameConfigManager::LevelList;
RunTable<TableBag> GameConfigManager::BagList;
RunTable<TableBagBuilding> GameConfigManager::BagBuildingList;
RunTable<TableChoiceChest> GameConfigManager::ChoiceChestList;
Platform::OrderedMap<int, GameConfigManager::Items> GameConfigManager::itemsByLine;
Platform::OrderedMap<int, GameConfigManager::Items> GameConfigManager::specialItemsByLine;

namespace {

const GameConfigManager::Items noItems;

// Each line must exist, as its row is read without a null check; GetMergeReLine hands over only
// ids taken from rows. Output ids without an item are skipped.
GameConfigManager::Items GatherSpecialItems(const Ints& lines) {
    GameConfigManager::Items special;
    for (int line : lines)
        for (int id : GameConfigManager::GetMergeLine(line)->output)
            if (const auto* item = GameConfigManager::GetItemConfig(id); item && item->isSpecial)
                special.push_back(item);
    // Stable, so equal prices keep the order of lines and outputs.
    std::stable_sort(special.begin(), special.end(), [](auto* a, auto* b) { return a->price < b->price; });
    return special;
}

}

void GameConfigManager::InitConfigs() {
    MergeItemList.Load("configs/merge/mergeitem");
    MergeLineList.Load("configs/merge/mergeline");
    BoardGridList.Load("configs/merge/boardgrid");
    LevelList.Load("configs/merge/level");
    BagList.Load("configs/merge/bag");
    BagBuildingList.Load("configs/merge/bagbuilding");
    ChoiceChestList.Load("configs/merge/choicechest");

    // Entries are appended below, so a second load without this would list items twice.
    itemsByLine.Clear();
    for (const TableMergeItem& item : MergeItemList) itemsByLine[item.in_line].push_back(&item);
    for (auto& [line, items] : itemsByLine)
        std::stable_sort(items.begin(), items.end(), [](auto* a, auto* b) { return a->level < b->level; });
    specialItemsByLine.Clear();
    // Needs the first index filled. A line gets in there only with an item, so front() exists, and
    // any item of the line would do because only its in_line is read.
    for (auto& [line, items] : itemsByLine)
        specialItemsByLine[line] = GatherSpecialItems(GetMergeReLine(items.front()));
    InitFlag = true;
    Framework::Singletons::AtEnd([] {
        itemsByLine.Clear();
        specialItemsByLine.Clear();
        InitFlag = false;
    });
}

const GameConfigManager::Items& GameConfigManager::GetMergeInLineItems(int line) {
    const Items* items = itemsByLine.Find(line);
    return items ? *items : noItems;
}

Ints GameConfigManager::GetMergeReLine(const TableMergeItem* item) {
    const TableMergeLine* own = item ? GetMergeLine(item->in_line) : nullptr;
    // A line without groups gives an empty list, without even its own id, and so has no special
    // items.
    if (!own || own->re_line.empty()) return {};
    Ints lines{own->id};
    for (const TableMergeLine& other : MergeLineList) {
        if (&other == own) continue;
        // Own groups 1, 2 against another line's 2, 1 add that line twice, and GatherSpecialItems
        // then lists its special items twice.
        for (int group : own->re_line)
            if (std::count(other.re_line.begin(), other.re_line.end(), group)) lines.push_back(other.id);
    }
    return lines;
}

const GameConfigManager::Items& GameConfigManager::GetMergeResources(int line) {
    const Items* items = specialItemsByLine.Find(line);
    return items ? *items : noItems;
}

const TableMergeItem* GameConfigManager::GetItemConfig(int id) {
    return MergeItemList.Find(id);
}

const TableMergeLine* GameConfigManager::GetMergeLine(int id) {
    return MergeLineList.Find(id);
}

const TableChoiceChest* GameConfigManager::GetChoiceChest(int id) {
    return ChoiceChestList.Find(id);
}

}
