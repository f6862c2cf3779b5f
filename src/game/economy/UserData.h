#pragma once
// Everything the player owns is read, tested, granted and spent here: currencies, energy, experience, the tokens and
// scores of events, and merge items, which go to the main board's reward queue. When a call returns, the change is in
// the save; animations come after and change nothing.
//
//   auto& data = UserData::Instance();
//   if (!data.CanAfford(UserData::Coin, price)) return;
//   data.ConsumeRes(UserData::Coin, price, {Protocol::ITEM_CHANGE_REASON_BUY_BAG});
//   data.AddRes(rewards, {Protocol::ITEM_CHANGE_REASON_MAIN_TASK_REWARD});
//
// A feature that keeps an amount itself registers a ResourceOwner.
#include <string>
#include <vector>

#include "framework/OrderedCallbacks.h"
#include "framework/SubSystem.h"
#include "game/economy/ResData.h"
#include "game/economy/ResourceOwner.h"
#include "platform/core/Callback.h"
#include "platform/draw/Texture.h"
#include "services/analytics/ItemChangeReasonArgs.h"

namespace Game {

struct ResOptions {
    bool isIgnore = false;  // true: the change is recorded, but no feature counts it as earned or spent
};

class UserData : public GlobalSystem<UserData> {
public:
    using Reason = ItemChangeReasonArgs;

    // In tables and saves. Any other id is that of a merge item.
    enum ResourceId : int {
        None = -1,
        Hoe_Six = 90,
        GreenMine_Six,
        BlueMine_Six,
        RedMine_Six,
        Diamond = 101,
        Coin,
        Exp = 104,
        ThemeDeco,
        BagToken = ThemeDeco,
        Energy = 201,
        Infinity_Energy,
        NoAds = 301,
        Fishpond_token = 501,
        Hammer = 601,
        NewbieRoomExp = 701,
        NewbieRoomKnife,
        StarJourney = 801,
        DayLoop = 810,
        BalloonRacing,
        MoleRacing,
        RecoverCoinStar = 903,
        Brush,
        Hoe,
        CardPackageFreeLevel1 = 911,
        CardPackageFreeLevel2,
        CardPackageFreeLevel3,
        CardPackageFreeLevel4,
        CardPackageFreeLevel5,
        CardPackagePayLevel1,
        CardPackagePayLevel2,
        CardPackagePayLevel3,
        CardPackagePayLevel4,
        CardPackagePayLevel5,
        WildCard3 = 923,
        WildCard4,
        WildCard5,
        GardenShovel = 930,
        GardenBomb,
        FishCultureScore,
        CandyScore,
        Candy1,
        Candy2,
        Candy3,
        Candy4,
        GreenMine = 940,
        BlueMine,
        RedMine,
        RaceWin = 950,
        MoleRaceWin,
        CoinSpin,
        CatSwimming,
        GoldenEgg,
        CardPackageBang1 = 961,
        CardPackageBang2,
        CardPackageBang3,
        CardPackageBang4,
        CardPackageBang5,
    };
    static bool IsResource(int id);

    UserData();

    int GetRes(int id) const;
    bool CanAfford(int id, int count) const { return GetRes(id) >= count; }
    bool CanAfford(int id, int count, int& needCount) const;  // needCount: how many are missing
    bool CanAfford(const ResData& cost) const { return CanAfford(cost.id, cost.count); }
    bool CanAfford(const ResList& costs) const;  // each by itself

    void AddRes(int id, int count, const Reason& reason, ResOptions options = {});
    void AddRes(const ResData& res, const Reason& reason, ResOptions options = {}) {
        AddRes(res.id, res.count, reason, options);
    }
    void AddRes(const ResList& list, const Reason& reason, ResOptions options = {});

    // Spends; ask CanAfford first. Too large a spend takes what is there.
    void ConsumeRes(int id, int count, const Reason& reason, ResOptions options = {});
    void ConsumeRes(const ResData& cost, const Reason& reason) { ConsumeRes(cost.id, cost.count, reason); }
    void ConsumeRes(const ResList& costs, const Reason& reason);

    // Tells nobody but analytics. Not for unlimited energy.
    void SetRes(int id, int amount, const Reason& reason);

    // Hooks for features that count what is earned and spent.
    enum class CounterOrder { StageRewards, CoinSpin, DailyLoop, Other };
    OrderedCallbacks<CounterOrder, int /*Coin or RecoverCoinStar*/, int /*count*/> coinsEarned;
    OrderedCallbacks<CounterOrder, int /*count*/, bool /*isIgnore*/> diamondsSpent;

    static void CountAsTask(int id, int count);  // for the battle passes

    static int GetTotalDecoCoin();
    static int CheckItemType(int id);  // returns the type of the item row, or -1 without one
    static std::string ParseRewardNumText(int /*id*/, int num) { return std::to_string(num); }
    static std::string GetCurrencyKey(int id);
    static std::string GetResourceName(int id);
    static std::string GetResourceDesc(int id);
    static std::string GetResourceIconName(int id);
    static SpritePtr GetResourceIcon(int id);  // of merge items too

private:
    void AddResource(int id, int count, const Reason& reason);
    static void AddMergeItem(int id, int count);
    void Change(int id, int delta, const Reason& reason);
    const ResourceOwner* OwnerOf(int id) const;

    std::vector<ResourceOwner> ownResources;
};

}

extern template class Framework::Singleton<Game::UserData>;
