#pragma once
// The rows of the offers that depend on the player's segment. AdConfigHandle looks them up.
#include "config/Table.h"

namespace Game::Ad {

using Config::Field;
using Config::Ints;

// The mystery gift draws a price band by weight and gives a board item of that gem price.
struct MysteryGift {
    Field<int> Id{"Id"};
    Field<int> RvGroup{"RvGroup"};
    Field<Ints> Reward1{"Reward1"};  // lowest and highest price
    Field<Ints> Reward2{"Reward2"};  // lowest and highest price
    Field<Ints> Reward3{"Reward3"};  // lowest and highest price
    Field<Ints> Reward4{"Reward4"};  // lowest and highest price
    Field<Ints> Weight{"Weight"};
};

// A price that the player may pay in place of watching a video.
struct ConsumeExtend {
    Field<int> Id{"Id"};
    Field<int> ConsumeType{"ConsumeType"};  // resource id
    Field<int> ConsumeValue{"ConsumeValue"};
    Field<std::string> PlaceId{"PlaceId"};    // rows with the same one share their limits
    Field<int> ShowInterval{"ShowInterval"};  // seconds
    Field<int> LimitPerDay{"LimitPerDay"};
};

// One layout of the flash sale.
struct FlashSale {
    Field<int> Id{"Id"};
    Field<int> GroupId{"GroupId"};
    Field<int> Type{"Type"};  // 0 is chosen by StarNum; 0 and 1 also fix the first two refreshes
    Field<int> StarNum{"StarNum"};
    Field<Ints> GemItem{"GemItem"};
    Field<Ints> GmeWighht{"GmeWighht"};      // parallel to GemItem
    Field<Ints> GemPrice{"GemPrice"};        // parallel to GemItem
    Field<Ints> GemIncrease{"GemIncrease"};  // percent of the price, by purchase
    Field<int> GemTimes{"GemTimes"};         // purchases a slot
    Field<Ints> GemLocality{"GemLocality"};  // the slot of each item
    Field<Ints> BuildingMergeline{"BuildingMergeline"};
    Field<int> MaxLocality{"MaxLocality"};  // most building items in one refresh
    Field<int> MaxTimes{"MaxTimes"};        // purchases of a building item
    Field<Ints> HardItem{"HardItem"};       // offered while an order wants them
    Field<Ints> HardPrice{"HardPrice"};
};

// One item of the energy shop.
struct EnergyShop {
    Field<int> Id{"Id"};
    Field<int> RvGroup{"RvGroup"};
    Field<int> Type{"Type"};  // 4 is sold by the out-of-energy window; 7 hides its amount
    Field<int> ItemId{"ItemId"};
    Field<int> ItemCount{"ItemCount"};
    Field<std::string> Name{"Name"};               // text key
    Field<int> Amount{"Amount"};                   // purchases allowed
    Field<Ints> Price{"Price"};                    // kind (0 free, 1 gems) and base price
    Field<Ints> Price_idex{"Price_idex"};          // increase after each purchase
    Field<int> Sold{"Sold"};                       // unused
    Field<Ints> Price_original{"Price_original"};  // unused
};

// The free item of the day: a fixed sequence first, then draws from a pool.
struct DailyFreeShop {
    Field<int> Id{"Id"};
    Field<int> RvGroup{"RvGroup"};
    Field<Ints> FirstItems{"FirstItems"};
    Field<Ints> FirstItemCounts{"FirstItemCounts"};
    Field<Ints> NormalItems{"NormalItems"};
    Field<Ints> NormalItemCounts{"NormalItemCounts"};
};

// The layout of the pig sale.
struct PigSale {
    Field<int> Id{"Id"};
    Field<int> GroupId{"GroupId"};
    Field<int> StarNum{"StarNum"};  // unused
    Field<Ints> Item{"Item"};
    Field<int> CostType{"CostType"};
    Field<Ints> Price{"Price"};
    Field<Ints> Increase{"Increase"};  // percent of the price, by purchase
    Field<int> Times{"Times"};         // purchases a slot
};

// A pack that invites the first purchase.
struct IceBreakPack {
    Field<int> Id{"Id"};
    Field<int> RvGroup{"RvGroup"};
    Field<std::string> Name{"Name"};                // unused
    Field<std::string> Description{"Description"};  // text key of the title
    Field<int> OpenLevel{"OpenLevel"};              // unused
    Field<int> Type{"Type"};                        // 1 the ice-break pack, 4 the one that removes ads
    Field<int> ShopItem{"ShopItem"};
    Field<int> ShopItemNoSale{"ShopItemNoSale"};  // unused
    Field<int> ShopIndex{"ShopIndex"};            // unused
    Field<int> Duration{"Duration"};              // seconds
    Field<int> Discount{"Discount"};              // unused
    Field<Ints> Content{"Content"};
    Field<Ints> Count{"Count"};
    Field<int> RemoveAds{"RemoveAds"};
    Field<Ints> Consume{"Consume"};   // unused
    Field<std::string> Day1{"Day1"};  // unused
    Field<std::string> Day2{"Day2"};  // unused
    Field<std::string> Day3{"Day3"};  // unused
    Field<std::string> Day4{"Day4"};  // unused
    Field<std::string> Day5{"Day5"};  // unused
    Field<std::string> Day6{"Day6"};  // unused
    Field<std::string> Day7{"Day7"};  // unused
};

// A pack that the lucky balloon may carry in place of a video.
struct BalloonPack {
    Field<int> Id{"Id"};
    Field<int> Groupid{"Groupid"};
    Field<std::string> Name{"Name"};                // unused
    Field<std::string> Description{"Description"};  // unused
    Field<int> ShopItem{"ShopItem"};
    Field<int> Interval{"Interval"};    // balloons between two offers
    Field<int> Max_times{"Max_times"};  // offers a day
    Field<int> Pay_times{"Pay_times"};  // purchases a day
    Field<int> Discount{"Discount"};    // unused
    Field<Ints> Content{"Content"};
    Field<Ints> Count{"Count"};
    Field<int> Merge_line{"Merge_line"};
};

// A piggy bank, counted in gems.
struct PigBank {
    Field<int> Id{"Id"};
    Field<int> Stage_1{"Stage_1"};  // can be bought from here on
    Field<int> Stage_2{"Stage_2"};  // is full
    Field<int> Value{"Value"};      // added by each order
    Field<int> ShopId{"ShopId"};
};

// Production tuning that the file carries and the client does not read.
struct Production {
    Field<int> Id{"Id"};
    Field<int> ContinuousNum{"ContinuousNum"};
    Field<int> ChangeNum{"ChangeNum"};
    Field<int> StarLevel{"StarLevel"};
};

// The rising offers for a missing resource: shop ids, amounts and icons by step. The last step repeats.
struct BuyResource {
    Field<int> Id{"Id"};
    Field<Ints> CoinGroup{"CoinGroup"};
    Field<Ints> CoinReward{"CoinReward"};
    Field<std::vector<std::string>> CoinIcons{"CoinIcons"};
    Field<Ints> DiamondGroup{"DiamondGroup"};
    Field<Ints> DiamondRward{"DiamondRward"};
    Field<std::vector<std::string>> DiamondIcons{"DiamondIcons"};
    Field<Ints> EnergyGroup{"EnergyGroup"};
    Field<Ints> EnergyReward{"EnergyReward"};
    Field<std::vector<std::string>> EnergyIcons{"EnergyIcons"};
};

// The first rule that matches moves the price tier of the video shop.
struct RvShopPriceRules {
    Field<int> Id{"Id"};
    Field<int> Last_price_change{"Last_price_change"};
    Field<int> Is_pay_last_show{"Is_pay_last_show"};
    Field<int> Pay_times{"Pay_times"};  // 0 matches any count
    Field<int> Unpay_show_days{"Unpay_show_days"};
    Field<int> Price_change{"Price_change"};
};

// The price tiers of the video shop.
struct RvShopPrice {
    Field<int> Id{"Id"};
    Field<Ints> Groupid{"Groupid"};         // the RVshopList group of each tier
    Field<int> Start_price{"Start_price"};  // the first tier
};

// One list of the video shop.
struct RVshopList {
    Field<int> Id{"Id"};
    Field<int> Group{"Group"};
    Field<int> Level{"Level"};  // the highest player level that it serves
    Field<Ints> List{"List"};   // RVshopResource rows
};

// One entry of the video shop.
struct RVshopResource {
    Field<int> Id{"Id"};
    Field<int> RewardType{"RewardType"};  // the resource that sets how amounts are written
    Field<Ints> RewardID{"RewardID"};
    Field<Ints> Amount{"Amount"};
    Field<int> ConsumeType{"ConsumeType"};      // 1 video, 2 gems, 3 free, 4 store purchase, 5 coins
    Field<int> ConsumeAmount{"ConsumeAmount"};  // the price, or the shop id
    Field<std::string> Icon{"Icon"};
};

}
