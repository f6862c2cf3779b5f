#pragma once
// The melon event with a cellar: one tall board of which eight rows are in sight. Orders bring hoes. With each, the
// player digs out something to merge. As soon as the six upper rows in sight are clear, the cellar opens two rows
// deeper. Marbles found on the way raise a level, which brings a prize.
//
// Both editions are one implementation with a MelonEdition and a MelonCellar each.
#include <optional>
#include <vector>

#include "events/kit/model/PaidPrize.h"
#include "events/melon/MelonEvent.h"
#include "events/melon/cellar/CellarSheets.h"
#include "game/merge/model/MergeEvent.h"
#include "game/merge/model/MergeManager.h"
#include "platform/core/Math.h"

namespace Game {

struct MelonCellar {
    StorageDictionary<std::string, StorageSummerWatermelonFour> StorageHome::*records;
    const MelonCellarSheets& (*sheets)();
    MergeBoardEnum board;
    int hoe, marble;  // resources; the second and third size of marble have the next ids
    int marbleLine;
    Protocol::ItemChangeReason hoeWon, hoeUsed, prizeWon;
    Protocol::GameEventType opened;     // a deeper row
    GuideTriggerPosition level, prize;  // what the marbles fill, and what it will bring
    struct {
        const char *hoes, *line, *exp, *getExp;
    } options;
};

// Marbles that were spent. The prize, if they have won one, is the player's already.
struct MarbleNews {
    int icon = 0, count = 0;
    Vec3 from;
    std::optional<PaidPrize> prize = {};
};

class MelonCellarModel : public MelonModel<StorageSummerWatermelonFour> {
public:
    using Record = StorageSummerWatermelonFour;
    static constexpr int RowsInSight = 8;

    const MelonCellar& Cellar() const { return cellar; }
    const MelonCellarSheets& Sheets() const override { return cellar.sheets(); }
    const CellarConfig& Config() const;  // the first row of its sheet, or one of zeros
    std::vector<int> AlbumLines() const override;

    // --- Hoes

    // What was paid for but came after the end of a run is kept for the next one.
    int GetHoe() const;
    void AddHoe(int count);  // a negative count is a loss
    bool SpendHoe();

    // --- The board

    std::vector<MergeBoardEnum> Boards() const override { return {cellar.board}; }
    MergeBoardEnum BoardInUse() const override { return cellar.board; }
    int RowsOpened() const { return Storage().mergeBoardOffect; }
    int Depth() const { return 800 + 100 * RowsOpened(); }  // in metres
    bool IsCanMoveBoard() const;
    // Opens so many rows at the lower end, and returns what lay in those that went. It waits in the basket.
    std::vector<CellItem> MoveBoard(int rows = 2);
    void OnScrolled(int rows);

    // --- Marbles and prizes

    int GetLevel() const { return std::max(Storage().level.Get(), 1); }
    int64_t GetExp() const { return Storage().exp; }
    int GetMaxLevel() const;                                 // 1 while the event is closed
    const CellarStageReward* GetCurrentLevelConfig() const;  // null without a level
    const CellarStageReward* GetNextLevelConfig() const;
    float GetCurrentLevelProgress() const;            // 0 to 1
    std::string GetCurrentLevelProgressText() const;  // "12/37"
    int64_t GetExpToNextLevel() const;                // 0 on the last level
    bool IsStageRewardCompleted(int level) const;
    void UseMergeItem(const TableMergeItem& marble, Vec3 position);
    void AddExp(int count, int icon = 0, Vec3 position = {});
    CallbackList<const MarbleNews&> news;

    // --- The album. Both editions hide the same things and may run side by side, so each run keeps its own finds.

    bool IsFound(int itemId) const override { return LastRecord().claimedFirstRwards.ContainsKey(itemId); }
    void NoteFound(int itemId) override;
    void OnNewItem(const CellChange& change);
    CallbackList<int /*cell*/, int /*itemId*/> found;
    // Everything in it has been found, and tapped unless that does not count.
    bool IsIllustratedMergeLineUnlock(int line, bool countsUntapped = false) const;
    bool IsLineRewardPaid(int line) const { return Storage().mergeLineRwards.ContainsKey(line); }
    ResList FinalReward() const;
    // Pays the lines that are complete, and then the whole album if it is. Show the prizes in this order.
    std::vector<PaidPrize> ClaimCollection();
    ResList AwardsDue() const override;

protected:
    MelonCellarModel(const MelonEdition& edition, const MelonCellar& cellar)
        : MelonModel(edition, cellar.records), cellar(cellar) {}

private:
    void OnRunBegins(Record& record) override;
    void OnScheduled() override;
    void FetchOldAlbum(Record& record) const;
    bool HasNotedAward(int itemId) const override { return LastRecord().claimedFirstRwards.Get(itemId); }
    void NoteAwardTaken(int itemId) override { LastRecord().claimedFirstRwards.Set(itemId, true); }
    void NoteAwardsTaken() override;
    struct CollectionPrize {
        int line;  // 0 stands for the whole album
        ResList rewards;
    };
    // What complete lines, and then the whole album, have not paid yet.
    std::vector<CollectionPrize> CollectionDue(bool countsUntapped) const;
    void NotePaid(const CollectionPrize& prize);
    void TakeTokens(const ResData& tokens) override;
    int TokenCount() const override { return GetHoe(); }
    bool IsOwed(int itemId) const override;
    bool IsPaidAtEnd(const StorageWatermelonBase&, int itemId) const override { return IsOwed(itemId); }
    ResList PassLevels();

    const MelonCellar cellar;
};

// The editions.
struct SummerWatermelonFourModel : MelonCellarModel, OneActivity<SummerWatermelonFourModel> {
    SummerWatermelonFourModel();
};
struct SummerWatermelonSixModel : MelonCellarModel, OneActivity<SummerWatermelonSixModel> {
    SummerWatermelonSixModel();
};

}
