#pragma once
// The melon event with two boards. Orders bring melons, which grow when two of a kind are merged on the event's small
// board, and on a large one from a certain level on. Each new kind brings a prize.
//
// The editions are one implementation with a MelonEdition and a MelonBoards each.
#include <optional>
#include <vector>

#include "events/melon/MelonEvent.h"
#include "game/merge/model/MergeEvent.h"

namespace Game {

struct MelonBoards {
    StorageDictionary<std::string, StorageSummerWatermelonTwo> StorageHome::*records;
    const MelonBoardSheets& (*sheets)();
    MergeBoardEnum smallBoard, bigBoard;
    GuideTriggerPosition chain, large;  // what the levels are, and what opens the large board
    float chainAtStart, chainOpened;    // where the chain of levels stands before and after the large board opens
};

class SummerWatermelonModel : public MelonModel<StorageSummerWatermelonTwo> {
public:
    using Record = StorageSummerWatermelonTwo;

    const MelonBoards& BoardsOfEdition() const { return boards; }
    const MelonBoardSheets& Sheets() const override { return boards.sheets(); }
    const MelonConfig& Config() const;  // the first row of its sheet, or one of zeros

    bool IsMelon(int itemId) const;
    std::vector<int> AlbumLines() const override { return {Config().LineId, Config().LineIdChild}; }

    std::vector<MergeBoardEnum> Boards() const override { return {boards.smallBoard, boards.bigBoard}; }
    bool IsBigBoardUnlocked() const { return Storage().maxUnlockLevel.Get() >= Config().BigBoardUnlockLevel; }
    MergeBoardEnum BoardInUse() const override {
        return Storage().isOpenBigBoard ? boards.bigBoard : boards.smallBoard;
    }
    // Opens the large board if it is unlocked, and puts what lay on the small one into the basket. Returns whether it
    // did. The window calls it at its place in the story, and an opening makes up for one that was interrupted.
    bool SwitchToBigBoard();

    // What the player has not had yet for that kind and the smaller ones of its line: a melon of a large order or a
    // pack skips levels, and the chain shows them as grown.
    ResList FirstPrizesOf(const TableMergeItem& item) const;
    void OnNewItem(const CellChange& change);
    CallbackList<const MelonNews&> news;

protected:
    SummerWatermelonModel(const MelonEdition& edition, const MelonBoards& boards)
        : MelonModel(edition, boards.records), boards(boards) {}

private:
    void OnRunBegins(Record& record) override;
    void FollowSheets() override;
    int TokenCount() const override { return Waiting().Count(); }
    bool IsOwed(int itemId) const override { return !IsMelon(itemId); }
    bool IsPaidAtEnd(const StorageWatermelonBase& record, int itemId) const override;
    std::optional<PaidPrize> GetFirstTimeReward(const TableMergeItem& item);

    const MelonBoards boards;
};

// The editions.
struct SummerWatermelonTwoModel : SummerWatermelonModel, OneActivity<SummerWatermelonTwoModel> {
    SummerWatermelonTwoModel();
};
struct SummerWatermelonThreeModel : SummerWatermelonModel, OneActivity<SummerWatermelonThreeModel> {
    SummerWatermelonThreeModel();
};
struct SummerWatermelonFiveModel : SummerWatermelonModel, OneActivity<SummerWatermelonFiveModel> {
    SummerWatermelonFiveModel();
};

}
