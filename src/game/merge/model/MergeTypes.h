#pragma once
// The words in which everybody speaks about merge boards.
#include <memory>

#include "framework/Game.h"

namespace Sdk {
class StorageMergeBoard;
class StorageMergeItem;
}
namespace Config {
struct TableMergeItem;
struct TableMergeLine;
}

namespace Game {

// The record of one item in a cell, a bag or the reward queue (sdk/storage/records/Game.h). A merge makes
// a new item of the record in its cell. Elsewhere a record that somebody still holds is never used again.
using MergeItemPtr = std::shared_ptr<StorageMergeItem>;
using Config::TableMergeItem;
using Config::TableMergeLine;

struct CellItem {
    int cell = -1, itemId = -1;
};

// The boards by their numbers in the save.
enum class MergeBoardEnum : int {
    Stimulate = -1,  // a name without a board
    Main = 0,
    ButterflyWorkShop = 11,
    NewbieRoom = 12,
    SummerWatermelon = 13,
    SummerWatermelonTwoMin = 14,
    SummerWatermelonTwoMax = 15,
    SummerWatermelonThreeMin = 16,
    SummerWatermelonThreeMax = 17,
    SummerWatermelonFour = 18,  // scrolls
    SummerWatermelonFiveMin = 19,
    SummerWatermelonFiveMax = 20,
    SummerWatermelonSix = 21,  // scrolls
};

// The state of a cell.
enum class MergeItemStatus : int {
    box = -1,
    locked = 0,  // under a web
    open = 1,    // also an empty cell
    bubble = 2,
    time = 3,  // waits for its activation; usable all the same
    slabstone = 4,
    mine = 5,
    hidden = 10,  // a scrolling board has not come here yet
};

// How an item is activated.
enum class ActiveCostType : int { none, diamonds, coin, time_active, time_inactive };

// Why a cell changed.
enum class RefreshItemSource : int {
    none,
    remove,
    product,
    timeProduct,
    unlock,
    rewards,
    bag,
    deathAdd,
    merge,
    notDeal,
    mergeOk,
    mergeOk_omnipoten,
    mergeBubble,
    exp,
    webUnlock,
    newGuide,
};

// The column `type` of an item row.
enum class MergeItemType : int {
    none = 0,
    item = 1,
    box = 2,
    diamonds = 3,
    energy = 4,
    decoCoin = 5,
    exp = 6,
    timeBooster = 10,
    dailyBox = 11,
    flashsaleBox = 13,
    activityExp = 14,
    activityKey = 15,
    broom = 16,
    battlepassExp = 17,
    universal = 18,
    split = 19,
    dogCookies = 20,
    choiceChest = 21,
    easter = 22,
    CatSwimming = 23,
    SpeedUp = 30,
    EnergyUnlimited = 31,
    NoCd = 32,
    MagicWand = 33,
    ButterFly = 34,
    Knife = 35,
    eatBuild = 99,
    hamaster = 100,
    GreenMine = 101,
    BlueMine = 102,
    RedMine = 103,
    Mine = 200,
    Mine2 = 201,
    GladrunExp = 902,
    ActivitySurpriseBox = 1001,
    LocalSurpriseBox = 1002,
};

}
