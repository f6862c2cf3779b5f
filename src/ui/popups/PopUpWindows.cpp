// The windows that the queue waits for after each automatic pop-up, besides those that open at once. A pop-up whose
// paths depend on a skin or a theme has no row here and names them with AutoPopUp::findUINames.
#include <algorithm>
#include <array>

#include "ui/popups/PopUpOrder.h"
#include "ui/windows/UINameConst.h"

namespace Game {
namespace PopUpWaits {
namespace {

using namespace UINameConst;

struct Row {
    std::string_view popUp;
    std::array<std::string_view, 5> windows;
};

constexpr Row rows[] = {
    // Account, rating, daily offers and gift packs
    {"UIPopupBindEmailController.CanShow", {UIPopupBindEmail}},
    {"UIPopupRateUsController.CanShowUI", {UIPopupRateUs, UIContactUs}},
    {"UIPopupLikeUsController.CanShowUI", {UIPopupLikeUs, UIPopupReward}},
    {"UIDailyRVController.CanShowUI", {UIDailyRV}},
    {"UINewDailyGiftController.CanShowUI", {UINewDailyGift, UIPopupReward}},
    {"UIPopupIcebreakingPackController.CanShowUI", {UIPopupIcebreakingPack, UIPopupReward}},
    {"UIPopupNewbieGiftController.CanShowUIBackHome", {UIPopupNewbieGift, UIPopupReward}},
    {"GiftBagProgressModel.CheckUnCollectTaskRewards", {UIPopupActivityUnCollectReward}},
    {"GiftBagProgressModel.CanShowUI", {UIPopupGiftBagProgressTask}},
    {"UIGiftBagLinkController.CanShowUI", {UIGiftBagLink}},
    {"Activity.GiftBagLinkTwo.UIGiftBagLinkController.CanShowUI", {UIGiftBagLinkTwo}},
    {"ChristmasGiftModel.CanShowUI", {UIPopupChristmasGiftPack, UIPopupReward}},
    {"CardPackModel.CanShowUI", {UIPopupCardPack}},
    {"DailyGiftModel.CanShowUI", {UIPopupDailyGiftPack, UIPopupReward}},
    {"MultipleGiftModel.CanShowUI", {UIPopupMultipleGift, UIPopupReward}},
    {"ContinueRechargeModel.CanShowEnterGame", {UIThreeDayStreakDeal, UIPopupReward}},
    {"ContinueRechargeModel.CanShowNewUnLock", {UIThreeDayStreakDeal, UIPopupReward}},
    {"ContinueRechargeModel.CanShowBuyAll", {UIThreeDayStreakDealBuyAll, UIPopupReward}},
    {"UIPopupMysteryGiftPackController.CanShowUI", {UIPopupMysteryGift, UIPopupReward}},
    {"Activity.OneAndOne.View.UIPopupOneAndOneController.CanShowUI", {UIPopupOneAndOne}},
    {"Activity.OneAndTwo.View.UIPopupOneAndOneController.CanShowUI", {UIPopupOneAndTwo}},
    {"Activity.OneAndThree.UIPopupOneAndOneController.CanShowUI", {UIPopupOneAndThree}},
    {"UIPopupOneAndFourController.CanShowUI", {UIPopupOneAndFour}},
    {"RechargeLotteryModel.CanShow", {UIRechargeLotteryMain, UIPopupReward}},
    {"WeekRewardModel.CanShowMainPanel", {UIPopupWeekRewardMain, UIPopupReward}},
    {"EnergyTorrentModel.CanShowUI", {UIPopupEnergyTorrentMain, UIPopupEnergyTorrentStart}},

    // Event start, end and daily pop-ups
    {"UIPopupNewbieRoomStartController.CanShowUI", {UIPopupNewbieRoomStart, UINewbieRoomMain}},
    {"NewbieRoomModel.SayGoodbye", {UINewbieRoomMain, UIPopupNewbieRoomEnd}},
    {"ButterflyWorkShopModel.CanShowUI", {UIButterflyWorkShopMain, UIPopupButterflyWorkShopStart}},
    {"MomentsLightModel.CanShowUI", {UIPopupMomentsLightFail}},
    {"StarJourneyModel.CanShowEndReward", {UIPopupStarJourney, UIPopupReward}},
    {"CoinCollectModel.CanShowUnCollectRewardsUI", {UIPopupActivityUnCollectReward}},
    {"CoinCollectModel.CanShowMainPopup", {UICoinCollectMain}},
    {"CoinCompetitionModel.CanShowUnCollectRewardsUI", {UICoinCompetitionMain}},
    {"CoinCompetitionModel.CanShowUI", {UICoinCompetitionStart, UICoinCompetitionMain}},
    {"UIDetectiveMainController.CanShowUI", {UIDetectiveStart, UIDetectiveMain}},
    {"UIPopupFishPondCleanupStartController.CanShowUI", {UIPopupFishPondCleanupStart, UIFishPondCleanupMain}},
    {"TreasureHuntModel.CanShowUI", {UIPopupTreasureHuntStart, UITreasureHuntMain, UIPopupReward}},
    {"GardenTreasureModel.CanShowUI", {UIPopupGardenTreasureStart, UIGardenTreasureMain}},
    {"LuckyGoldenEggModel.CanShowUI", {UIPopupLuckyGoldenEggStart, UILuckyGoldenEggMain, UIPopupReward}},
    {"UIPopupCatSwimmingEndController.CanShowUI", {UIPopupActivityUnCollectReward}},
    {"UICatSwimmingStartController.CanShowUI", {UICatSwimmingStart, UICatSwimmingMain}},
    {"CityExpressModel.CanShowUnCollectRewardsUI", {UICityExpressReward, UIPopupCityExpressEnd}},
    {"CityExpressModel.CanShowPreheatPopupEachDay", {UIPopupCityExpressPreview}},
    {"CityExpressModel.CanAutoShowStartPopup", {UIPopupCityExpressStart, UICityExpressMain}},
    {"FrenzyCardModel.CanShowJoin", {UIPopupFrenzyCard}},
    {"ComboPlayModel.CanShowJoin", {UIPopupComboPlayStart}},
    {"ComboPlayModel.CanShowJoinEnd", {UIPopupComboPlayEnd}},
    {"SurpriseBoxModel.CanShowJoinView", {UIPopupSurpriseBoxStart}},
    {"DayLoopModel.CanShowJoin", {UIDayloopMain}},
    {"StageRewardModel.CanShowUI", {UIPopupStageRewards}},
    {"CandyModel.CanShowGuide", {UIGuidePortrait, UIPopupCandyMain}},
    {"CandyModel.CanShowPopupEachDay", {UIPopupCandyMain, UICandyOpenBox, UIPopupReward}},
    {"CoinSpinModel.CanShowGuide", {UIPopupCoinSpinStart, UICoinSpinMain}},
    {"CoinSpinModel.CanShowPopupEachDay", {UIPopupCoinSpinStart, UICoinSpinMain, UICoinSpinOpenBox, UIPopupReward}},
    {"BubbleSaleActivityModel.CanShowUI", {UIPopupBubbleSale, UIPopupReward}},
    {"EightFoldEnergyModel.CanShowJoinPanel", {UIPopupEnergyTorrentMainX8}},
    {"CrazeOrderModel.CanShowJoin", {UICrazeOrderMain}},
    {"LimitTimeOrderModel.CanShowJoin", {UIPopupLimitedTimeOrder}},
    {"LimitOrderLineModel.CanShowJoin", {UIPopupLimitOrder}},

    // Fish culture and the recover-coin event
    {"FishCultureModel.CanShowFinishPopup", {UIFishCultureMain}},
    {"FishCultureModel.CanShowPreheatPopupEachDay", {UIPopupFishCulturePreview}},
    {"FishCultureModel.CanShowGuide", {UIGuidePortrait, UIFishCultureMain}},
    {"FishCultureModel.CanShowStartPopup", {UIFishCultureMain}},
    {"FishCultureModel.TimeCheckGetReward", {UIFishCultureMain, UIPopupReward}},

    // Leader boards
    {"DetectiveLeaderBoardModel.CanShowUnCollectRewardsUI", {UIWaiting, UIDetectiveLeaderBoardMain}},
    {"CatSwimmingLeaderBoardModel.CanShowUnCollectRewardsUI", {UIWaiting, UICatSwimmingLeaderBoardMain}},
    {"CarRacingLeaderBoardModel.CanShowUnCollectRewardsUI", {UIWaiting, UIBalloonRacingLeaderBoardMain}},
    {"MoleBurrowingLeaderBoardModel.CanShowUnCollectRewardsUI", {UIWaiting, UIMoleBurrowingLeaderBoardMain}},
    {"CoinRaceLeaderBoardModel.CanShowUnCollectRewardsUI", {UIWaiting, UICoinRaceRacingLeaderBoardMain}},
    {"FishCultureLeaderBoardModel.CanShowUnCollectRewardsUI", {UIWaiting, UIFishCultureBoardMain}},
    {"CarRacingLeaderBoardModel.CanShowFirstEnter", {UIBalloonRacingLeaderBoardMain}},
    {"MoleBurrowingLeaderBoardModel.CanShowFirstEnter", {UIMoleBurrowingLeaderBoardMain}},

    // Races
    {"CarRacingModel.CanShowJoinRacing",
     {UIBalloonRacingStart, UIBalloonRacingMain, UIBalloonRacingReward, UIBalloonRacingOpenBox}},
    {"MoleBurrowingRacingModel.CanShowJoinRacing",
     {UIMoleBurrowingRacingStart, UIMoleBurrowingRacingMain, UIMoleBurrowingRacingOpenBox}},
    {"CoinRaceRacingModel.CanShowJoinRacing", {UICoinRaceRacingStart, UICoinRaceRacingMain, UICoinRaceRacingOpenBox}},
    {"SoloRacingModel.CanShowJoinRacing", {UISoloRacingStart, UISoloRacingMain, UIPopupReward}},
    {"EnergyRaceModel.CanShowJoinRacing",
     {UIEnergyRaceMain, UIEnergyRaceOpenBox, UIPopupEnergyRaceFail, UIPopupEnergyRaceStart}},
    {"OrderRacingModel.CanShowJoinRacing",
     {UIOrderRacingMain, UIOrderRacingOpenBox, UIOrderRacingFail, UIOrderRacingStart}},
    {"SoloRacingModel.CanShowEnd", {UISoloRacingEnd}},
    {"OrderRacingModel.CanShowEnd", {UIOrderRacingEnd}},
    {"LimitOrderLineModel.SayGoodbye", {UIPopupLimitOrder}},
    {"CrazeOrderModel.SayGoodbye", {UICrazeOrderMain}},
    {"ButterflyWorkShopModel.SayGoodbye", {UIPopupButterflyWorkShopEnd}},
    {"FishPondCleanupModel.SayGoodbye", {UIPopupFishPondCleanupEnd}},
    {"TreasureHuntModel.SayGoodbye", {"Activity/TreasureHunt/UIPopupTreasureHuntEnd"}},
    {"LuckyGoldenEggModel.SayGoodbye", {"Activity/LuckyGoldenEgg/UIPopupLuckyGoldenEggEnd"}},
    {"GardenTreasureModel.SayGoodbye", {"Activity/GardenTreasure/UIPopupGardenTreasureEnd"}},
    {"CoinSpinModel.SayGoodbye", {"Activity/CoinSpin/UIPopupCoinSpinEnd"}},
    {"CarRacingModel.TimeCheckRacingEnding",
     {UIBalloonRacingMain, UIBalloonRacingFail, UIBalloonRacingReward, UIBalloonRacingOpenBox, UIBalloonRacingStart}},
    {"MoleBurrowingRacingModel.TimeCheckRacingEnding",
     {UIMoleBurrowingRacingMain, UIMoleBurrowingRacingFail, UIMoleBurrowingRacingOpenBox, UIMoleBurrowingRacingStart}},
    {"EnergyRaceModel.TimeCheckRacingEnding",
     {UIEnergyRaceMain, UIEnergyRaceOpenBox, UIPopupEnergyRaceFail, UIPopupEnergyRaceStart, UIPopupEnergyRaceEnd}},
    {"EnergyRaceModel.CanShowEnd",
     {UIEnergyRaceMain, UIEnergyRaceOpenBox, UIPopupEnergyRaceFail, UIPopupEnergyRaceStart, UIPopupEnergyRaceEnd}},
    {"CoinRaceRacingModel.TimeCheckRacingEnding",
     {UICoinRaceRacingMain, UICoinRaceRacingFail, UICoinRaceRacingOpenBox, UICoinRaceRacingStart}},
    {"SoloRacingModel.TimeCheckRacingEnding", {UISoloRacingMain, UISoloRacingFail, UIPopupReward, UISoloRacingStart}},
    {"OrderRacingModel.TimeCheckRacingEnding",
     {UIOrderRacingMain, UIOrderRacingOpenBox, UIOrderRacingFail, UIOrderRacingStart}},
    {"DayLoopModel.CanPopReward", {UIDayloopMain, UIPopupReward}},

    // Battle pass copies
    {"Activity.BattlePass_1.BattlePassModel.CanShowRefresh", {UIPopupBattlePassRefresh, UIBattlePassReward}},
    {"Activity.BattlePass_1.BattlePassModel.CheckActivityEnd",
     {UIPopupBattlePassEnd, UIPopupBattlePassEndBuy, UIPopupReward}},
    {"Activity.BattlePass_1.UIPopupBattlePassRefreshController.CanShow",
     {UIPopupBattlePassRefresh, UIBattlePassReward}},
    {"Activity.BattlePass_1.BattlePassModel.CanShow", {UIPopupBattlePassStart, UIBattlePassMain}},
    {"Activity.BattlePass_3.BattlePassModel.CanShowRefresh", {UIPopupBattlePass3Refresh, UIBattlePass3Reward}},
    {"Activity.BattlePass_3.BattlePassModel.CheckActivityEnd",
     {UIPopupBattlePass3End, UIPopupBattlePass3EndBuy, UIPopupReward}},
    {"Activity.BattlePass_3.UIPopupBattlePassRefreshController.CanShow",
     {UIPopupBattlePass3Refresh, UIBattlePass3Reward}},
    {"Activity.BattlePass_3.BattlePassModel.CanShow", {UIPopupBattlePass3Start, UIBattlePass3Main}},
    {"Activity.BattlePass_4.BattlePassModel.CanShowRefresh", {UIPopupBattlePass4Refresh, UIBattlePass4Reward}},
    {"Activity.BattlePass_4.BattlePassModel.CheckActivityEnd",
     {UIPopupBattlePass4End, UIPopupBattlePass4EndBuy, UIPopupReward}},
    {"Activity.BattlePass_4.UIPopupBattlePassRefreshController.CanShow",
     {UIPopupBattlePass4Refresh, UIBattlePass4Reward}},
    {"Activity.BattlePass_4.BattlePassModel.CanShow", {UIPopupBattlePass4Start, UIBattlePass4Main}},
    {"Activity.BattlePass_5.BattlePassModel.CanShowRefresh", {UIPopupBattlePass5Refresh, UIBattlePass5Reward}},
    {"Activity.BattlePass_5.BattlePassModel.CheckActivityEnd",
     {UIPopupBattlePass5End, UIPopupBattlePass5EndBuy, UIPopupReward}},
    {"Activity.BattlePass_5.UIPopupBattlePassRefreshController.CanShow",
     {UIPopupBattlePass5Refresh, UIBattlePass5Reward}},
    {"Activity.BattlePass_5.BattlePassModel.CanShow", {UIPopupBattlePass5Start, UIBattlePass5Main}},

    // Summer watermelon copies
    {"SummerWatermelonModel.CanShowUnCollectRewardsUI", {UIPopupSummerWatermelonEnd, UIPopupActivityUnCollectReward}},
    {"SummerWatermelonModel.CanShowStartView", {UIPopupSummerWatermelonStart, UIPopupSummerWatermelonMain}},
    {"SummerWatermelonModel.CanShowPackagePopupEachDay",
     {UIPopupSummerWatermelonGift, UIPopupReward, UIPopupSummerWatermelonMain}},
    {"Activity.SummerWatermelonTwo.SummerWatermelonModel.CanShowUnCollectRewardsUI",
     {UIPopupSummerWatermelonTwoEnd, UIPopupActivityUnCollectReward}},
    {"Activity.SummerWatermelonTwo.SummerWatermelonModel.CanShowStartView",
     {UIPopupSummerWatermelonTwoStart, UIPopupSummerWatermelonTwoMain}},
    {"Activity.SummerWatermelonTwo.SummerWatermelonModel.CanShowPackagePopupEachDay",
     {UIPopupSummerWatermelonTwoGift, UIPopupReward, UIPopupSummerWatermelonTwoMain}},
    {"Activity.SummerWatermelon_3.SummerWatermelonModel.CanShowUnCollectRewardsUI",
     {UIPopupSummerWatermelonThreeEnd, UIPopupActivityUnCollectReward}},
    {"Activity.SummerWatermelon_3.SummerWatermelonModel.CanShowStartView",
     {UIPopupSummerWatermelonThreeStart, UIPopupSummerWatermelonThreeMain}},
    {"Activity.SummerWatermelon_3.SummerWatermelonModel.CanShowPackagePopupEachDay",
     {UIPopupSummerWatermelonThreeGift, UIPopupSummerWatermelonOneAndOne, UIPopupReward,
      UIPopupSummerWatermelonThreeMain}},
    {"Activity.SummerWatermelon_4.SummerWatermelonModel.CanShowUnCollectRewardsUI",
     {UIPopupSummerWatermelonFourEnd, UIPopupActivityUnCollectReward}},
    {"Activity.SummerWatermelon_4.SummerWatermelonModel.CanShowStartView",
     {UIPopupSummerWatermelonFourStart, UIPopupSummerWatermelonFourMain}},
    {"Activity.SummerWatermelon_4.SummerWatermelonModel.CanShowPackagePopupEachDay",
     {UIPopupSummerWatermelonFourGift, UIPopupReward, UIPopupSummerWatermelonFourMain}},
    {"Activity.SummerWatermelon_6.SummerWatermelonModel.CanShowUnCollectRewardsUI",
     {UIPopupSummerWatermelonSixEnd, UIPopupActivityUnCollectReward}},
    {"Activity.SummerWatermelon_6.SummerWatermelonModel.CanShowStartView",
     {UIPopupSummerWatermelonSixStart, UIPopupSummerWatermelonSixMain}},
    {"Activity.SummerWatermelon_6.SummerWatermelonModel.CanShowPackagePopupEachDay",
     {UIPopupSummerWatermelonSixGift, UIPopupReward, UIPopupSummerWatermelonSixMain}},
    {"Activity.SummerWatermelon_5.SummerWatermelonModel.CanShowUnCollectRewardsUI",
     {UIPopupSummerWatermelonFiveEnd, UIPopupActivityUnCollectReward}},
    {"Activity.SummerWatermelon_5.SummerWatermelonModel.CanShowStartView",
     {UIPopupSummerWatermelonFiveStart, UIPopupSummerWatermelonFiveMain}},
    {"Activity.SummerWatermelon_5.SummerWatermelonModel.CanShowPackagePopupEachDay",
     {UIPopupSummerWatermelonFiveGift, UIPopupSummerWatermelonFiveOneAndOne, UIPopupReward,
      UIPopupSummerWatermelonFiveMain}},
};

}
}

std::vector<std::string> PopUpWindows(std::string_view popUp) {
    const auto* row = std::ranges::find(PopUpWaits::rows, popUp, &PopUpWaits::Row::popUp);
    if (row == std::end(PopUpWaits::rows)) return {};
    return {row->windows.begin(), std::ranges::find(row->windows, std::string_view())};
}

}
