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
    int TotalScoreRatio() const;
    void AddScore(int score);            // while the season is open
    int MultipleScore(int score) const;  // with the bonus of the bought tier
    int GetActivityLevel() const { return GetActivityLevel(Storage()); }
    static int GetActivityLevel(const Record& season);  // the levels that it has reached

    // The track: the levels of the season for a player of the level at which it began.
    const std::vector<const Level*>& BattlePassRewardConfig() const { return track; }
    const Level* GetRewardConfig(int score) const;  // the level that is being worked on; null beyond the last
    const Level* GetNowRewardConfig() const;        // the same for the player's points, or the last level
    int GetFrontScore(int score) const;             // where that level begins; 0 for the first and beyond the last
    bool IsMaxLevel() const;

    // --- Prizes

    bool IsReached(int levelId) const;
    bool IsGetReward(int levelId, PassSide side) const;  // it was taken
    bool CanGetReward(int levelId, PassSide side) const;
    // Takes a prize, pays it and opens the reward window. Returns false if it cannot be taken. `landed` runs when that
    // window has closed.
    bool GetReward(int levelId, PassSide side, Callback<> landed = {});
    int CanGetRewardCount() const;  // prizes and boxes that wait

    // --- Boxes beyond the last level, for a bought pass

    bool LoopRewardIsOpened() const { return IsPurchase(); }
    int GetFrontLoopRewardScore() const;  // where the way to the next box began
    int GetNextLoopRewardScore() const;   // where it is due
    ResList GetCurLoopRewards() const;    // what the next box holds
    bool CollectLoopReward();             // opens one box

    // --- Sales. StoreModel::Purchase sells the shop rows; BuyBack sells the golden side of an ended season.

    bool IsPurchase() const { return Storage().isPurchase; }
    bool IsOldUser() const;                    // the second season has a third tier for them
    int GetShopId(BuyType tier) const;         // -1 if the tier is not sold
    ResList GetTierGoods(BuyType tier) const;  // with Points and Bonus, in the sheet's order
    int GetUpgradeShopId() const { return BattlePassActiveConfig().ultimateShopId; }
    ResList GetUpgradeGoods() const;       // empty if it skips levels
    bool CanShowUltimatePurchase() const;  // the upgrade is on offer
    bool IsLocalPurchasing() const;        // a season that was bought still runs: there is room for more energy
    int GetBuyBackShopId() const;
    void BuyBack(const Season& season);

    std::optional<ResList> FindPack(int shopId) const override;

    // --- Pop-ups around a season

    bool IsStartDue() const { return IsRunning() && !Storage().isShowStart; }
    void RecordShowStart() { Storage().isShowStart = true; }

    // The first ended season whose end the player has not been told, or null.
    Season GetRewardData() const;
    enum class AfterEnd { Nothing, ShowPrizes, OfferGoldenSide };
    AfterEnd ConfirmEnd(const Season& season);  // the player has closed the end window
    // What the end has paid and the player has not seen yet.
    ResList GetSettledPrizes(const Season& season) const;
    // The same with the golden prizes of the levels that were reached, and without what a buy-back adds to them.
    ResList GetBuyBackPrizes(const Season& season) const;
    void ShowSettledPrizes(const Season& season);  // opens the reward window; nothing if there are none
    void DeclineBuyBack(const Season& season);

    // Opens the end window when a season has just been settled. Without it, the game's own window shows what was paid.
    Query<bool> showEnd;

protected:
    explicit BattlePassModel(const PassEdition& edition);

private:
    void OnRunBegins(Record& record) override;
    void OnSheets() override;
    void OnScheduled() override;
    ResList Settle(Record& record) override;
    bool IsStillNeeded(const Record& record) const override;
    void ShowSettled(const ResList& rewards) override;
    bool PrepareDelivery() override;
    void GrantPack(const Config::TableShop& row, const ResList& contents) override;

    const PassEdition edition;
    BattlePassTaskModel tasks{*this};
    std::vector<const Level*> track;
};

// The seasons.
template <int season>
struct BattlePassSeason : BattlePassModel, OneActivity<BattlePassSeason<season>> {
    BattlePassSeason();
};

}
