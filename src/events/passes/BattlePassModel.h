#pragma once
// A season pass. Tasks bring points, points reach levels, and each level has a prize for everybody and a golden one for
// those who have bought the pass. Beyond the last level a bought pass brings a box at every so many points. Whoever has
// not bought it may do so once more when the season has ended, for the levels that they have reached.
//
// The five seasons are one implementation with a PassEdition each. Every rule changes the record first and pays in the
// same step; windows then show it. What a season still owes at its end is paid at once, too: the windows that come
// after it only tell, and offer the golden side.
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "events/kit/model/EventModel.h"
#include "events/kit/packs/EventPacks.h"
#include "events/passes/BattlePassTaskModel.h"
#include "events/passes/PassEdition.h"
#include "framework/Presence.h"
#include "sdk/storage/records/BattlePass.h"

namespace Game {

enum class BuyType : int { Copper, Golden, Ultimate };  // Ultimate is called deluxe on the screen
enum class PassSide { Normal, Golden };

class BattlePassModel : public EventModel<StorageBattlePass>, public EventPacks {
public:
    using Level = TableBattlePassReward;
    using Record = StorageBattlePass;
    using Season = std::shared_ptr<StorageBattlePass>;  // stays readable for a window when it has left the save

    // In the goods of tiers these two are no resources.
    static constexpr int Points = 1, Bonus = 2;  // of the season; in per cent on all later points

    const PassEdition& Edition() const { return edition; }
    const PassSheets& Sheets() const { return edition.sheets(); }
    const TableBattlePassConfig& BattlePassActiveConfig() const;  // a row of zeros if there is none
    BattlePassTaskModel& Tasks() { return tasks; }

    // --- Points and levels. IsRunning() tells whether the season is open, GetActivityLeftTimeString() for how long.

    int CurScoreRatio() const { return Storage().activityScore; }
    int TotalScoreRatio() const { return track.empty() ? 0 : int{track.back()->exchangeItemNum}; }
    void AddScore(int score);            // while the season is open
    int MultipleScore(int score) const;  // with the bonus of the bought tier
    int GetActivityLevel() const { return GetActivityLevel(Storage()); }
    static int GetActivityLevel(const Record& season);  // how many levels it has reached

    // The track: the levels of the season for a player of the level at which it began.
    const std::vector<const Level*>& BattlePassRewardConfig() const { return track; }
    const Level* GetRewardConfig(int score) const;         // the level that is being worked on; null beyond the last
    const Level* GetNowRewardConfig() const;               // the same for the player's points, or the last level
    const Level* GetCurrentRewardConfig(int score) const;  // the first that needs no fewer points than these
    const Level* GetNextRewardConfig(int score) const;     // the one after GetRewardConfig; 0 stands for the player's
    // The one before GetRewardConfig; null for the first and beyond the last. Less than 0 stands for the player's.
    const Level* GetFrontRewardConfig(int score) const;
    bool IsMaxLevel() const { return !track.empty() && CurScoreRatio() >= TotalScoreRatio(); }

    // --- Prizes

    bool IsReached(int levelId) const;
    bool IsGetReward(int levelId, PassSide side) const;  // it was taken
    bool CanGetReward(int levelId, PassSide side) const;
    // Takes a prize, pays it and opens the reward window. Returns false if it cannot be taken. `landed` runs when that
    // window has closed.
    bool GetReward(int levelId, PassSide side, Callback<> landed = {});
    int CanGetRewardCount() const;  // prizes and boxes that wait

    // --- Boxes beyond the last level, for a bought pass

    // Its sheets may give them no price or no contents; then the season has none.
    bool HasLoopRewards() const { return HasLoopRewards(Storage()); }
    bool LoopRewardIsOpened() const { return IsPurchase() && HasLoopRewards(); }
    int GetFrontLoopRewardScore() const;  // where the way to the next box began
    int GetNextLoopRewardScore() const;   // where it is due
    // What the next box holds.
    ResList GetCurLoopRewards() const { return NextBoxes(Storage(), 1); }
    bool CollectLoopReward();  // opens it

    // --- Sales (PassSales.cpp). StoreModel::Purchase sells the shop rows; BuyBack sells the golden side of an ended
    // season.

    bool IsPurchase() const { return Storage().isPurchase; }
    bool IsOldUser() const;             // the second season has a third tier for them
    int GetShopId(BuyType tier) const;  // -1 if the tier is not sold
    BuyType FirstTier() const;          // the golden one, or another if only that is sold
    bool IsForSale() const { return IsRunning() && !IsPurchase() && GetShopId(FirstTier()) > 0; }
    ResList GetTierGoods(BuyType tier) const;  // with Points and Bonus, in the order of the sheet
    ResList GetUpgradeGoods() const;           // empty if it skips levels
    int GetUpgradeShopId() const { return BattlePassActiveConfig().ultimateShopId; }
    bool CanShowUltimatePurchase() const;  // the upgrade is on offer
    bool IsLocalPurchasing() const;        // a season that was bought still runs, so there is room for more energy
    int GetBuyBackShopId() const;
    void BuyBack(const Season& season);
    Deal GetBuyBack(const Season& season) const;  // what it brings; null for a season that has left the save

    // --- Pop-ups around a season

    bool IsStartDue() const { return IsRunning() && !Storage().isShowStart; }
    void RecordShowStart() { Storage().isShowStart = true; }

    // Returns the first ended season whose end the player has not been told, or null. After some days nobody tells it.
    Season GetRewardData();
    enum class AfterEnd { Nothing, ShowPrizes, OfferGoldenSide };
    AfterEnd ConfirmEnd(const Season& season);             // the player has closed the end window
    void DeclineBuyBack(const Season& season);             // and the offer
    ResList GetSettledPrizes(const Season& season) const;  // what the end has paid and the player has not seen yet
    void NoteSettledPrizesSeen(const Season& season);
    void ShowSettledPrizes(const Season& season);  // opens the reward window for them, if there are any

    // --- Kept for the server and for what may be sold later

    int GetNoProductCount() const { return Storage().noProductCount; }
    void AddNoProductCount() { ++Storage().noProductCount; }
    void ReSetNoProductCount() { Storage().noProductCount = 0; }
    bool IsInBuyExtraDay() const;  // more days can be bought: the season is about to end

    // --- For the store, the tests and the debug options

    std::optional<Deal> FindDeal(int shopId) const override;
    bool CanDeliver(const Config::TableShop& row) override;
    const StorageDictionary<std::string, Record>& Seasons() const;
    static ResList GetTakenPrizes(const Record& season);
    ResList GetPrizesAtEnd() const;  // what the season would pay if it ended now
    void ClearActivityData();

protected:
    explicit BattlePassModel(const PassEdition& edition);

private:
    struct Settled {
        Season season;
        ResList prizes;
    };

    void OnSheets() override;
    void OnScheduled() override;
    void FollowSheets() override;
    int StartLevel() const;
    std::vector<const Level*> LevelsFor(int playerLevel) const;

    static bool IsLocalActivityEnd(const Record& season);
    bool IsSeen(const Record& season) const;
    bool IsOver(const Record& season) const;
    static int WithBonus(const Record& season, int score);
    const std::vector<ResList>& BoxesOf(const Record& season) const;
    bool HasLoopRewards(const Record& season) const;
    ResList NextBoxes(const Record& season, int count) const;
    int CountBoxes(const Record& season, int morePoints = 0) const;
    int CountLoopRewards(const Record& season, int morePoints = 0) const;
    ResList GetDuePrizes(const Record& season, PassSide side, int morePoints = 0) const;
    ResList TakeAll(Record& season, PassSide side) const;
    static ResList GetGoldenPrizes(const Season& season);  // of the levels that were reached

    ResList Settle(Record& record) override;
    bool IsStillNeeded(const Record& record) const override;
    void ShowSettled(const ResList& rewards) override;

    // What one group of players can buy, in the order of the sheet.
    struct Tiers {
        const Ints& shopIds;
        std::vector<ResList> goods;
        BuyType first;

        size_t PlaceOf(int shopId) const;  // behind the last if it is none of them
        const ResList& GoodsAt(size_t place) const { return goods[place < goods.size() ? place : 0]; }
    };
    Tiers TiersFor(bool isOldUser) const;
    struct Offer {
        BuyType type;
        ResList goods;
    };
    std::optional<Offer> FindOffer(int shopId) const;
    bool IsUpgrade(int shopId) const;
    std::string CurrentRound() const override { return StorageKey(); }
    bool IsPaymentDue() const;
    bool IsPaymentExpected(const std::string& key, const Record& season) const;
    Season FindSoldSeason(const std::string& sold) const;
    Season FindOfferedSeason(const std::string& sold) const;
    void GrantPack(const Deal& deal) override;
    void GrantBuyBack(const Deal& deal);
    static void SkipLevels(Record& season, int levels);
    void Announce(const Event<int>& notice) const { notice.Raise(edition.number); }
    void AnnounceCollected() const;

    const PassEdition edition;
    BattlePassTaskModel tasks{*this};
    std::vector<const Level*> track;
    // The boxes of the season that was asked for last. The icons ask every second.
    mutable struct {
        std::string rows;
        std::vector<int> order;
        std::vector<ResList> contents;
    } boxes;
    OfPlayer<std::vector<Settled>> settled;  // is paid, but has not been shown yet
};

// The seasons.
template <int season>
struct BattlePassSeason : BattlePassModel, OneActivity<BattlePassSeason<season>> {
    BattlePassSeason();
};

}
