#pragma once
// What all editions of the melon event share. Play brings its tokens, merging on its own boards brings more, an album
// pays a little for everything that was ever found, packs are sold, and what the boards still hold at the end is paid.
// The first edition has neither an album nor anything to throw away.
//
// A model derives from MelonModel<its record>, which joins this class to the kit. Every rule changes the record first;
// the main window then tells the news one after another.
#include <concepts>
#include <optional>
#include <string>
#include <vector>

#include "events/kit/boards/EventBoards.h"
#include "events/kit/model/EventModel.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/model/PaidPrize.h"
#include "events/kit/packs/EventPacks.h"
#include "events/kit/views/EventNotice.h"
#include "events/melon/MelonEdition.h"
#include "events/melon/MelonSheets.h"
#include "game/merge/model/MergeTypes.h"
#include "platform/time/Timers.h"
#include "sdk/storage/records/SummerWatermelon.h"

namespace Game {

// A kind that was made for the first time. Its prize is the player's already.
struct MelonNews {
    int itemId = 0;
    int newLevel = 0;  // of the melons; 0 if a higher one has been made before
    std::optional<PaidPrize> prize = {};
};

class MelonEvent : public EventPacks {
public:
    const MelonEdition& Edition() const { return edition; }
    virtual const MelonSheets& Sheets() const = 0;
    virtual StorageWatermelonBase& Common() const = 0;  // the record of the current run
    // The same record, if it has what the later editions save; the first one knows neither pairs nor limits for a day.
    virtual StorageWatermelonBoards* AsLater(StorageWatermelonBase& record) const = 0;
    bool IsStart() const { return AsEvent().IsRunning() && Common().isStart; }
    void OpenMainPopup() const;
    void ForgetLessons() const;  // for debug options

    // --- Tokens

    ResData GetOrderRewardCardId(const StorageOrderItem& order) const;  // a count of 0 if the order brings none
    void TryProductWaterMellon(const ServedOrder& served);
    int TokensInSight() const;  // leaves out those that are still flying to the icon

    // --- The boards

    virtual std::vector<MergeBoardEnum> Boards() const = 0;
    virtual MergeBoardEnum BoardInUse() const = 0;
    Basket Waiting() const { return {&Common().unSetRewards, &Common().unSetItems}; }
    const TableMergeItem* GetMergeItemConfig(int level) const;  // of the first line; null if it has no such level
    bool BringsPrize(int level) const;                          // when the first item of that level is made
    bool CanDeleteItem(int itemId) const;
    bool DeleteItem(int cell, int itemId);
    void PayMergeRewards(MergeBoardEnum board, int cell, const TableMergeItem& made);
    // What lies on the boards is owed to the player if the run ends. It is counted anew after each change, so nothing
    // can be counted twice. What waits in the basket is added at the end.
    void CountOwed();

    // --- The album

    struct Finds {
        int made = 0, taken = 0, all = 0;
        bool isAwardDue = false;
    };
    virtual std::vector<int> AlbumLines() const = 0;
    std::vector<const TableMergeItem*> OwnItems() const;  // of those lines
    bool IsOwnItem(int itemId) const;
    virtual bool IsFound(int itemId) const;
    bool IsAwardTaken(int itemId) const;  // also if it has none
    virtual void NoteFound(int itemId);
    Finds GetIllustratedProgress() const;
    ResData GetUnlockMergeItemRewardNum(int itemId) const;
    bool ClaimAlbumAward(int itemId);  // false if it was taken before, or the item was never made
    // What the album would still give to a player who tapped everything in it. The end of the run pays that.
    virtual ResList AwardsDue() const;

    // --- Packs (MelonPacks.cpp). A pair has two steps, a paid one and then a free one, which is offered until it is
    // taken.

    const MelonPackageConfig* GetCurrentPackage() const;  // null if nothing is on sale for this player
    Deal DealOf(const MelonPackageConfig& package) const;
    int64_t GetPackageLeftTime(const MelonPackageConfig* package) const;  // milliseconds; 0 without a package
    int GetCurIndex() const;                                              // of the step that comes next
    int GetCurIndex(int packageId) const;                                 // of that pair
    ResList GetGift() const;                                              // the free step that is due
    // Starts the purchase of a paid step, as a window shows it, or takes a free one.
    void GiftBagSendOneGetReward(int step, const Deal& shown);
    bool OpenGiftPopup() const;
    bool CanShowPackagePopupEachDay();
    std::optional<Deal> FindDeal(int shopId) const override;
    // Only its sheets know which pieces are for its own boards.
    bool CanDeliver(const Config::TableShop& row) override {
        return EventPacks::CanDeliver(row) && AsEvent().CanBePlayed();
    }
    CallbackList<> packsChanged;  // one was bought, or its free step was taken

    // --- Pop-ups

    bool CanShowStartView();
    virtual bool CanShowUnCollectRewardsUI() = 0;  // tells the end to a player who has nothing left to get
    ResList OwedAtEnd() const { return OwedAtEnd(Common(), /*isLast=*/true); }  // what the run would pay now

protected:
    MelonEvent(TimedEvent& event, const MelonEdition& edition);
    static void Report(Protocol::GameEventType event, int data1, const std::string& data2 = "");
    static void AddTo(ResList& rewards, const ResData& more);            // each kind is listed once
    void FlyTokens(const ResData& tokens, Vec3 from, float spread = 0);  // the player has them already

    PaidPrize PayForNewKind(const ResList& rewards);
    virtual bool HasNotedAward(int itemId) const;
    virtual void NoteAwardTaken(int itemId);
    virtual void NoteAwardsTaken();  // all that are due

    // --- What a kind of edition answers

    virtual void TakeTokens(const ResData& tokens);  // puts them into the basket
    virtual int TokenCount() const = 0;
    virtual bool IsOwed(int itemId) const = 0;  // when it lies on a board
    virtual bool IsPaidAtEnd(const StorageWatermelonBase& record, int itemId) const = 0;
    virtual ResData WorthAtEnd(int itemId, int count) const;
    virtual bool IsMergeReported(int level) = 0;

    // --- A run

    void ClearAlbumAndBoards();
    ResList PayWhatIsLeft(StorageWatermelonBase& record, bool isLast);

private:
    bool PurchaseSuccess(const Deal& deal) override;
    void GrantPack(const Deal& deal) override;
    bool PutIntoBasket(const ResData& reward);  // false if it is not one of the event's own items
    Query<bool, const ResData&> BasketForPacks();
    bool IsOnSale(const MelonPackageConfig& package) const;
    const MelonPackageConfig* PairOfGift(StorageWatermelonBase& record) const;
    std::string StepId(int packageId, size_t step) const;  // for analytics
    ResList OwedAtEnd(StorageWatermelonBase& record, bool isLast) const;
    ResList GiftIn(StorageWatermelonBase& record) const;
    ResList TakeGift(StorageWatermelonBase& record) const;
    PaidPrize PayGift(int packageId);
    // Of its reward windows: the melon events share the reasons for what they pay.
    std::string TitleKey() const { return std::string(edition.event.key) + "_title"; }
    bool IsForLater(const ResData& gift) const;  // has no use between two runs
    void ReportPieces(const ResList& won) const;

    const MelonEdition edition;
    int flying = 0;
};

template <class Record>
class MelonModel : public EventModel<Record>, public MelonEvent {
public:
    StorageWatermelonBase& Common() const final { return this->Storage(); }
    StorageWatermelonBoards* AsLater(StorageWatermelonBase& record) const final {
        if constexpr (isLater)
            return static_cast<Record*>(&record);
        else
            return nullptr;
    }
    bool CanShowUnCollectRewardsUI() final {
        Record& last = LastRecord();
        return this->HasEnded(last) && last.isStart && PopUpOnce(last.isShowEnd, Edition().windows.end);
    }

protected:
    MelonModel(const MelonEdition& edition, StorageDictionary<std::string, Record> StorageHome::*records)
        : EventModel<Record>(edition.event, records), MelonEvent(*this, edition), records(records) {}

    // Between two runs, that of the last one.
    Record& LastRecord() const {
        Record* last = &this->Storage();
        if (this->ActivityId.empty())
            for (const auto& [key, record] : SavedHome().*records) last = record.get();
        return *last;
    }

    // Later editions report only what is higher than ever before.
    bool IsMergeReported(int level) final {
        if constexpr (isLater) {
            Saved<int>& reported = this->Storage().biMaxMergeItemLevel;
            if (level <= reported) return false;
            reported = level;
        }
        return true;
    }
    void OnPhaseBegins(EventPhase phase) override {
        if (phase == EventPhase::Running) EventBoards::TakeOutBought(OwnItems(), Common().unSetItems);
    }
    // The boards and the album may already be those of the next run.
    ResList Settle(Record& record) override { return PayWhatIsLeft(record, &record == &LastRecord()); }
    void CleanUp(Record&) override {
        for (MergeBoardEnum board : Boards()) EventBoards::Reset(board);
    }
    // Until the next run, it tells the end also to whoever comes back days later.
    bool IsStillNeeded(const Record& record) const override {
        return this->ActivityId.empty() && &record == &LastRecord();
    }
    // The files of the event need not be on this device any more.
    void ShowSettled(const ResList& rewards) override {
        if (!IsOnDevice(Edition().windows.end)) return EventModel<Record>::ShowSettled(rewards);
        UIManager::OpenAt<EventNotice>(Edition().windows.end, {.rewards = rewards, .then = {}});
    }

private:
    StorageDictionary<std::string, Record> StorageHome::*const records;
    static constexpr bool isLater = std::derived_from<Record, StorageWatermelonBoards>;
};

}
