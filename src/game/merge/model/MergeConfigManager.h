#pragma once
// The rules of merging that the item tables alone decide: what follows what, what kind an item is, what a producer
// gives. All take ids or rows; an id without a row and a missing row answer none, 0 or false.
#include <optional>
#include <string>
#include <vector>

#include "framework/Singleton.h"
#include "game/merge/model/MergeTypes.h"
#include "platform/draw/Texture.h"

namespace Game {

class MergeConfigManager : public Singleton<MergeConfigManager> {
public:
    // Chains.
    static int GetItemLevel(int id);  // -1 without a row
    static MergeItemType GetItemType(int id);
    static const TableMergeLine* GetMergeLine(int id);  // the first line that lists the item
    static int GetMergeLineById(int id);                // its number
    static const TableMergeLine* GetMergeLineByLine(int line);
    static const TableMergeItem* GetLastLevelItemConfig(int id);  // what two of become this one
    static const TableMergeItem* GetLevelItem(MergeItemType type, int nextLevel);
    static const TableMergeItem* GetXpItem(int level);
    static std::vector<const TableMergeItem*> GetProductParent(int id);  // what gives the lowest item of its line
    static bool IsWithdrawn(int id);  // the settings say that there will never be a row of it again
    static bool IsMaxLevel(int id);
    static bool IsCanShowStar(const TableMergeItem* row);
    static bool IsMaxEnergy(const TableMergeItem* row);
    static bool IsCanMergeItem(int id);

    // Tools.
    static bool IsMagicWand(int id) { return GetItemType(id) == MergeItemType::MagicWand; }
    static bool IsOmnipoten(int id) { return GetItemType(id) == MergeItemType::universal; }
    static bool IsSplit(int id) { return GetItemType(id) == MergeItemType::split; }
    static bool IsCanOmnipoten(const TableMergeItem* row);  // the universal tool may raise it
    static bool IsCanSplit(int id);

    static ActiveCostType GetActiveCostType(int id);
    static ActiveCostType GetActiveCostType(const TableMergeItem* row);
    static bool IsOpenRvSpeedUp(int id);
    static bool IsHaveGalleryAwards(int id);

    // Producers. Mines give something when they are hit, but never count as one.
    static bool IsMine(const TableMergeItem* row);
    static bool IsCanProductItem(const TableMergeItem* row);
    static bool IsCanProductItem(int id);
    static bool IsProductItem(const TableMergeItem* row) { return IsCanProductItem(row); }
    static bool IsEnergyProductItem(const TableMergeItem* row);  // a tap costs energy
    static bool IsEnergyProductItem(int id);
    static bool IsTimeProductItem(const TableMergeItem* row);  // works by itself
    static bool IsTimeProductItem(int id);
    static bool IsStoreItem(const TableMergeItem* row);  // keeps charges
    static bool IsStoreItem(int id);
    static bool IsTimeStoreItem(const TableMergeItem* row);
    static bool IsEnergyTorrentProduct(const TableMergeItem* row);  // takes the energy multiplier
    static bool IsCanUpProduceLevel(int id);                        // gives higher items under the multiplier
    static bool IsDeathProductItem(const TableMergeItem* row, const MergeItemPtr& item, bool checkOut);  // used up
    static bool IsDeathBoxItem(const TableMergeItem* row, const MergeItemPtr& item);
    static bool IsDeathBoxItem(int id, const MergeItemPtr& item);
    static bool IsLimitNoCdProductItem(const TableMergeItem* row);  // unlimited production leaves it out

    // What a tap gives: an item id, or -1.
    static int GetOneOutput(const TableMergeItem* row);
    static int GetOneOutputByLimit(const TableMergeItem* row);  // by the player's level
    // By what the producer gave before and what customers wait for.
    static int GetOneOutputByLimitDynamicPower(const TableMergeItem* row, int index, MergeBoardEnum boardId);
    static int GetOneTimeOutput(const TableMergeItem* row);
    static int GetMergeLineProductItemId(int id, int productCount);  // by plan; 0: nothing
    static int GetEnergyTorrentPower(int id);                        // how much likelier under the multiplier
    static bool IsSecondOutLine(int id);
    static void DebugSetEnergytorrent(int two, int four);

    // Returns the picture that the row of an item names.
    static SpritePtr mergeIcon(std::string_view image);

private:
    const std::vector<int>& EnergyTorrentPowers();

    std::optional<std::vector<int>> energyTorrentPowers, secondOutLines,
        upProduceList;  // read when first needed
};

}
