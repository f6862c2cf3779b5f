#pragma once
// What a shop row sells, and who hands it out. An offer or event registers its kind at start-up:
//
//   feature.Add(ProductKind{.type = eProductType::PigBank,
//                           .grant = [](const Config::TableShop& row) { PigBankModel::Instance().PurchaseSuccess(row);
//                           }});
//
// A row whose kind nobody registered cannot be paid for. Each kind also needs a PurchaseTrial.
#include <string>

#include "framework/Game.h"
#include "game/economy/ResData.h"
#include "platform/core/Callback.h"

namespace Config {
struct TableShop;
}

namespace Game {

// The shop table's column `productType`.
enum class eProductType : int {
    Any = -1,  // for listeners that want to hear of every kind
    None = 0,
    Diamond = 0,
    RemoveAds = 1,
    IceBreakPack = 2,
    Bundle = 3,
    PigBank = 4,
    RvShop = 7,
    GiftBagLink = 8,
    FishPondCleanBundle = 12,
    BattlePass = 13,
    BallPack = 17,
    BattlePass_2 = 19,
    BuildingBundle = 20,
    BattlePass_3 = 21,
    BattlePass_4 = 22,
    BattlePass_5 = 23,
    BuyResources = 25,
    NewbieGift = 37,
    NewDailyPack = 38,
    MultipleGift = 39,
    OneAndOne = 44,
    TreasureHuntGift = 49,
    GiftBagProgress = 50,
    ButterflyWorkShop = 52,
    ChrismasGift = 70,
    EnergyPack = 71,
    SummerWatermelon = 102,
    MomentsLightsBundle = 103,
    SummerWatermelonTwo = 104,
    OneAndTwo = 105,
    CardPack = 106,
    RechargeLottery = 107,
    OneAndThree = 108,
    OneAndFour = 109,
    SummerWatermelonThree = 110,
    GiftBagLinkTwo = 111,
    WeekReward = 112,
    GardenTreasure = 113,
    SummerWatermelonFour = 114,
    DailyGift = 115,
    ClimbTower = 116,
    IceBreakPackRemoveAds = 117,
    SummerWatermelonFive = 118,
    LuckyGoldenEgg = 119,
    SummerWatermelonSix = 120,
    ContinueRecharge = 121,
};

struct ProductKind {
    eProductType type = eProductType::None;
    // Makes the goods the player's before it returns, and then shows them. It must work from the row alone: a purchase
    // can arrive days later, after a restart, when its offer has ended.
    Callback<const Config::TableShop&> grant;
    // Tells whether the row's contents are configured. If not, the row is not sold and a paid purchase waits. Optional.
    Query<bool, const Config::TableShop&> canGrant = {};
    // Runs just before the player is asked to pay for the row. Optional.
    Callback<const Config::TableShop&> started = {};
    // Returns what the payment brings, for the payment sheet. Optional.
    Query<ResList, const Config::TableShop&> goods = {};

    static const ProductKind* Of(const Config::TableShop& row);  // null when nobody registered it
};

}
