/*
 * Holds plain rows without logic for the shop, its offers and the spending segments that choose
 * among them. The string in a field's braces names its column, so renaming the member alone is not
 * enough to follow a renamed column. Rows refer to one another by number, not by pointer: a bundle
 * or a daily package carries the id of a shop row, which has the price and the store product.
 * GlobalConfigManager does the lookups and returns null for an unknown id, so a chain of them
 * needs a check at each step.
 */
#pragma once
// What can be bought, and who is offered what. Lists of rewards and amounts are parallel.
#include "config/Table.h"

namespace Config {

struct TableShop {
    Field<int> id{"id"};
    Field<std::string> name{"name"};
    Field<std::string> description{"description"};
    // A float holds amounts such as 4.99 only roughly, so compare with a tolerance, not for
    // equality.
    Field<float> price{"price"};                  // dollars
    Field<std::string> product_id{"product_id"};  // in the platform's store; empty: not sold there
    Field<std::string> image{"image"};
    Field<std::string> icon{"icon"};
    Field<int> amount{"amount"};
    Field<float> discount{"discount"};
    Field<float> showDiscount{"showDiscount"};  // for the sale tag, where the segment shows one
    Field<int> area{"area"};                    // the section that shows it
    Field<int> best_deal{"best_deal"};
    Field<int> productType{"productType"};    // 0: gems
    Field<int> purchaseType{"purchaseType"};  // 0: can be bought again and again
    // The game does not use these.
    Field<std::string> product_id_ios{"product_id_ios"};
    Field<std::string> background{"background"};
    Field<int> diamondPrice{"diamondPrice"};
    Field<int> lmtNum{"lmtNum"};
    Field<bool> onSale{"onSale"};
    Field<bool> onMainPage{"onMainPage"};
};

// GetTableBundleByShopID takes the id of the shop row, which is held in shopItemId; the bundle's
// own id is a separate number.
struct TableBundle {
    Field<int> id{"id"};
    Field<int> shopItemId{"shopItemId"};
    Field<std::string> name{"name"};
    Field<std::string> description{"description"};
    Field<std::string> icon{"icon"};
    Field<std::string> image{"image"};
    // One index runs through all three lists: items 501, 502 with counts 3, 1 and types 2, 2 mean
    // three of merge item 501 and one of 502.
    Field<Ints> bundleItemList{"bundleItemList"};
    Field<Ints> bundleItemCountList{"bundleItemCountList"};
    Field<Ints> bundleItemType{"bundleItemType"};  // 2: a merge item
    // The game does not use these.
    Field<int> LifeNum{"LifeNum"};
    Field<int> ValidTime{"ValidTime"};
    Field<int> nextID{"nextID"};
    Field<int> cdTime{"cdTime"};
    Field<int> UnlockLevel{"UnlockLevel"};
};

struct TableBoost {
    Field<int> id{"id"};
    Field<std::string> name{"name"};
    Field<int> duration{"duration"};
    Field<int> unlockLevel{"unlockLevel"};
    Field<int> initAmount{"initAmount"};
    Field<int> price{"price"};
    Field<int> buyCount{"buyCount"};
    Field<std::string> image{"image"};
    Field<std::string> desc{"desc"};
};

// The order of the rows matters: GetEnergyPackage takes the first, and GetEnergyPackages keeps the
// table's order whatever order the ids came in. Asked for 3, 1 it gives row 1 first if the table
// does.
struct TableEnergyPackage {
    Field<int> id{"id"};
    Field<std::string> name{"name"};
    Field<int> packageCD{"packageCD"};
    Field<int> shortCd{"shortCd"};
    Field<int> dayPop{"dayPop"};
    Field<int> longCd{"longCd"};
    Field<int> payCd{"payCd"};
    Field<Ints> itemId{"itemId"};
    Field<Ints> ItemNum{"ItemNum"};
    // Text here, but a float in TableShop and an int in TableNewbieGift, so the three do not mix
    // without conversion.
    Field<std::string> discount{"discount"};
};

struct TableNewbieGift {
    Field<int> id{"id"};
    Field<std::string> name{"name"};
    Field<std::string> description{"description"};
    Field<int> shopItem{"shopItem"};
    Field<int> duration{"duration"};  // seconds
    Field<int> discount{"discount"};
    Field<Ints> content{"content"};
    Field<Ints> count{"count"};
    Field<int> shopIndex{"shopIndex"};  // unused
};

// By how much somebody has spent: the groups of offers that this player sees. "InEvent" counts while an event runs.
struct TablePayLevelConfig {
    Field<int> id{"id"};
    // Counted in paying days, and the next field says how much makes one. Tune the two together: a
    // higher amount leaves fewer days that count.
    Field<int> upGradeContinuePayDays{"upGradeContinuePayDays"};
    Field<int> upGradeSingleDayPayValue{"upGradeSingleDayPayValue"};  // what makes a paying day
    Field<int> downGradeContinueUnPayDays{"downGradeContinueUnPayDays"};
    // An offer with an InEvent twin needs both ids filled, since the twin takes over while an
    // event runs. Offers without a twin, such as GiftBagLinkGroupId, have just the one number.
    Field<int> NewDailyPackGroupId{"NewDailyPackGroupId"};
    Field<int> NewDailyPackInEventId{"NewDailyPackInEventId"};
    Field<int> ThreeGiftGroupId{"ThreeGiftGroupId"};
    Field<int> ThreeGiftInEventId{"ThreeGiftInEventId"};
    Field<Ints> PigBankIdList{"PigBankIdList"};
    Field<Ints> PigBankIdListPlus{"PigBankIdListPlus"};
    Field<int> PigBankIdListPlusOpen{"PigBankIdListPlusOpen"};
    Field<int> GiftBagSendOneGroupId{"GiftBagSendOneGroupId"};
    Field<int> GiftBagSendOneInEventId{"GiftBagSendOneInEventId"};
    Field<int> GiftBagLinkGroupId{"GiftBagLinkGroupId"};
    Field<int> GiftBagLinkTwoGroupId{"GiftBagLinkTwoGroupId"};
    // A list despite the singular name, in the shape that GetEnergyPackages takes.
    Field<Ints> EnergyPackageGroupId{"EnergyPackageGroupId"};
    Field<int> ChrismasGiftPrice{"ChrismasGiftPrice"};
    Field<int> GiftBagProgressGroupId{"GiftBagProgressGroupId"};
    Field<int> rvshopList2{"rvshopList2"};
    Field<int> balloonPack{"balloonPack"};
    Field<int> OneAndTwoGroupId{"OneAndTwoGroupId"};
    Field<int> OneAndTwoInEventId{"OneAndTwoInEventId"};
    Field<int> rechargeLotteryGroupId{"rechargeLotteryGroupId"};
    Field<int> OneAndThreeGroupId{"OneAndThreeGroupId"};
    Field<int> OneAndThreeInEventId{"OneAndThreeInEventId"};
    Field<int> OneAndFourGroupId{"OneAndFourGroupId"};
    Field<int> OneAndFourInEventId{"OneAndFourInEventId"};
    Field<int> DailyGiftPackId{"DailyGiftPackId"};
    Field<int> ContinueRechargeGroupId{"ContinueRechargeGroupId"};
    // The game does not use these.
    Field<int> DailyPackGroupId{"DailyPackGroupId"};
    Field<int> GiftBagBuyBetterGroupId{"GiftBagBuyBetterGroupId"};
    Field<int> OptionalGiftGroupId{"OptionalGiftGroupId"};
    Field<int> GiftBagDoubleGroupId{"GiftBagDoubleGroupId"};
    Field<int> dailyRvShowModel{"dailyRvShowModel"};
};

struct TablePayLevelGlobalConfig {
    Field<int> id{"id"};
    Field<int> StartLevel{"StartLevel"};
    Field<int> MinLevelAfterPay{"MinLevelAfterPay"};
    // The game does not use these.
    Field<Ints> NewDailyPackGroup{"NewDailyPackGroup"};
    Field<Ints> NewDailyPackPayLevel{"NewDailyPackPayLevel"};
    Field<Ints> DailyPackGroup{"DailyPackGroup"};
    Field<Ints> DailyPackPayLevel{"DailyPackPayLevel"};
};

// Start of a chain of ids: levelList leads to TableNewDailyPackLevelConfig, and packageList there
// to TableNewDailyPackPackageConfig. A group with levelList 21, 22 refers to the level rows with
// these ids.
struct TableNewDailyPackGroupConfig {
    Field<int> id{"id"};
    Field<Ints> levelList{"levelList"};
    // The game does not use these.
    Field<int> startPrice{"startPrice"};
    Field<int> endPrice{"endPrice"};
};
struct TableNewDailyPackLevelConfig {
    Field<int> id{"id"};
    Field<Ints> packageList{"packageList"};
};
struct TableNewDailyPackPackageConfig {
    Field<int> id{"id"};
    Field<int> shopId{"shopId"};
    Field<Ints> contain{"contain"};
    Field<Ints> containCount{"containCount"};
    Field<float> labelNum{"labelNum"};
    Field<std::string> name{"name"};
    Field<int> best_deal{"best_deal"};
};

}
