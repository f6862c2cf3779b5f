#include "ui/popups/PopUpOrder.h"

#include <algorithm>
#include <span>

namespace Game {

namespace {

// A moment shows only a few pop-ups, so earlier names win. The lists for login and for coming home differ only
// slightly.
constexpr std::string_view home[] = {
    "UIPopupBindEmailController.CanShow",
    "UIPopupRateUsController.CanShowUI",
    "UIPopupNewbieRoomStartController.CanShowUI",
    "NewbieRoomModel.SayGoodbye",
    "ThemeDecorationModel.CanShowStartPopup",
    "CardCollectionActivityModel.CanShowStart",
    "Activity.BattlePass_1.BattlePassModel.CanShowRefresh",
    "Activity.BattlePass_1.BattlePassModel.CheckActivityEnd",
    "Activity.BattlePass_1.UIPopupBattlePassRefreshController.CanShow",
    "Activity.BattlePass_1.BattlePassModel.CanShow",
    "Activity.BattlePass_3.BattlePassModel.CanShowRefresh",
    "Activity.BattlePass_3.BattlePassModel.CheckActivityEnd",
    "Activity.BattlePass_3.UIPopupBattlePassRefreshController.CanShow",
    "Activity.BattlePass_3.BattlePassModel.CanShow",
    "Activity.BattlePass_4.BattlePassModel.CanShowRefresh",
    "Activity.BattlePass_4.BattlePassModel.CheckActivityEnd",
    "Activity.BattlePass_4.UIPopupBattlePassRefreshController.CanShow",
    "Activity.BattlePass_4.BattlePassModel.CanShow",
    "Activity.BattlePass_5.BattlePassModel.CanShowRefresh",
    "Activity.BattlePass_5.BattlePassModel.CheckActivityEnd",
    "Activity.BattlePass_5.UIPopupBattlePassRefreshController.CanShow",
    "Activity.BattlePass_5.BattlePassModel.CanShow",
    "CoinCollectModel.CanShowUnCollectRewardsUI",
    "CoinCollectModel.CanShowMainPopup",
    "CoinCompetitionModel.CanShowUnCollectRewardsUI",
    "CoinCompetitionModel.CanShowUI",
    "DetectiveLeaderBoardModel.CanShowUnCollectRewardsUI",
    "UIDetectiveMainController.CanShowUI",
    "UIPopupFishPondCleanupStartController.CanShowUI",
    "FishPondCleanupModel.SayGoodbye",
    "CatSwimmingLeaderBoardModel.CanShowUnCollectRewardsUI",
    "UIPopupCatSwimmingEndController.CanShowUI",
    "UICatSwimmingStartController.CanShowUI",
    "CityExpressModel.CanShowUnCollectRewardsUI",
    "CityExpressModel.CanShowPreheatPopupEachDay",
    "CityExpressModel.CanAutoShowStartPopup",
    "MomentsLightModel.CanShowUI",
    "ButterflyWorkShopModel.CanShowUI",
    "ButterflyWorkShopModel.SayGoodbye",
    "RecoverCoinModel.CanShowUnCollectRewardsUI",
    "RecoverCoinModel.CanShowNewNodeTipUI",
    "RecoverCoinModel.CanShowAllNodeFinishUI",
    "RecoverCoinModel.CanShowActivityStartUI",
    "RecoverCoinModel.CanShowMainUIPerDay",
    "TreasureHuntModel.CanShowUI",
    "TreasureHuntModel.SayGoodbye",
    "GardenTreasureModel.CanShowUI",
    "GardenTreasureModel.SayGoodbye",
    "GiftBagProgressModel.CheckUnCollectTaskRewards",
    "CarRacingModel.CanShowJoinRacing",
    "CarRacingLeaderBoardModel.CanShowUnCollectRewardsUI",
    "MoleBurrowingRacingModel.CanShowJoinRacing",
    "MoleBurrowingLeaderBoardModel.CanShowUnCollectRewardsUI",
    "SummerWatermelonModel.CanShowUnCollectRewardsUI",
    "SummerWatermelonModel.CanShowStartView",
    "Activity.SummerWatermelonTwo.SummerWatermelonModel.CanShowUnCollectRewardsUI",
    "Activity.SummerWatermelonTwo.SummerWatermelonModel.CanShowStartView",
    "Activity.SummerWatermelon_3.SummerWatermelonModel.CanShowUnCollectRewardsUI",
    "Activity.SummerWatermelon_3.SummerWatermelonModel.CanShowStartView",
    "Activity.SummerWatermelon_4.SummerWatermelonModel.CanShowUnCollectRewardsUI",
    "Activity.SummerWatermelon_4.SummerWatermelonModel.CanShowStartView",
    "Activity.SummerWatermelon_6.SummerWatermelonModel.CanShowUnCollectRewardsUI",
    "Activity.SummerWatermelon_6.SummerWatermelonModel.CanShowStartView",
    "Activity.SummerWatermelon_5.SummerWatermelonModel.CanShowUnCollectRewardsUI",
    "Activity.SummerWatermelon_5.SummerWatermelonModel.CanShowStartView",
    "FrenzyCardModel.CanShowJoin",
    "ComboPlayModel.CanShowJoin",
    "ComboPlayModel.CanShowJoinEnd",
    "SurpriseBoxModel.CanShowJoinView",
    "CoinRaceRacingModel.CanShowJoinRacing",
    "CoinRaceLeaderBoardModel.CanShowUnCollectRewardsUI",
    "SoloRacingModel.CanShowJoinRacing",
    "SoloRacingModel.CanShowEnd",
    "DayLoopModel.CanPopReward",
    "DayLoopModel.CanShowJoin",
    "EnergyRaceModel.TimeCheckRacingEnding",
    "EnergyRaceModel.CanShowJoinRacing",
    "FishCultureModel.TimeCheckGetReward",
    "OrderRacingModel.CanShowJoinRacing",
    "OrderRacingModel.CanShowEnd",
    "LimitOrderLineModel.SayGoodbye",
    "CrazeOrderModel.SayGoodbye",
    "StageRewardModel.CanShowUI",
    "FishCultureLeaderBoardModel.CanShowUnCollectRewardsUI",
    "FishCultureModel.CanShowFinishPopup",
    "FishCultureModel.CanShowPreheatPopupEachDay",
    "FishCultureModel.CanShowGuide",
    "FishCultureModel.CanShowStartPopup",
    "CandyModel.CanShowGuide",
    "CandyModel.CanShowPopupEachDay",
    "CoinSpinModel.CanShowGuide",
    "CoinSpinModel.CanShowPopupEachDay",
    "CoinSpinModel.SayGoodbye",
    "LuckyGoldenEggModel.CanShowUI",
    "LuckyGoldenEggModel.SayGoodbye",
    "EightFoldEnergyModel.CanShowJoinPanel",

    // Offers
    "UIPopupMysteryGiftPackController.CanShowUI",
    "UINewDailyGiftController.CanShowUI",  // before that, it has no icon
    "UIPopupIcebreakingPackController.CanShowUI",
    "Activity.OneAndOne.View.UIPopupOneAndOneController.CanShowUI",
    "Activity.OneAndTwo.View.UIPopupOneAndOneController.CanShowUI",
    "Activity.OneAndThree.UIPopupOneAndOneController.CanShowUI",
    "UIPopupOneAndFourController.CanShowUI",
    "ChristmasGiftModel.CanShowUI",
    "UIPopupNewbieGiftController.CanShowUIBackHome",
    "GiftBagProgressModel.CanShowUI",
    "UIGiftBagLinkController.CanShowUI",
    "Activity.GiftBagLinkTwo.UIGiftBagLinkController.CanShowUI",
    "SummerWatermelonModel.CanShowPackagePopupEachDay",
    "Activity.SummerWatermelonTwo.SummerWatermelonModel.CanShowPackagePopupEachDay",
    "Activity.SummerWatermelon_3.SummerWatermelonModel.CanShowPackagePopupEachDay",
    "Activity.SummerWatermelon_4.SummerWatermelonModel.CanShowPackagePopupEachDay",
    "Activity.SummerWatermelon_6.SummerWatermelonModel.CanShowPackagePopupEachDay",
    "Activity.SummerWatermelon_5.SummerWatermelonModel.CanShowPackagePopupEachDay",
    "CardPackModel.CanShowUI",
    "RechargeLotteryModel.CanShow",
    "WeekRewardModel.CanShowMainPanel",
    "DailyGiftModel.CanShowUI",
    "BubbleSaleActivityModel.CanShowUI",
    "MultipleGiftModel.CanShowUI",
    "ContinueRechargeModel.CanShowEnterGame",
    "ContinueRechargeModel.CanShowNewUnLock",
    "ContinueRechargeModel.CanShowBuyAll",
    "UIDailyRVController.CanShowUI",  // it is there every day

    "UIPopupLikeUsController.CanShowUI",
};
constexpr std::string_view onlyAtLogin[] = {"CoinCollectModel.CanShowUnCollectRewardsUI",
                                            "CoinCollectModel.CanShowMainPopup"};
constexpr std::string_view onlyBackHome[] = {
    "UIPopupMysteryGiftPackController.CanShowUI", "UIPopupRateUsController.CanShowUI", "UIDailyRVController.CanShowUI",
    "EightFoldEnergyModel.CanShowJoinPanel", "UIPopupLikeUsController.CanShowUI"};
constexpr std::string_view enterGame[] = {
    "EnergyTorrentModel.CanShowUI",
    "LimitTimeOrderModel.CanShowJoin",
    "UIPopupFishPondCleanupStartController.CanShowUI",
    "CatSwimmingLeaderBoardModel.CanShowUnCollectRewardsUI",
    "UIPopupCatSwimmingEndController.CanShowUI",
    "UICatSwimmingStartController.CanShowUI",
    "LimitOrderLineModel.CanShowJoin",
    "CrazeOrderModel.CanShowJoin",
    "StarJourneyModel.CanShowEndReward",
    "CarRacingModel.CanShowJoinRacing",
    "CarRacingLeaderBoardModel.CanShowUnCollectRewardsUI",
    "MoleBurrowingRacingModel.CanShowJoinRacing",
    "MoleBurrowingLeaderBoardModel.CanShowUnCollectRewardsUI",
    "ComboPlayModel.CanShowJoin",
    "ComboPlayModel.CanShowJoinEnd",
    "SurpriseBoxModel.CanShowJoinView",
    "DayLoopModel.CanShowJoin",
    "CoinRaceRacingModel.CanShowJoinRacing",
    "CoinRaceLeaderBoardModel.CanShowUnCollectRewardsUI",
    "SoloRacingModel.CanShowJoinRacing",
    "SoloRacingModel.CanShowEnd",
    "EnergyRaceModel.CanShowJoinRacing",
    "OrderRacingModel.CanShowJoinRacing",
    "OrderRacingModel.CanShowEnd",
    "Activity.SummerWatermelon_4.SummerWatermelonModel.CanShowUnCollectRewardsUI",
    "Activity.SummerWatermelon_4.SummerWatermelonModel.CanShowStartView",
    "Activity.SummerWatermelon_6.SummerWatermelonModel.CanShowUnCollectRewardsUI",
    "Activity.SummerWatermelon_6.SummerWatermelonModel.CanShowStartView",
    "EightFoldEnergyModel.CanShowJoinPanel",

    // Offers
    "Activity.SummerWatermelon_4.SummerWatermelonModel.CanShowPackagePopupEachDay",
    "Activity.SummerWatermelon_6.SummerWatermelonModel.CanShowPackagePopupEachDay",
    "BubbleSaleActivityModel.CanShowUI",
};
constexpr std::string_view levelUp[] = {
    "UIPopupBindEmailController.CanShow",
    "CardCollectionActivityModel.CanShowStart",
    "Activity.BattlePass_1.BattlePassModel.CanShowRefresh",
    "Activity.BattlePass_1.BattlePassModel.CheckActivityEnd",
    "Activity.BattlePass_1.UIPopupBattlePassRefreshController.CanShow",
    "Activity.BattlePass_1.BattlePassModel.CanShow",
    "Activity.BattlePass_3.BattlePassModel.CanShowRefresh",
    "Activity.BattlePass_3.BattlePassModel.CheckActivityEnd",
    "Activity.BattlePass_3.UIPopupBattlePassRefreshController.CanShow",
    "Activity.BattlePass_3.BattlePassModel.CanShow",
    "Activity.BattlePass_4.BattlePassModel.CanShowRefresh",
    "Activity.BattlePass_4.BattlePassModel.CheckActivityEnd",
    "Activity.BattlePass_4.UIPopupBattlePassRefreshController.CanShow",
    "Activity.BattlePass_4.BattlePassModel.CanShow",
    "Activity.BattlePass_5.BattlePassModel.CanShowRefresh",
    "Activity.BattlePass_5.BattlePassModel.CheckActivityEnd",
    "Activity.BattlePass_5.UIPopupBattlePassRefreshController.CanShow",
    "Activity.BattlePass_5.BattlePassModel.CanShow",
    "UIPopupNewbieRoomStartController.CanShowUI",

    // Offers
    "UIPopupIcebreakingPackController.CanShowUI",
};
constexpr std::string_view taskFinish[] = {
    "UIPopupMysteryGiftPackController.CanShowUI",
};
constexpr std::string_view gameTimeCheck[] = {
    "CarRacingModel.TimeCheckRacingEnding",
    "MoleBurrowingRacingModel.TimeCheckRacingEnding",
    "EnergyRaceModel.TimeCheckRacingEnding",
    "EnergyRaceModel.CanShowEnd",
    "CoinRaceRacingModel.TimeCheckRacingEnding",
    "SoloRacingModel.TimeCheckRacingEnding",
    "DayLoopModel.CanPopReward",
    "CarRacingLeaderBoardModel.CanShowFirstEnter",
    "MoleBurrowingLeaderBoardModel.CanShowFirstEnter",
    "OrderRacingModel.TimeCheckRacingEnding",
    "FishCultureModel.TimeCheckGetReward",
    "EightFoldEnergyModel.CanShowJoinPanel",
};

// An icon leads to all other events, also for who has said no or has not been asked. The league, which comes every
// week, is no such loss.
constexpr std::string_view waysIn[] = {
    "LimitTimeOrderModel.CanShowJoin",
    "CrazeOrderModel.CanShowJoin",
    "LimitOrderLineModel.CanShowJoin",
    "ComboPlayModel.CanShowJoin",
    "SurpriseBoxModel.CanShowJoinView",
    "DayLoopModel.CanShowJoin",
    "EightFoldEnergyModel.CanShowJoinPanel",
    "SummerWatermelonModel.CanShowStartView",
    "Activity.SummerWatermelonTwo.SummerWatermelonModel.CanShowStartView",
    "Activity.SummerWatermelon_3.SummerWatermelonModel.CanShowStartView",
    "Activity.SummerWatermelon_4.SummerWatermelonModel.CanShowStartView",
    "Activity.SummerWatermelon_6.SummerWatermelonModel.CanShowStartView",
    "Activity.SummerWatermelon_5.SummerWatermelonModel.CanShowStartView",
};

using Order = std::vector<std::string_view>;

Order Without(std::span<const std::string_view> others, std::span<const std::string_view> all) {
    Order order;
    std::ranges::copy_if(all, std::back_inserter(order),
                         [&](auto name) { return std::ranges::find(others, name) == others.end(); });
    return order;
}

// What the player would miss for good comes before what comes again tomorrow.
Order WaysInFirst(Order order) {
    std::ranges::stable_partition(order, [](auto name) { return std::ranges::count(waysIn, name) > 0; });
    return order;
}

}

std::span<const std::string_view> WaysIn() {
    return waysIn;
}

const std::vector<std::string_view>& PopUpOrder(AutoPopUpUIQueue::AutoType moment) {
    static const Order lists[] = {WaysInFirst(Without(onlyBackHome, home)),
                                  WaysInFirst(Without({}, enterGame)),
                                  Without({}, levelUp),
                                  WaysInFirst(Without(onlyAtLogin, home)),
                                  Without({}, taskFinish),
                                  Without({}, gameTimeCheck)};
    return lists[static_cast<int>(moment)];
}

}
