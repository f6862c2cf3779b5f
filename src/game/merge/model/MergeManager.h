#pragma once
// The one owner of all merge boards: the main board of the merge screen and those of the events. Boards live in the
// saved player; views and features read them and change them only through here. Every change is whole when the call
// returns, and its event (MergeEvent.h) has reached the listeners.
//
//   auto& merge = MergeManager::Instance();
//   int cell = merge.FindEmptyGrid(tapped, MergeBoardEnum::Main);
//   if (cell >= 0) merge.SetNewBoardItem(cell, itemId, MergeItemStatus::open, RefreshItemSource::product,
//   MergeBoardEnum::Main, tapped);
//
// Cells are numbered row by row from the bottom left one: column + row * width. A cell, row or item that there is none
// of is -1, none or 0; asking for one does no harm. Times are seconds of the server's clock where nothing else is said.
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "framework/Manager.h"
#include "game/merge/model/MergeTypes.h"
#include "platform/data/OrderedMap.h"

namespace Sdk {
class StorageMergeUnlockItem;
}

namespace Game {

class MergeManager : public Manager<MergeManager> {
public:
    using ItemCounts = OrderedMap<int, int>;  // by item id

    static constexpr int BubbleCD = 60;  // seconds that a bubble lives

    // ---- Boards

    // Makes that board the current one, creates it if need be, and replaces what no longer exists in the tables.
    // Every screen with a board calls it when it opens, and event windows with Main when they close.
    void Refresh(MergeBoardEnum boardId);
    MergeBoardEnum MergeBoardID1() const { return mergeBoardId1; }
    void AdaptBoard();  // the main board as at the very start
    void ClearMerBoard(MergeBoardEnum boardId);
    // Moves the rows in sight of a scrolling board on by so many, all in one step: the first ones go and their items
    // wait with the event, the next ones are laid out, and RowsScrolled rises. Returns what went, for the view, which
    // moves only afterwards.
    std::vector<CellItem> Scroll(MergeBoardEnum boardId, int rows);

    static StorageMergeBoard* GetStorageBoard(MergeBoardEnum boardId);
    StorageMergeBoard* storageBoard() const { return GetStorageBoard(mergeBoardId1); }
    int GetBoardWidth(MergeBoardEnum boardId) const;
    int GetBoardHeight(MergeBoardEnum boardId) const;
    int GetBoardCount(MergeBoardEnum boardId) const { return GetBoardWidth(boardId) * GetBoardHeight(boardId); }

    // ---- Cells

    MergeItemPtr GetBoardItem(int index, MergeBoardEnum boardId) const;
    bool IsBoardItemExist(int index, MergeBoardEnum boardId) const;  // an item lies there

    static MergeItemStatus GetMergeItemStatus(const MergeItemPtr& item);  // locked without one
    static bool IsOpen(const MergeItemPtr& item);                         // usable: open or waiting for its activation
    bool IsOpen(int index, MergeBoardEnum boardId) const { return IsOpen(GetBoardItem(index, boardId)); }
    static bool IsUnlock(const MergeItemPtr& item) { return IsOpen(item); }
    static bool IsActiveItem(const MergeItemPtr& item);  // waits for its activation
    bool IsActiveItem(int index, MergeBoardEnum boardId) const { return IsActiveItem(GetBoardItem(index, boardId)); }
    static bool IsBox(const MergeItemPtr& item);          // hidden cells too
    bool IsBox(int index, MergeBoardEnum boardId) const;  // without hidden ones
    static bool IsBox(const TableMergeItem* row);         // an item that holds others
    static bool IsSurpriseBox(const TableMergeItem* row);
    bool IsLockWeb(int index, MergeBoardEnum boardId) const;
    int GetBoardItemCountByType(MergeItemStatus status, MergeBoardEnum boardId) const;

    // A clean record to fill in: an item for the bag or the reward queue.
    MergeItemPtr GetEmptyItem();

    // Activation by waiting: the seconds left, and how much of the time has passed, 0 to 1.
    static ActiveCostType GetActiveCostType(const TableMergeItem* row);
    int GetLeftActiveTime(int index, MergeBoardEnum boardId, float* progress = nullptr) const;
    static int GetLeftActiveTime(const MergeItemPtr& item, const TableMergeItem* row, float* progress = nullptr);
    void ResetActiveCD(int index, MergeBoardEnum boardId);
    bool IsHaveOpenBox(MergeBoardEnum boardId) const;  // one is being opened by waiting

    // Whether the held item, dropped on the other, merges with it. Else the two swap or the held one goes home.
    static bool IsCanMerge(const MergeItemPtr& held, const MergeItemPtr& target);

    // ---- Writing cells. The old cell is where the item came from, the old item what lay here: for the event only.

    void SetBoardItem(int index, int id, RefreshItemSource source, MergeBoardEnum boardId, int oldIndex = -1,
                      bool isDispatchEvent = true, int oldId = -1);
    void SetBoardItem(int index, int id, MergeItemStatus state, RefreshItemSource source, MergeBoardEnum boardId);
    void SetBoardItem(int index, const MergeItemPtr& item, RefreshItemSource source, MergeBoardEnum boardId,
                      bool isDispatchEvent = true, int oldId = -1);
    // An item that was just made: by a producer, a merge, a reward, an event.
    void SetNewBoardItem(int index, int id, MergeItemStatus state, RefreshItemSource source, MergeBoardEnum boardId,
                         int oldIndex = -1, bool isDispatchEvent = true, int oldId = -1);
    void SetProductCount(int index, int count, MergeBoardEnum boardId);
    static void ResetStorageMergeBoardStatus(const MergeItemPtr& item);  // forgets what it produced
    void SwapBoardItem(int a, int b, MergeBoardEnum boardId);            // silent

    // ---- Taking items away. An empty cell stays.

    void RemoveBoardItem(int index, MergeBoardEnum boardId, bool sendEvent = true);
    void RemoveBoardItem(int index, MergeItemPtr& result, MergeBoardEnum boardId,
                         bool sendEvent = true);  // `result` is the caller's
    // From the board, the reward queue and the bag. True when there was any.
    bool RemoveAllItemByType(MergeItemType itemType, MergeBoardEnum boardId);
    bool RemoveMergeItem(int mergeId, std::string_view userInfo, MergeBoardEnum boardId);
    bool RemoveBoardItems(MergeBoardEnum boardId, const std::vector<int>& items);
    // A line is withdrawn: its items become what their rows name, or go.
    void RePlaceAllItemByLine(int line, MergeBoardEnum boardId);
    void ReplaceEaster(MergeBoardEnum boardId);
    void ReplaceSeal(MergeBoardEnum boardId);
    void ReplaceDolphin(MergeBoardEnum boardId);
    bool HaveItemByLine(int line, MergeBoardEnum boardId) const;

    // ---- Free cells and slots

    // The nearest one, ring by ring around the cell. With `ignoreSelf` the cell itself comes last instead of first.
    int FindEmptyGrid(int index, MergeBoardEnum boardId, bool ignoreSelf = false) const;
    int GetSudokuEmptIndex(int index, MergeBoardEnum boardId) const;  // among the cell and its eight neighbours
    bool MergeBoardIsFull(MergeBoardEnum boardId) const { return LeftEmptyGridCount(boardId) == 0; }
    bool MergeBoardIsFullAndCantMerge(MergeBoardEnum boardId) const;
    int GetEmptBoardItemCount(MergeBoardEnum boardId) const { return LeftEmptyGridCount(boardId); }
    // These answer -1 without a board. The VIP bag takes its room from both bags.
    static int LeftEmptyGridCount(MergeBoardEnum boardId);
    static int LeftBagEmptyGridCount(MergeBoardEnum boardId);
    static int BagGridCount(MergeBoardEnum boardId);
    static int LeftBuildBagEmptyGridCount(MergeBoardEnum boardId);
    static int BuildBagGridCount(MergeBoardEnum boardId);

    // ---- Bag, building bag, reward queue

    int GetBagCapacity(MergeBoardEnum boardId) const;
    int GetBagCount(MergeBoardEnum boardId) const;
    MergeItemPtr GetBagItem(int index, MergeBoardEnum boardId) const;
    bool IsBagFull(MergeBoardEnum boardId) const { return GetBagCount(boardId) >= GetBagCapacity(boardId); }
    int GetLeftBagCount(MergeBoardEnum boardId) const;
    void AddBagItem(const MergeItemPtr& item, MergeBoardEnum boardId);  // the caller looked for room
    void RemoveBagItem(int index, MergeBoardEnum boardId);
    void RemoveBagItem(int index, MergeItemPtr& result, MergeBoardEnum boardId);
    void UseBgItem(int index, int emptyIndex, MergeBoardEnum boardId);  // back into that cell

    int GetBuildingBagCapacity(MergeBoardEnum boardId);
    int GetBuildingBagCount(MergeBoardEnum boardId) const;
    MergeItemPtr GetBuildingBagItem(int index, MergeBoardEnum boardId) const;
    void AddBuildingBagItem(const MergeItemPtr& item, MergeBoardEnum boardId);
    void RemoveBuildingBagItem(int index, MergeBoardEnum boardId);
    void RemoveBuildingBagItem(int index, MergeItemPtr& result, MergeBoardEnum boardId);
    void UseBuildingBgItem(int index, int emptyIndex, MergeBoardEnum boardId);

    int GetRewardCount(MergeBoardEnum boardId) const;
    MergeItemPtr GetRewardItem(int index, MergeBoardEnum boardId) const;
    // As many separate items. The queue's button counts them once no flight or window is expected to bring them.
    void AddRewardItem(int id, MergeBoardEnum boardId, int cout = 1, bool inFirst = false);
    void AddRewardItem(const MergeItemPtr& item, MergeBoardEnum boardId, int cout = 1, bool inFirst = false);
    void RemoveRewardItem(int index, MergeBoardEnum boardId);
    void RemoveRewardItem(int index, MergeItemPtr& result, MergeBoardEnum boardId, bool isSendEvent = true);

    // ---- What orders need: item ids and how many of each

    const ItemCounts& GetMergeItemCounts(MergeBoardEnum boardId);  // in usable cells; good until the next change
    ItemCounts GetBagItemCounts(MergeBoardEnum boardId) const;
    ItemCounts GetVipBagItemCounts(MergeBoardEnum boardId) const;
    bool IsCompleted(const ItemCounts& needCounts, MergeBoardEnum boardId);  // by the board alone
    bool IsEnoughCount(const ItemCounts& needCounts, MergeBoardEnum boardId) {
        return IsCompleted(needCounts, boardId);
    }
    // Where the items lie that would serve; each looks for the whole requirement.
    std::vector<int> GetBoardItemIndex(const ItemCounts& requirement, MergeBoardEnum boardId) const;
    std::vector<int> GetBagItemIndex(const ItemCounts& requirement, MergeBoardEnum boardId) const;
    std::vector<int> GetVipBagItemIndex(const ItemCounts& requirement, MergeBoardEnum boardId) const;
    // Takes them from the board, the bag and the VIP bag and strikes them off the requirement. With `checkHave` it
    // takes all or nothing; whoever pays with items asks for that.
    bool ConsumeRequirement(ItemCounts& requirement, MergeBoardEnum boardId, bool checkHave);

    // ---- Producers. A row is that of the producer; charges are outputs that it can still give.

    static const std::vector<int>* GetProduceCost(const TableMergeItem* row);  // what an eat-building eats
    int GetLeftProductCount(int index, MergeBoardEnum boardId);
    int GetLeftProductCount(int index, const TableMergeItem* row, MergeBoardEnum boardId);
    int GetLeftProductCountInBag(int index, MergeBoardEnum boardId) const;
    void ResetProductCount(int index, const TableMergeItem* row, MergeBoardEnum boardId);  // refills what is due
    void RefreshMaxStoreCount(int id, int index, const TableMergeItem* row, MergeBoardEnum boardId);
    void SetOrginalStoreCount(int id, int index, MergeBoardEnum boardId, int extra = 0);  // of a new item
    void SetOrginalStoreCount(const MergeItemPtr& item);                                  // at once
    bool IsInStoreCd(int id, int index, MergeBoardEnum boardId) const;
    void RefreshInCdTime(int id, int index, MergeBoardEnum boardId);

    // Books one output that was placed.
    void RecordProductInfo(int index, MergeBoardEnum boardId, RefreshItemSource source = RefreshItemSource::notDeal);
    int GetMergeLineProductCount(int index, MergeBoardEnum boardId) const;
    int GetMergeLineProductItemId(int index,
                                  MergeBoardEnum boardId) const;  // what its line gives next by plan; 0: nothing
    // Outputs that must come after so many others.
    void RecordDropInterval(int index, int productId, MergeBoardEnum boardId);
    int GetDropIntervalOutputId(int index, MergeBoardEnum boardId);

    static int GetProductCdTime(const TableMergeItem* row, const MergeItemPtr& item);  // length of the cool-down
    static void ResumeBuildCD(const MergeItemPtr& item);  // on to the next cool-down of the day
    int GetLeftProductTime(int index, MergeBoardEnum boardId, float* progress = nullptr);
    int GetLeftProductTime(int index, const TableMergeItem* row, MergeBoardEnum boardId, float* progress = nullptr);
    int GetProductCdByLine(int line, MergeBoardEnum boardId);  // of the first item of that line
    static std::vector<int> GetCdSpeedCost(const TableMergeItem* row, const MergeItemPtr& item);  // resource, amount
    static void SpeedUpOneItem(const MergeItemPtr& item, int seconds);
    void SpeedUpAllItem(int seconds, MergeBoardEnum boardId);
    void ResetProductCD(int index, MergeBoardEnum boardId);

    // Unlimited production: for a while, taps take no charges.
    void AddUnlimitedProductTime(int64_t ms, MergeBoardEnum boardId);
    int64_t UnlimitedProductLeftTime(MergeBoardEnum boardId) const;  // milliseconds
    std::string GetUnlimitedProductTimeStr(MergeBoardEnum boardId) const;
    bool IsInUnlimitedProduct(MergeBoardEnum boardId);
    void ResetBuilding(MergeBoardEnum boardId);  // every energy producer afresh

    // A bubble's life stands still and goes on with the same time left. Other clocks never stop.
    void PauseCd(int index, MergeBoardEnum boardId);
    void ResumeCd(int index, MergeBoardEnum boardId);
    void PauseAllCdTime(MergeBoardEnum boardId);  // live bubbles
    void ResumAllCdTime(MergeBoardEnum boardId);

    using ProducersByLine = OrderedMap<int, std::vector<const TableMergeItem*>>;
    const ProducersByLine& FindAllProductBoardItem(MergeBoardEnum boardId);  // usable ones, the highest level first

    // ---- Producers that work by themselves

    static int GetTimeProductCdTime(const TableMergeItem* row);
    bool IsTimeProductInCD(int index, MergeBoardEnum boardId);  // books the cycles that have passed
    int GetTimeProductCount(int index, MergeBoardEnum boardId) const;
    int GetTimeProductCd(int index, MergeBoardEnum boardId, float* progress = nullptr);
    int GetTimeProductCd(int index, const TableMergeItem* row, MergeBoardEnum boardId, float* progress = nullptr);
    int GetTimeProductCdByLine(int line, MergeBoardEnum boardId);
    // Outputs that found no room wait inside.
    std::vector<int> GetTimeProductItems(int index, MergeBoardEnum boardId) const;
    int GetTimeProductTimes(int index, MergeBoardEnum boardId) const;  // free places among the first three
    void RecordTimeProductItem(int index, int id, const TableMergeItem* row, MergeBoardEnum boardId);
    bool IsTimeProductMaxCount(int index, const TableMergeItem* row, MergeBoardEnum boardId) const;
    static void SetTimeProductStoreCount(const MergeItemPtr& item, bool isUseRv = false);
    void ResetTimeProductCD(int index, MergeBoardEnum boardId);

    // ---- Buildings that eat

    static void BuildEat(const MergeItemPtr& item, int mergeId);
    static bool IsBuildEat(const MergeItemPtr& item, int mergeId);
    static bool IsEatAllFood(const MergeItemPtr& item);
    static float GetEatProgress(const MergeItemPtr& item, const TableMergeItem* row);

    // ---- Bubbles. Limits and counters are those of the current board.

    static bool IsBubble(const MergeItemPtr& item);
    bool IsBubble(int index, MergeBoardEnum boardId) const { return IsBubble(GetBoardItem(index, boardId)); }
    bool HasBubble(MergeBoardEnum boardId) const {
        return GetBoardItemCountByType(MergeItemStatus::bubble, boardId) > 0;
    }
    bool IsCanOccurBubble(int id);         // rolls the dice
    bool TodayIsCanProductBubble(int id);  // by the day's limits and the pause between two
    bool IsArrivalMaxBubbleCount(int id);
    bool IsArrivalTodayBubbleMaxCount();
    bool IsProductBubbleInCd() const { return GetCreateBubbleCD() > 0; }
    int GetCreateBubbleCD() const;
    static int RandomBubbleType(int id);  // 1 is freed by a video, any other with gems
    void SetBoardItemBubbleType(int type, int index, MergeBoardEnum boardId);
    void RecordBubbleInfo(int id);
    void RefreshBubbleInfo(bool force = false);  // a new day
    int GetBubbleLeftCdTime(int index, MergeBoardEnum boardId) const;

    // ---- What the player has seen and owned

    StorageMergeUnlockItem& unlockItems() const;
    void AddShowedItemId(int id);
    void RecordGetItem(const MergeItemPtr& item, MergeBoardEnum boardId, int index = -1);
    bool IsShowedItemId(int id) const;
    bool IsUnLockMergeItem(int id) const;
    void AddUnlockMergeItem(int id);
    void RemoveUnLockMergeItem(int id);
    bool IsUnlockLines(int line) const;
    bool IsItemGetGalleryAwards(int id) const;
    bool IsGalleryAwardWaiting(int id) const;  // the item was seen, and its award was not taken
    void RecordItemGalleryAwards(int id);
    bool IsGalleryShowRedPoint() const;
    bool IsGalleryShowRedPoint(int line) const;  // an award waits in this merge line

    // ---- Statistics

    void AddMergeCount(int id, MergeBoardEnum boardId);
    void ClearMergeCount(int id, MergeBoardEnum boardId);
    int GetMergeCount(MergeBoardEnum boardId) const;
    void AddFinishTaskCount(MergeBoardEnum boardId);
    int GetFinishTaskCount(MergeBoardEnum boardId) const;
    void AddDecoCount(MergeBoardEnum boardId);
    int GetDecoCount(MergeBoardEnum boardId) const;
    static bool IsCanSold(int id);
    // What lies on the main board, in its queue and in its bag, while that board is the current one.
    ItemCounts GetCodeCountMap(bool includeBoard, bool includeCache, bool includeBag, bool ignoreOrder) const;
    // The items among them that can be ordered, by level, without one line. Walk it backwards for the highest first.
    std::map<int, std::vector<int>> GetCodeLevelMap(bool includeBoard, bool includeCache, bool includeBag,
                                                    int filterLine = 0) const;
    void SendMergeBoardBI(MergeBoardEnum boardId);  // tells analytics what lies where

    void InitImmediately() override;

private:
    void InitBoard(MergeBoardEnum boardId);
    void ReMapOldIds(MergeBoardEnum boardId);
    void PutUnknownAside(MergeBoardEnum boardId);
    void BringKnownBack(MergeBoardEnum boardId);
    void AnnounceLists();  // of a bag and the reward queue
    void RemoveDeletedIds();
    void InitRecordGetItems(MergeBoardEnum boardId);
    void Recycle(MergeItemPtr item);
    // `next` names what an item becomes: itself, another, or 0 when it goes.
    bool ReplaceItems(MergeBoardEnum boardId, const std::function<int(const MergeItemPtr&)>& next);
    static int ChargesOf(const TableMergeItem* row, const MergeItemPtr& item);
    void NoteAppearance(int index, int id, RefreshItemSource source, MergeBoardEnum boardId);

    MergeBoardEnum mergeBoardId1 = MergeBoardEnum::Main;
    ItemCounts mergeItemCounts;
    MergeBoardEnum mergeItemCountsBoard = MergeBoardEnum::Main;
    bool mergeItemCountsDirty = true;
    ProducersByLine productItems;
    OrderedMap<MergeBoardEnum, bool> unlimitedProduct;  // as last announced
    std::vector<MergeItemPtr> mergeItemPool;
};

}

extern template class Framework::Manager<Game::MergeManager>;
