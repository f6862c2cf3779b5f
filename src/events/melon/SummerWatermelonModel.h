#pragma once
// The melon event with two boards. Orders bring melons, which grow when two of a kind are merged on the event's small
// board, and on a large one from a certain level on. Each new kind brings a prize, some merges bring further items, and
// the album pays a little for everything that was ever made. What is left on the boards at the end is paid out.
//
// The editions are one implementation with a MelonEdition each. Every rule changes the record first; the main window
// then tells the news one after another.
#include <optional>
#include <string>
#include <vector>

#include "events/kit/boards/EventBoards.h"
#include "events/kit/model/EventModel.h"
#include "events/kit/model/PaidPrize.h"
#include "events/kit/packs/EventPacks.h"
#include "events/melon/MelonEdition.h"
#include "game/merge/model/MergeEvent.h"
#include "platform/time/Timers.h"
#include "sdk/storage/records/SummerWatermelon.h"

namespace Game {

// A kind that was made for the first time. Its prize is the player's already.
struct MelonNews {
    int itemId = 0;
    int newLevel = 0;  // of the melons; 0 if a higher one has been made before
    std::optional<PaidPrize> prize = {};
};

class SummerWatermelonModel : public EventModel<StorageSummerWatermelonTwo>, public EventPacks {
public:
    using Record = StorageSummerWatermelonTwo;

    const MelonEdition& Edition() const { return edition; }
    const MelonSheets& Sheets() const { return edition.sheets(); }
    const MelonConfig& Config() const;  // the first row of its sheet, or one of zeros
    bool IsStart() const { return IsRunning() && Storage().isStart; }
    void OpenMainPopup() const;

    // --- Melons

    ResData GetOrderRewardCardId(const StorageOrderItem& order) const;  // a count of 0 if the order brings none
    void TryProductWaterMellon(const ServedOrder& served);
    const TableMergeItem* GetMergeItemConfig(int level) const;  // null if the line has no such level
    bool IsMelon(int itemId) const;
    bool IsOwnItem(int itemId) const;  // of either line
    std::vector<const TableMergeItem*> OwnItems() const;
    Basket Waiting() const { return {&Storage().unSetRewards, &Storage().unSetItems}; }
    int UnSetItemsCount() const;  // leaves out those that are still flying to the icon

    // --- The boards

    bool IsBigBoardUnlocked() const { return Storage().maxUnlockLevel.Get() >= Config().BigBoardUnlockLevel; }
    MergeBoardEnum BoardInUse() const { return Storage().isOpenBigBoard ? edition.bigBoard : edition.smallBoard; }
    // Opens the large board if it is unlocked, and puts what lay on the small one into the basket. Returns whether it
    // did. The window calls it at its place in the story, and an opening makes up for one that was interrupted.
    bool SwitchToBigBoard();
    bool CanDeleteItem(int itemId) const;
    bool DeleteItem(int cell, int itemId);

    void OnNewItem(const CellChange& change);
    void OnUseItem() { CountOwed(); }
    void PayMergeRewards(MergeBoardEnum board, int cell, const TableMergeItem& made);
    CallbackList<const MelonNews&> news;

    // --- The album

    struct Finds {
        int made = 0, all = 0;
        bool isAwardDue = false;
    };
    Finds GetIllustratedProgress() const;
    ResData GetUnlockMergeItemRewardNum(int itemId) const;
    bool ClaimAlbumAward(int itemId);  // false if it was taken before, or the item was never made

    // --- Packs (MelonPacks.cpp). A pair has two steps, a paid one and then a free one.

    const MelonPackageConfig* GetCurrentPackage() const;  // null if nothing is on sale for this player
    int64_t GetPackageLeftTime() const;                   // milliseconds; 0 without a package
    int GetCurIndex() const { return Storage().oneByOneIndex == 1 ? 1 : 0; }
    void GiftBagSendOneGetReward(int step);  // starts the purchase of a paid step, or takes a free one
    bool OpenGiftPopup() const;
    bool CanShowPackagePopupEachDay();
    std::optional<ResList> FindPack(int shopId) const override;
    CallbackList<> packsChanged;

    // --- Pop-ups

    bool CanShowStartView();
    bool CanShowUnCollectRewardsUI();

protected:
    explicit SummerWatermelonModel(const MelonEdition& edition);

private:
    void OnRunBegins(Record& record) override;
    void OnScheduled() override;
    void OnPhaseBegins(EventPhase phase) override;
    ResList Settle(Record& record) override;
    void ShowSettled(const ResList& rewards) override;

    bool PurchaseSuccess(const Config::TableShop& row) override;
    void GrantPack(const Config::TableShop& row, const ResList& contents) override;
    void GiveStep(const ResList& rewards, const std::string& data1, const Callback<>& landed = {});
    bool IsOnSale(const MelonPackageConfig& package) const;

    std::optional<PaidPrize> GetFirstTimeReward(const TableMergeItem& item);
    void CountOwed();
    ResList TakeFreeStep(Record& record) const;
    bool SayFarewell();
    void FlyMelons(const ServedOrder& served, const ResData& melons);

    const MelonEdition edition;
    int flying = 0;
    TimerHandle farewell;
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
