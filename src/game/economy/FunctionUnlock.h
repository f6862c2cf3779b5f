#pragma once
#include <string_view>

#include "framework/Game.h"

namespace Game {

// At which player level each feature opens. The levels are global numbers; what has been asked once stays for the run.
class FunctionUnlock {
public:
    enum class FuncUnlockType {
        GameStore,
        BubbleOpen,
        Bag,
        CustomerGift,
        Balloon,
        ItemSell,
        LikeUs,
        RateUs,
        GiftBagLink,
        Bundle,
        IceBreak,
        NewbieGift,
        PigBank,
        BattlePass,
        ThreeGift,
        FlashSale,
        NewDailyPack,
        DailyRv,
        LimitTimeOrder,
        OneAndOne,
        CoinCollect,
        CatSwimming,
        FishPondCleanup,
        Detective,
        CityExpress,
        LimitOrderLine,
        CardCollection,
        CrazeOrder,
        TreasureHunt,
        ButterflyWorkShop,
        CoinCompetition,
        ThemeDecoration,
        ChrismasGift,
        GiftBagProgress,
        EnergyPack,
        NewbieRoomEntry,
        NewbieRoom,
        FlashUpCell,
        StarJourney,
        MysteryGift,
        BalloonRacing,
        MergeClickTip,
        SummerWatermelon,
        MomentsLight,
        MoleBurrowing,
        ComboPlay,
        SummerWatermelonTwo,
        OneAndTwo,
        FrenzyCardUnlock,
        CoinRaceRacing,
        SurpriseBox,
        SoloRacing,
        DayLoop,
        OrderRacing,
        EnergyRace,
        CardPack,
        StageReward,
        RechargeLottery,
        OneAndThree,
        OneAndFour,
        WeekReward,
        GardenTreasure,
        FishCulture,
        Candy,
        ClimbTower,
        DailyGift,
        CoinSpin,
        TipReward,
        LuckyGoldenEgg,
        BubbleSale,
        ContinueRecharge,
    };

    // The global number with a feature's level. A new event needs no place in the list above: it says
    // "rain_barrel_unlock" and brings that row in globalconfignumber.rows/.
    struct Key {
        Key(FuncUnlockType type);
        Key(const char* name) : name(name) {}
        std::string_view name;
    };
    static int GetUnlockValue(Key key);
    static bool IsOpen(Key key);
    static bool IsUnlockSoon(Key key);  // two levels earlier: time to load what it needs

    static int GetInstalledDays();  // whole days since the first login
};
using FuncUnlockType = FunctionUnlock::FuncUnlockType;

}
