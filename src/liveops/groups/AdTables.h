#pragma once
// The rows of the segmented ad configuration. AdConfigHandle picks the ones that apply to the player.
#include "config/Table.h"

namespace Game::Ad {

using Config::Field;
using Config::Ints;

// The settings of one player segment: ad pacing, offer groups and event groups.
struct Common {
    Field<int> Id{"Id"};
    Field<Ints> PlatformGroup{"PlatformGroup"};
    Field<Ints> SubUserGroup{"SubUserGroup"};
    Field<Ints> UserGroup{"UserGroup"};      // unused
    Field<Ints> MaxpayGroup{"MaxpayGroup"};  // range of the highest single payment; -1 admits everybody
    Field<Ints> ActiveGroup{"ActiveGroup"};  // unused
    Field<int> UserTypeId{"UserTypeId"};     // the local ad group

    // Rewarded videos and their shop.
    Field<int> RvshopOpenType{"RvshopOpenType"};    // unused
    Field<int> RvUnlock{"RvUnlock"};                // player level
    Field<int> RvTotalPerDay{"RvTotalPerDay"};      // unused
    Field<int> RvshopParameter{"RvshopParameter"};  // unused
    Field<int> RvshopCD{"RvshopCD"};                // seconds between two pop-ups
    Field<int> RvshopRefreshCD{"RvshopRefreshCD"};  // hours
    Field<int> RvshopList{"RvshopList"};
    Field<int> RvshopList2{"RvshopList2"};  // unused
    Field<int> Production{"Production"};

    // Interstitials. The player chooses an active one in place of a video; a passive one comes unasked.
    Field<int> IntTotalPerDay{"IntTotalPerDay"};          // unused
    Field<int> AdsMinInterval{"AdsMinInterval"};          // unused
    Field<int> AdOpenTime{"AdOpenTime"};                  // seconds after the first login
    Field<int> InterstitialUnlock{"InterstitialUnlock"};  // player level
    Field<int> PassiveInterOpen{"PassiveInterOpen"};
    Field<int> PassiveInterLevel{"PassiveInterLevel"};     // unused
    Field<Ints> PassiveInterShowCD{"PassiveInterShowCD"};  // play seconds and finished orders; either one suffices
    Field<int> RvShowPause{"RvShowPause"};                 // seconds without passive ones after a video
    Field<int> ActiveInterOpen{"ActiveInterOpen"};
    Field<int> ActiveInterTotalPerDay{"ActiveInterTotalPerDay"};
    Field<Ints> ActiveInterShowNum{"ActiveInterShowNum"};        // two daily counts that divide three tiers
    Field<Ints> ActiveInterShowRvCD{"ActiveInterShowRvCD"};      // by tier: seconds between two
    Field<Ints> ActiveInterShowTimeCD{"ActiveInterShowTimeCD"};  // by tier: videos that allow the next one early

    // Offers.
    Field<int> RvSpeedUpFactor{"RvSpeedUpFactor"};
    Field<int> FlashSale{"FlashSale"};  // also the pig sale's group
    Field<int> DilayShop{"DilayShop"};  // the energy shop's group
    Field<int> DailyRewardType{"DailyRewardType"};
    Field<int> PackData{"PackData"};  // the ice-break pack's group
    Field<int> BuyResource{"BuyResource"};
    Field<int> DailyPackTimes{"DailyPackTimes"};
    Field<int> LuckyBalloon{"LuckyBalloon"};                // a ConsumeExtend row
    Field<int> LuckBalloonResRatio{"LuckBalloonResRatio"};  // unused
    Field<Ints> LuckBalloonResIds{"LuckBalloonResIds"};
    Field<int> LuckyBalloonLimit{"LuckyBalloonLimit"};     // a day
    Field<Ints> LuckyBalloonValue1{"LuckyBalloonValue1"};  // lowest and highest reward
    Field<Ints> LuckyBalloonValue2{"LuckyBalloonValue2"};  // lowest and highest reward
    Field<int> LuckyBalloonPrice{"LuckyBalloonPrice"};
    Field<int> PlansVlalue{"PlansVlalue"};                    // 1 selects the balloon's special reward plan
    Field<int> BalloonPack{"BalloonPack"};                    // unused
    Field<int> BalloonPack2{"BalloonPack2"};                  // unused
    Field<int> NewDailyPackPrice{"NewDailyPackPrice"};        // negative switches the pack off
    Field<int> NewDailyPackInterval{"NewDailyPackInterval"};  // minutes
    Field<int> FirstDayPack{"FirstDayPack"};                  // the pay-level group
    Field<int> PayLevelPack{"PayLevelPack"};                  // unused
    Field<Ints> UsualPurchase{"UsualPurchase"};               // rising payments in cents; -1 switches the mapping off
    Field<Ints> PayLevelPack2{"PayLevelPack2"};               // the pay level for each of them
    Field<int> DailyFree{"DailyFree"};
    Field<int> RvFlashSale{"RvFlashSale"};
    Field<int> DailyRvShowModel{"DailyRvShowModel"};    // unused
    Field<int> DailyRvShowModel2{"DailyRvShowModel2"};  // unused
    Field<int> StarJourney{"StarJourney"};
    Field<int> MysteryGift{"MysteryGift"};
    Field<int> MysteryGiftConsume{"MysteryGiftConsume"};
    Field<int> MysteryPack{"MysteryPack"};  // unused
    Field<int> IsAdGroup{"IsAdGroup"};      // 1 allows the mystery gift pack
    Field<int> LuckyBubblePopup{"LuckyBubblePopup"};
    Field<int> BubbleRuleoutBalloon{"BubbleRuleoutBalloon"};  // 1: no balloon while the board holds a bubble
    Field<Ints> DiamondGoodsFold{"DiamondGoodsFold"};         // shop ids
    Field<Ints> ShowSaleInFold{"ShowSaleInFold"};             // shop ids
    Field<Ints> ShowSaleInAll{"ShowSaleInAll"};               // shop ids

    // The configuration groups of events.
    Field<int> CatswimmingGroup{"CatswimmingGroup"};
    Field<int> ComboPlayGroup{"ComboPlayGroup"};
    Field<int> CoinRaceRacingGroup{"CoinRaceRacingGroup"};
    Field<int> SoloRacingGroup{"SoloRacingGroup"};
    Field<int> DayLoopGroup{"DayLoopGroup"};  // 0 hides the event
    Field<int> BalloonRacingGroup{"BalloonRacingGroup"};
    Field<int> MoleBurrowingGroup{"MoleBurrowingGroup"};
    Field<int> EnergyRaceGroup{"EnergyRaceGroup"};
    Field<int> OrderRacingGroup{"OrderRacingGroup"};
    Field<int> CardPackGroup{"CardPackGroup"};
    Field<Ints> StageRewardGroup{"StageRewardGroup"};
    Field<int> GardenTreasureGroupId{"GardenTreasureGroupId"};
    Field<int> FishCultureGroupId{"FishCultureGroupId"};
    Field<int> OrderGroupId{"OrderGroupId"};
    Field<int> CrazyOrderGroupId{"CrazyOrderGroupId"};
    Field<int> LimitOrderlineGroupId{"LimitOrderlineGroupId"};
    Field<int> CandyGroupId{"CandyGroupId"};
    Field<int> WeekRewardGroupId{"WeekRewardGroupId"};
    Field<int> ClimbTowerGroupId{"ClimbTowerGroupId"};
    Field<int> RechargeLottery{"RechargeLottery"};
    Field<int> CoinSpin{"CoinSpin"};    // unused
    Field<int> TipReward{"TipReward"};  // 0 is off; 1 and 2 are the offer's modes
    Field<int> LuckyEggGroupId{"LuckyEggGroupId"};
    Field<int> EightFoldEnergy{"EightFoldEnergy"};  // unused
    Field<int> ClimbTowerState{"ClimbTowerState"};  // 0 is open
    Field<int> RvAdBalloonCd{"RvAdBalloonCd"};      // seconds between two checks for a balloon
};

// The limits and the reward of one rewarded-video placement.
struct RVAd {
    Field<int> Id{"Id"};
    Field<Ints> PlatformGroup{"PlatformGroup"};
    Field<Ints> SubUserGroup{"SubUserGroup"};
    Field<Ints> UserGroup{"UserGroup"};      // unused
    Field<Ints> UserTypeId{"UserTypeId"};    // local ad groups
    Field<Ints> MaxpayGroup{"MaxpayGroup"};  // unused
    Field<Ints> ActiveGroup{"ActiveGroup"};  // unused
    Field<std::string> PlaceId{"PlaceId"};
    Field<int> IfOpen{"IfOpen"};
    Field<int> ShowInterval{"ShowInterval"};  // seconds
    Field<int> LimitPerDay{"LimitPerDay"};
    Field<int> Bonus{"Bonus"};                                          // a Bonus row; 0 for none
    Field<int> SkipCD{"SkipCD"};                                        // unused
    Field<Ints> LimitPerDayCoeffect{"LimitPerDayCoeffect"};             // unused
    Field<int> WatchTimes{"WatchTimes"};                                // videos for one reward
    Field<Ints> Price_idex{"Price_idex"};                               // unused
    Field<int> SkipShowCount{"SkipShowCount"};                          // unused
    Field<int> ActiveInterAdsChange{"ActiveInterAdsChange"};            // 1: an active interstitial may stand in
    Field<int> IconSkeletonCD{"IconSkeletonCD"};                        // unused
    Field<std::string> ActiveInterAdsPlaceId{"ActiveInterAdsPlaceId"};  // "-1" for none
};

// The limits of one interstitial placement.
struct InterstitialAd {
    Field<int> Id{"Id"};
    Field<Ints> PlatformGroup{"PlatformGroup"};
    Field<Ints> SubUserGroup{"SubUserGroup"};
    Field<Ints> UserGroup{"UserGroup"};      // unused
    Field<Ints> MaxpayGroup{"MaxpayGroup"};  // unused
    Field<Ints> ActiveGroup{"ActiveGroup"};  // unused
    Field<Ints> UserTypeId{"UserTypeId"};    // local ad groups
    Field<std::string> PlaceId{"PlaceId"};
    Field<int> IfOpen{"IfOpen"};
    Field<int> Interval{"Interval"};  // unused
    Field<int> LimitPerDay{"LimitPerDay"};
    Field<int> TaskId{"TaskId"};          // unused
    Field<int> WatchTimes{"WatchTimes"};  // unused
    Field<int> IsActiveInterAds{"IsActiveInterAds"};
};

// What a rewarded video pays. The three lists are parallel.
struct Bonus {
    Field<int> Id{"Id"};
    Field<int> RewardFormat{"RewardFormat"};  // 0 all, 1 in turn, 2 by weight, 3 in turn and then by weight
    Field<int> RewardType{"RewardType"};      // unused
    Field<Ints> Rewardid{"Rewardid"};
    Field<Ints> Num{"Num"};
    Field<Ints> Weight{"Weight"};
};

// Values that hold for all segments.
struct Global {
    Field<int> Product_MinNum{"Product_MinNum"};
    Field<int> Product_MaxNum{"Product_MaxNum"};
};

// One condition by which the server assigns a user group. The client reads only GroupId.
struct Rules {
    Field<std::string> GroupName{"GroupName"};
    Field<int> GroupId{"GroupId"};
    Field<std::string> DataKey{"DataKey"};
    Field<std::string> Operator{"Operator"};
    Field<std::string> DataType{"DataType"};
    Field<std::string> DataValue{"DataValue"};
    Field<std::string> Desc{"Desc"};
};

}
