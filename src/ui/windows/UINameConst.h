/*
 * Names the window paths at compile time, so that a misspelt identifier fails to build instead of
 * becoming an unknown path at run time. The values are the string keys that UIManager takes: a
 * window class is registered under a path, and opening, finding and closing by path take the same
 * text again. Nothing here creates a window or shows that a class is registered for a path.
 * Identifier and view name agree in many entries but not in all, so go by the string when looking
 * for a view. The constants hold no state and need no set-up order.
 */
#pragma once
// The paths by which windows are known. A window's view lies at "Prefabs/" + path.
#include <string_view>

namespace Game::UINameConst {

// The identifier says BalloonRacing, but the views of Main, Start and Fail are called SpeedRace.
// Only the string takes part in a lookup, so renaming an identifier changes nothing at run time,
// while changing a string means moving the view as well. Being inline, each constant is one object
// shared by all source files that include the header. It views a string literal, which lives as
// long as the program, so a stored copy of the view does not dangle.
inline constexpr std::string_view UIBalloonRacingMain = "Activity/BalloonRacing/UISpeedRaceMain";
inline constexpr std::string_view UIBalloonRacingStart = "Activity/BalloonRacing/UIPopupSpeedRaceStart";
inline constexpr std::string_view UIBalloonRacingFail = "Activity/BalloonRacing/UIPopupSpeedRaceFail";
inline constexpr std::string_view UIBalloonRacingOpenBox = "Activity/BalloonRacing/UIBalloonRacingOpenBox";
inline constexpr std::string_view UIBalloonRacingReward = "Activity/BalloonRacing/UIBalloonRacingReward";
inline constexpr std::string_view UIBalloonRacingLeaderBoardMain =
    "Activity/BalloonRacing/UIBalloonRacingLeaderBoardMain";
// Here the identifier says SpeedRace too, so a code search for UIBalloonRacing misses this entry.
// Search for the folder "Activity/BalloonRacing/" to get the whole group.
inline constexpr std::string_view UIPopupSpeedRaceWinning = "Activity/BalloonRacing/UIPopupSpeedRaceWinning";
inline constexpr std::string_view UIPopupBubbleSale = "Activity/BubbleSale/UIPopupBubbleSale";
inline constexpr std::string_view UIButterflyWorkShopMain = "Activity/ButterflyWorkShop/UIButterflyWorkShopMain";
inline constexpr std::string_view UIPopupButterflyWorkShopStart =
    "Activity/ButterflyWorkShop/UIPopupButterflyWorkShopStart";
inline constexpr std::string_view UIPopupButterflyWorkShopEnd =
    "Activity/ButterflyWorkShop/UIPopupButterflyWorkShopEnd";
inline constexpr std::string_view UIButterflyWorkShopHelp = "Activity/ButterflyWorkShop/UIButterflyWorkShopHelp";
// Easily mistaken for UIButterflyWorkShopMain above. It is a separate path and therefore a
// separate window with its own cached instance; closing or finding one by path does not reach the
// other.
inline constexpr std::string_view UIPopupButterflyWorkShop = "Activity/ButterflyWorkShop/UIPopupButterflyWorkShop";
// The identifier and the view name both say WorkTip, without Shop, although the folder is still
// ButterflyWorkShop.
inline constexpr std::string_view UIPopupButterflyWorkTip = "Activity/ButterflyWorkShop/UIPopupButterflyWorkTip";
// This Main carries the UIPopup prefix, while UICatSwimmingMain and others do not. The prefix is
// no setting: OpenUnregisteredWindow, for one, takes layer and type as arguments of their own,
// with the defaults Tips and PopupTip whatever the path is called.
inline constexpr std::string_view UIPopupCandyMain = "Activity/Candy/UIPopupCandyMain";
inline constexpr std::string_view UIPopupCandyHelp = "Activity/Candy/UIPopupCandyHelp";
inline constexpr std::string_view UICandyOpenBox = "Activity/Candy/UICandyOpenBox";
inline constexpr std::string_view UIPopupCandyRounds = "Activity/Candy/UIPopupCandyRounds";
inline constexpr std::string_view UIPopupCardPack = "Activity/CardPack/UIPopupCardPack";
inline constexpr std::string_view UICatSwimmingStart = "Activity/CatSwimming/UICatSwimmingStart";
inline constexpr std::string_view UICatSwimmingMain = "Activity/CatSwimming/UICatSwimmingMain";
inline constexpr std::string_view UICatSwimmingHelp = "Activity/CatSwimming/UICatSwimmingHelp";
// The leaderboard has its own path beside UICatSwimmingMain, so both can be shown at once. Opening
// this one leaves the main window open, and a caller that wants only one of them on screen has to
// close the other itself.
inline constexpr std::string_view UICatSwimmingLeaderBoardMain = "Activity/CatSwimming/UICatSwimmingLeaderBoardMain";
inline constexpr std::string_view UIPopupChristmasGiftPack = "Activity/ChristmasGift/UIPopupChristmasGiftPack";
inline constexpr std::string_view UIPopupCityExpressEnd = "Activity/CityExpress/UIPopupCityExpressEnd";
inline constexpr std::string_view UIPopupCityExpressPreview = "Activity/CityExpress/UIPopupCityExpressPreview";
inline constexpr std::string_view UIPopupCityExpressStart = "Activity/CityExpress/UIPopupCityExpressStart";
inline constexpr std::string_view UICityExpressMain = "Activity/CityExpress/UICityExpressMain";
inline constexpr std::string_view UICityExpressOpenBox = "Activity/CityExpress/UICityExpressOpenBox";
inline constexpr std::string_view UICityExpressReward = "Activity/CityExpress/UICityExpressReward";
inline constexpr std::string_view UICoinCollectMain = "Activity/CoinCollect/UICoinCollectMain";
inline constexpr std::string_view UICoinCollectTaskCompleted = "Activity/CoinCollect/UICoinCollectTaskCompleted";
inline constexpr std::string_view UICoinCompetitionMain = "Activity/CoinCompetition/UICoinCompetitionMain";
inline constexpr std::string_view UICoinCompetitionStart = "Activity/CoinCompetition/UICoinCompetitionStart";
// The identifier writes CoinRace, the path Coinrace with a small r, in the folder as well as in
// the view name. UIManager's maps compare keys exactly, so a literal typed as
// "Activity/CoinRaceRacing/UICoinRaceRacingMain" is a different key and finds nothing registered
// under this one.
inline constexpr std::string_view UICoinRaceRacingMain = "Activity/CoinraceRacing/UICoinraceRacingMain";
// Start, Fail and End have UIPopup in the view name but not in the identifier; Main, OpenBox and
// LeaderBoardMain have it in neither. The path can therefore not be built from the identifier by a
// fixed rule.
inline constexpr std::string_view UICoinRaceRacingStart = "Activity/CoinraceRacing/UIPopupCoinraceRacingStart";
inline constexpr std::string_view UICoinRaceRacingFail = "Activity/CoinraceRacing/UIPopupCoinraceRacingFail";
inline constexpr std::string_view UICoinRaceRacingOpenBox = "Activity/CoinraceRacing/UICoinraceRacingOpenBox";
inline constexpr std::string_view UICoinRaceRacingEnd = "Activity/CoinraceRacing/UIPopupCoinraceRacingEnd";
inline constexpr std::string_view UICoinRaceRacingLeaderBoardMain =
    "Activity/CoinraceRacing/UICoinraceRacingLeaderBoardMain";
inline constexpr std::string_view UIPopupCoinSpinStart = "Activity/CoinSpin/UIPopupCoinSpinStart";
inline constexpr std::string_view UICoinSpinMain = "Activity/CoinSpin/UICoinSpinMain";
inline constexpr std::string_view UICoinSpinOpenBox = "Activity/CoinSpin/UICoinSpinOpenBox";
// Spint is spelled this way in the view name too. Correcting only the string would point to a view
// that does not lie there, so the string and the view have to change together.
inline constexpr std::string_view UICoinSpintHelp = "Activity/CoinSpin/UICoinSpintHelp";
inline constexpr std::string_view UIPopupComboPlayStart = "Activity/ComboPlay/UIPopupComboPlayStart";
inline constexpr std::string_view UIPopupComboPlayEnd = "Activity/ComboPlay/UIPopupComboPlayEnd";
inline constexpr std::string_view UIComboPlayHelp = "Activity/ComboPlay/UIComboPlayHelp";
inline constexpr std::string_view UICrazeOrderMain = "Activity/CrazeOrder/UICrazeOrderMain";
inline constexpr std::string_view UIPopupDailyGiftPack = "Activity/DailyGiftPack/UIPopupDailyGiftPack";
// The folder is DayLoop with a capital L and the view Dayloop with a small one. On a file system
// that tells case apart, both parts must stay exactly as written.
inline constexpr std::string_view UIDayloopMain = "Activity/DayLoop/UIDayloopMain";
inline constexpr std::string_view UIDetectiveStart = "Activity/Detective/UIDetectiveStart";
inline constexpr std::string_view UIDetectiveMain = "Activity/Detective/UIDetectiveMain";
inline constexpr std::string_view UIDetectiveStartPreview = "Activity/Detective/UIDetectiveStartPreview";
inline constexpr std::string_view UIDetectiveLeaderBoardMain = "Activity/Detective/UIDetectiveLeaderBoardMain";
// The identifier says EnergyTorrentMainX8, but the view is the Start window in the EightfoldEnergy
// folder. Do not confuse it with UIPopupEnergyTorrentMain further down, which lies under "Merge/"
// and is another window.
inline constexpr std::string_view UIPopupEnergyTorrentMainX8 = "Activity/EightfoldEnergy/UIPopupEightfoldEnergyStart";
inline constexpr std::string_view UIEnergyRaceMain = "Activity/EnergyRace/UIEnergyRaceMain";
inline constexpr std::string_view UIEnergyRaceOpenBox = "Activity/EnergyRace/UIEnergyRaceOpenBox";
inline constexpr std::string_view UIPopupEnergyRaceFail = "Activity/EnergyRace/UIPopupEnergyRaceFail";
inline constexpr std::string_view UIPopupEnergyRaceStart = "Activity/EnergyRace/UIPopupEnergyRaceStart";
inline constexpr std::string_view UIPopupEnergyRaceEnd = "Activity/EnergyRace/UIPopupEnergyRaceEnd";
inline constexpr std::string_view UIEnergyRaceHelp = "Activity/EnergyRace/UIEnergyRaceHelp";
inline constexpr std::string_view UIFishCultureBoardMain = "Activity/FishCulture/UIFishCultureBoardMain";
inline constexpr std::string_view UIPopupFishCulturePreview = "Activity/FishCulture/UIPopupFishCulturePreview";
inline constexpr std::string_view UIFishCultureMain = "Activity/FishCulture/UIFishCultureMain";
inline constexpr std::string_view UIPopupFishCultureShopBuy = "Activity/FishCulture/UIPopupFishCultureShopBuy";
inline constexpr std::string_view UIPopupFishPondCleanupSubmit =
    "Activity/FishPondCleanup/UIPopupFishPondCleanupSubmit";
inline constexpr std::string_view UIPopupFishPondCleanupStart = "Activity/FishPondCleanup/UIPopupFishPondCleanupStart";
inline constexpr std::string_view UIFishPondCleanupMain = "Activity/FishPondCleanup/UIFishPondCleanupMain";
inline constexpr std::string_view UIPopupFishPondCleanupHelp = "Activity/FishPondCleanup/UIPopupFishPondCleanupHelp";
inline constexpr std::string_view UIPopupFishPondCleanupEnd = "Activity/FishPondCleanup/UIPopupFishPondCleanupEnd";
// The view name ends in Start while the identifier does not. There is no separate constant for a
// Start window of this folder.
inline constexpr std::string_view UIPopupFrenzyCard = "Activity/FrenzyCard/UIPopupFrenzyCardStart";
inline constexpr std::string_view UIGardenTreasureLeaderBoardMain =
    "Activity/GardenTreasure/UIGardenTreasureLeaderBoardMain";
inline constexpr std::string_view UIPopupGardenTreasureStart = "Activity/GardenTreasure/UIPopupGardenTreasureStart";
inline constexpr std::string_view UIGardenTreasureMain = "Activity/GardenTreasure/UIGardenTreasureMain";
inline constexpr std::string_view UIGardenTreasureHelp = "Activity/GardenTreasure/UIGardenTreasureHelp";
inline constexpr std::string_view UIPopupGardenTreasureGift = "Activity/GardenTreasure/UIPopupGardenTreasureGift";
inline constexpr std::string_view UIPopupGardenTreasureNoItem = "Activity/GardenTreasure/UIPopupGardenTreasureNoItem";
// This entry and the next have the same view name and differ only in the folder, GiftBagLinkOne or
// GiftBagLinkTwo. The whole path is the key, so they are two windows that can be cached side by
// side; cutting a path down to its last part would merge them.
inline constexpr std::string_view UIGiftBagLink = "Activity/GiftBagLinkOne/UIGiftBagLink";
inline constexpr std::string_view UIGiftBagLinkTwo = "Activity/GiftBagLinkTwo/UIGiftBagLink";
inline constexpr std::string_view UIPopupGiftBagProgressTask = "Activity/GiftBagProgress/UIPopupGiftBagProgressTask";
inline constexpr std::string_view UIPopupGiftBagProgressTaskCompleted =
    "Activity/GiftBagProgress/UIPopupGiftBagProgressTaskCompleted";
inline constexpr std::string_view UIGiftBagProgressHelp = "Activity/GiftBagProgress/UIGiftBagProgressHelp";
// The OrderRacing identifiers all lead to the LavaChallenge folder and to views of that name.
// Looking for an OrderRacing view finds nothing here; for example, UIOrderRacingFail stands for
// "Activity/LavaChallenge/UIPopupLavaChallengeFail".
inline constexpr std::string_view UIOrderRacingMain = "Activity/LavaChallenge/UILavaChallengeMain";
inline constexpr std::string_view UIOrderRacingStart = "Activity/LavaChallenge/UIPopupLavaChallengeStart";
inline constexpr std::string_view UIOrderRacingFail = "Activity/LavaChallenge/UIPopupLavaChallengeFail";
inline constexpr std::string_view UIOrderRacingEnd = "Activity/LavaChallenge/UIPopupLavaChallengeEnd";
inline constexpr std::string_view UIOrderRacingOpenBox = "Activity/LavaChallenge/UILavaChallengeOpenBox";
inline constexpr std::string_view UIOrderRacingHelp = "Activity/LavaChallenge/UILavaChallengeHelp";
// The path adds Line to both the folder and the view name. The next entry is close in name but
// separate: UIPopupLimitedTimeOrder lies in LimitTimeOrder, whose folder name lacks the "ed" of
// the view.
inline constexpr std::string_view UIPopupLimitOrder = "Activity/LimitOrderLine/UIPopupLimitOrderLine";
inline constexpr std::string_view UIPopupLimitedTimeOrder = "Activity/LimitTimeOrder/UIPopupLimitedTimeOrder";
inline constexpr std::string_view UILuckyGoldenEggMain = "Activity/LuckyGoldenEgg/UILuckyGoldenEggMain";
inline constexpr std::string_view UILuckyGoldenEggHelp = "Activity/LuckyGoldenEgg/UILuckyGoldenEggHelp";
inline constexpr std::string_view UIPopupLuckyGoldenEggGift = "Activity/LuckyGoldenEgg/UIPopupLuckyGoldenEggGift";
inline constexpr std::string_view UIPopupLuckyGoldenEggStart = "Activity/LuckyGoldenEgg/UIPopupLuckyGoldenEggStart";
inline constexpr std::string_view UIPopupLuckyGoldenEggNoItem = "Activity/LuckyGoldenEgg/UIPopupLuckyGoldenEggNoItem";
// Main, Start, Fail and OpenBox have Racing in the identifier but not in the path. The leaderboard
// and Winning entries below leave it out of the identifier as well, so a search for
// UIMoleBurrowingRacing gives only part of the group.
inline constexpr std::string_view UIMoleBurrowingRacingMain = "Activity/MoleBurrowing/UIMoleBurrowingMain";
inline constexpr std::string_view UIMoleBurrowingRacingStart = "Activity/MoleBurrowing/UIPopupMoleBurrowingStart";
inline constexpr std::string_view UIMoleBurrowingRacingFail = "Activity/MoleBurrowing/UIPopupMoleBurrowingFail";
inline constexpr std::string_view UIMoleBurrowingRacingOpenBox = "Activity/MoleBurrowing/UIMoleBurrowingOpenBox";
inline constexpr std::string_view UIMoleBurrowingLeaderBoardMain =
    "Activity/MoleBurrowing/UIMoleBurrowingLeaderBoardMain";
inline constexpr std::string_view UIPopupMoleBurrowingWinning = "Activity/MoleBurrowing/UIPopupMoleBurrowingWinning";
inline constexpr std::string_view UIMomentsLightMain = "Activity/MomentsLight/UIMomentsLightMain";
inline constexpr std::string_view UIMomentsLightDrawing = "Activity/MomentsLight/UIMomentsLightDrawing";
inline constexpr std::string_view UIMomentsLightShop = "Activity/MomentsLight/UIMomentsLightShop";
inline constexpr std::string_view UIPopupMomentsLightFail = "Activity/MomentsLight/UIPopupMomentsLightFail";
inline constexpr std::string_view UIPopupMomentsLightNotice = "Activity/MomentsLight/UIPopupMomentsLightNotice";
// The view is called UIPopupThreeGift, the same as that of the UIPopupThreeGift constant further
// down. The folders MultipleGift and ThreeGift keep the two keys apart, so compare whole paths and
// not view names.
inline constexpr std::string_view UIPopupMultipleGift = "Activity/MultipleGift/UIPopupThreeGift";
inline constexpr std::string_view UIPopupOneAndFour = "Activity/OneAndFour/UIPopupOneAndFour";
inline constexpr std::string_view UIPopupOneAndOne = "Activity/OneAndOne/UIPopupOneAndOne";
inline constexpr std::string_view UIPopupOneAndThree = "Activity/OneAndThree/UIPopupOneAndThree";
inline constexpr std::string_view UIPopupOneAndTwo = "Activity/OneAndTwo/UIPopupOneAndTwo";
inline constexpr std::string_view UIPopupPigBox = "Activity/PigBox/UIPopupPigBox";
inline constexpr std::string_view UIPigBoxHelp = "Activity/PigBox/UIPigBoxHelp";
// The identifier ends in Main but the view name does not, so the two cannot be swapped for each
// other in a hand-written path.
inline constexpr std::string_view UIRechargeLotteryMain = "Activity/RechargeLottery/UIRechargeLottery";
inline constexpr std::string_view UIRecoverCoinMain = "Activity/RecoverCoin/UIRecoverCoinMain";
inline constexpr std::string_view UIRecoverCoinStart = "Activity/RecoverCoin/UIRecoverCoinStart";
inline constexpr std::string_view UIPopupRecoverCoinFinish = "Activity/RecoverCoin/UIPopupRecoverCoinFinish";
inline constexpr std::string_view UIRecoverCoinBuy = "Activity/RecoverCoin/UIRecoverCoinBuy";
inline constexpr std::string_view UIRecoverCoinEnd = "Activity/RecoverCoin/UIRecoverCoinEnd";
inline constexpr std::string_view UIPopupRecoverCoinNewDecoArea = "Activity/RecoverCoin/UIPopupRecoverCoinNewDecoArea";
// Of this group only Main has a view name without UIPopup. The other three add it in the path and
// leave it out of the identifier.
inline constexpr std::string_view UISoloRacingMain = "Activity/SoloRacing/UISoloRacingMain";
inline constexpr std::string_view UISoloRacingStart = "Activity/SoloRacing/UIPopupSoloRacingStart";
inline constexpr std::string_view UISoloRacingFail = "Activity/SoloRacing/UIPopupSoloRacingFail";
inline constexpr std::string_view UISoloRacingEnd = "Activity/SoloRacing/UIPopupSoloRacingEnd";
// StageRewards is one word with a small r in the path, and the next entry uses that spelling in
// the identifier too. Both lie in the folder Stagerewards.
inline constexpr std::string_view UIPopupStageRewards = "Activity/Stagerewards/UIPopupStagerewards";
inline constexpr std::string_view UIStagerewardsOpenBox = "Activity/Stagerewards/UIStagerewardsOpenBox";
inline constexpr std::string_view UIPopupStarJourney = "Activity/StarJourney/UIPopupStarJourney";
inline constexpr std::string_view UIPopupStarJourneyAward = "Activity/StarJourney/UIPopupStarJourneyAward";
// First of six sets of SummerWatermelon windows, one for each folder from SummerWatermelonNormal
// to SummerWatermelonNormalSix. Each set has Main, Start, Reward, Gift, End and GiftHelp; some add
// further windows. If the sets share window classes, open them with UIManager::OpenAt and the path
// of the wanted set, since the path that Open uses depends on the class alone.
inline constexpr std::string_view UIPopupSummerWatermelonMain =
    "Activity/SummerWatermelonNormal/UIPopupSummerWatermelonMain";
inline constexpr std::string_view UIPopupSummerWatermelonStart =
    "Activity/SummerWatermelonNormal/UIPopupSummerWatermelonStart";
// Reward has no UIPopup prefix, unlike the other windows of this set. The same holds for Reward in
// the five other sets.
inline constexpr std::string_view UISummerWatermelonReward = "Activity/SummerWatermelonNormal/UISummerWatermelonReward";
inline constexpr std::string_view UIPopupSummerWatermelonGift =
    "Activity/SummerWatermelonNormal/UIPopupSummerWatermelonGift";
inline constexpr std::string_view UIPopupSummerWatermelonEnd =
    "Activity/SummerWatermelonNormal/UIPopupSummerWatermelonEnd";
inline constexpr std::string_view UIPopupSummerWatermelonGiftHelp =
    "Activity/SummerWatermelonNormal/UIPopupSummerWatermelonGiftHelp";
// This set repeats its number in the view names: UIPopupSummerWatermelonFiveMain. The Two, Three,
// Four and Six sets carry it only in the folder, so swapping the folder name in a path from one of
// those does not give a path of this set.
inline constexpr std::string_view UIPopupSummerWatermelonFiveMain =
    "Activity/SummerWatermelonNormalFive/UIPopupSummerWatermelonFiveMain";
inline constexpr std::string_view UIPopupSummerWatermelonFiveStart =
    "Activity/SummerWatermelonNormalFive/UIPopupSummerWatermelonFiveStart";
inline constexpr std::string_view UISummerWatermelonFiveReward =
    "Activity/SummerWatermelonNormalFive/UISummerWatermelonFiveReward";
inline constexpr std::string_view UIPopupSummerWatermelonFiveGift =
    "Activity/SummerWatermelonNormalFive/UIPopupSummerWatermelonFiveGift";
inline constexpr std::string_view UIPopupSummerWatermelonFiveEnd =
    "Activity/SummerWatermelonNormalFive/UIPopupSummerWatermelonFiveEnd";
inline constexpr std::string_view UIPopupSummerWatermelonFiveGiftHelp =
    "Activity/SummerWatermelonNormalFive/UIPopupSummerWatermelonFiveGiftHelp";
inline constexpr std::string_view UIPopupSummerWatermelonFivelustrated =
    "Activity/SummerWatermelonNormalFive/UIPopupSummerWatermelonFivelustrated";
// The view name says Waterme and not Watermelon, as do the OneAndOne entries of the Three and Six
// sets. Here Five also stands in the view name, where those two have none.
inline constexpr std::string_view UIPopupSummerWatermelonFiveOneAndOne =
    "Activity/SummerWatermelonNormalFive/UIPopupSummerWatermeFiveOneAndOne";
// The view names of this set are those of the first set, with only the folder differing:
// UIPopupSummerWatermelonMain also ends UIPopupSummerWatermelonMain's own path under
// SummerWatermelonNormal. Code that wants to know which set is open has to look at the folder
// part.
inline constexpr std::string_view UIPopupSummerWatermelonFourMain =
    "Activity/SummerWatermelonNormalFour/UIPopupSummerWatermelonMain";
inline constexpr std::string_view UIPopupSummerWatermelonFourStart =
    "Activity/SummerWatermelonNormalFour/UIPopupSummerWatermelonStart";
inline constexpr std::string_view UISummerWatermelonFourReward =
    "Activity/SummerWatermelonNormalFour/UISummerWatermelonReward";
inline constexpr std::string_view UIPopupSummerWatermelonFourGift =
    "Activity/SummerWatermelonNormalFour/UIPopupSummerWatermelonGift";
inline constexpr std::string_view UIPopupSummerWatermelonFourEnd =
    "Activity/SummerWatermelonNormalFour/UIPopupSummerWatermelonEnd";
inline constexpr std::string_view UIPopupSummerWatermelonFourGiftHelp =
    "Activity/SummerWatermelonNormalFour/UIPopupSummerWatermelonGiftHelp";
inline constexpr std::string_view UIPopupSummerWatermelonFourlustrated =
    "Activity/SummerWatermelonNormalFour/UIPopupSummerWatermelonlustrated";
// The identifier has no number, yet the path belongs to the Four set. The counterpart in the Six
// set is UIPopupSummerWatermelonSixRewardDetails; the other sets have no such entry.
inline constexpr std::string_view UIPopupSummerWatermelonRewardDetails =
    "Activity/SummerWatermelonNormalFour/UIPopupSummerWatermelonRewardDetails";
// This set has the most entries: the six common windows plus lustrated, RewardDetails and
// OneAndOne. Other sets lack one or more of these three, so code that runs over the sets cannot
// assume that each window exists in each of them.
inline constexpr std::string_view UIPopupSummerWatermelonSixMain =
    "Activity/SummerWatermelonNormalSix/UIPopupSummerWatermelonMain";
inline constexpr std::string_view UIPopupSummerWatermelonSixStart =
    "Activity/SummerWatermelonNormalSix/UIPopupSummerWatermelonStart";
inline constexpr std::string_view UISummerWatermelonSixReward =
    "Activity/SummerWatermelonNormalSix/UISummerWatermelonReward";
inline constexpr std::string_view UIPopupSummerWatermelonSixGift =
    "Activity/SummerWatermelonNormalSix/UIPopupSummerWatermelonGift";
inline constexpr std::string_view UIPopupSummerWatermelonSixEnd =
    "Activity/SummerWatermelonNormalSix/UIPopupSummerWatermelonEnd";
inline constexpr std::string_view UIPopupSummerWatermelonSixGiftHelp =
    "Activity/SummerWatermelonNormalSix/UIPopupSummerWatermelonGiftHelp";
inline constexpr std::string_view UIPopupSummerWatermelonSixlustrated =
    "Activity/SummerWatermelonNormalSix/UIPopupSummerWatermelonlustrated";
inline constexpr std::string_view UIPopupSummerWatermelonSixRewardDetails =
    "Activity/SummerWatermelonNormalSix/UIPopupSummerWatermelonRewardDetails";
inline constexpr std::string_view UIPopupSummerWatermelonSixOneAndOne =
    "Activity/SummerWatermelonNormalSix/UIPopupSummerWatermeOneAndOne";
inline constexpr std::string_view UIPopupSummerWatermelonThreeMain =
    "Activity/SummerWatermelonNormalThree/UIPopupSummerWatermelonMain";
inline constexpr std::string_view UIPopupSummerWatermelonThreeStart =
    "Activity/SummerWatermelonNormalThree/UIPopupSummerWatermelonStart";
inline constexpr std::string_view UISummerWatermelonThreeReward =
    "Activity/SummerWatermelonNormalThree/UISummerWatermelonReward";
inline constexpr std::string_view UIPopupSummerWatermelonThreeGift =
    "Activity/SummerWatermelonNormalThree/UIPopupSummerWatermelonGift";
inline constexpr std::string_view UIPopupSummerWatermelonThreeEnd =
    "Activity/SummerWatermelonNormalThree/UIPopupSummerWatermelonEnd";
inline constexpr std::string_view UIPopupSummerWatermelonThreeGiftHelp =
    "Activity/SummerWatermelonNormalThree/UIPopupSummerWatermelonGiftHelp";
inline constexpr std::string_view UIPopupSummerWatermelonThreelustrated =
    "Activity/SummerWatermelonNormalThree/UIPopupSummerWatermelonlustrated";
// No number in the identifier, but this is the OneAndOne window of the Three set. It is also
// distinct from UIPopupOneAndOne, which has a folder of its own.
inline constexpr std::string_view UIPopupSummerWatermelonOneAndOne =
    "Activity/SummerWatermelonNormalThree/UIPopupSummerWatermeOneAndOne";
inline constexpr std::string_view UIPopupSummerWatermelonTwoMain =
    "Activity/SummerWatermelonNormalTwo/UIPopupSummerWatermelonMain";
inline constexpr std::string_view UIPopupSummerWatermelonTwoStart =
    "Activity/SummerWatermelonNormalTwo/UIPopupSummerWatermelonStart";
inline constexpr std::string_view UISummerWatermelonTwoReward =
    "Activity/SummerWatermelonNormalTwo/UISummerWatermelonReward";
inline constexpr std::string_view UIPopupSummerWatermelonTwoGift =
    "Activity/SummerWatermelonNormalTwo/UIPopupSummerWatermelonGift";
inline constexpr std::string_view UIPopupSummerWatermelonTwoEnd =
    "Activity/SummerWatermelonNormalTwo/UIPopupSummerWatermelonEnd";
inline constexpr std::string_view UIPopupSummerWatermelonTwoGiftHelp =
    "Activity/SummerWatermelonNormalTwo/UIPopupSummerWatermelonGiftHelp";
// The identifier has no number although the path belongs to the Two set. The first set, whose
// identifiers have no number either, has no lustrated entry.
inline constexpr std::string_view UIPopupSummerWatermelonlustrated =
    "Activity/SummerWatermelonNormalTwo/UIPopupSummerWatermelonlustrated";
inline constexpr std::string_view UIPopupSurpriseBoxStart = "Activity/SurpriseBox/UIPopupSurpriseBoxStart";
inline constexpr std::string_view UIPopupThemeDecorationPreview =
    "Activity/ThemeDecoration/UIPopupThemeDecorationPreview";
inline constexpr std::string_view UIPopupThemeDecorationStart = "Activity/ThemeDecoration/UIPopupThemeDecorationStart";
inline constexpr std::string_view UIThemeDecorationShop = "Activity/ThemeDecoration/UIThemeDecorationShop";
inline constexpr std::string_view UIThemeDecorationHelp = "Activity/ThemeDecoration/UIThemeDecorationHelp";
inline constexpr std::string_view UIThreeDayStreakDeal = "Activity/ThreeDayStreakDeal/UIThreeDayStreakDeal";
inline constexpr std::string_view UIThreeDayStreakDealBuyAll = "Activity/ThreeDayStreakDeal/UIThreeDayStreakDealBuyAll";
// Shares its view name with UIPopupMultipleGift above and differs from it by the folder. A change
// to the view in one folder leaves the one in the other as it is.
inline constexpr std::string_view UIPopupThreeGift = "Activity/ThreeGift/UIPopupThreeGift";
inline constexpr std::string_view UITreasureHuntMain = "Activity/TreasureHunt/UITreasureHuntMain";
inline constexpr std::string_view UITreasureHuntHelp = "Activity/TreasureHunt/UITreasureHuntHelp";
inline constexpr std::string_view UIPopupTreasureHuntGift = "Activity/TreasureHunt/UIPopupTreasureHuntGift";
inline constexpr std::string_view UIPopupTreasureHuntStart = "Activity/TreasureHunt/UIPopupTreasureHuntStart";
inline constexpr std::string_view UIPopupTreasureHuntNoHammer = "Activity/TreasureHunt/UIPopupTreasureHuntNoHammer";
// The capital W inside WeekreWard stands in the folder and in the view name, but not in the
// identifier. Copy the path from here rather than typing it from the identifier.
inline constexpr std::string_view UIPopupWeekRewardMain = "Activity/WeekreWard/UIPopupWeekreWardMain";
// The ClimbTower windows lie under "ActivityLocal/", not "Activity/". A check for the prefix
// "Activity/" with its slash leaves them out, while one for "Activity" alone takes them in.
inline constexpr std::string_view UIClimbTowerMain = "ActivityLocal/ClimbTower/UIClimbTowerMain";
inline constexpr std::string_view UIPopupClimbTowerQuit = "ActivityLocal/ClimbTower/UIPopupClimbTowerQuit";
inline constexpr std::string_view UIPopupClimbTowerPay = "ActivityLocal/ClimbTower/UIPopupClimbTowerPay";
// Differs from UIPopupClimbTowerPay just above by Main and by the missing UIPopup. The two are
// separate windows, so take care which one a call names.
inline constexpr std::string_view UIClimbTowerMainPay = "ActivityLocal/ClimbTower/UIClimbTowerMainPay";
inline constexpr std::string_view UIPopupClimbTowerCollect = "ActivityLocal/ClimbTower/UIPopupClimbTowerCollect";
// In the two card entries the words are turned around: the identifier says MainCard, the folder
// CardMain, and the view name has no Main at all.
inline constexpr std::string_view UIMainCard = "CardMain/UICard";
inline constexpr std::string_view UIMainCardGift = "CardMain/UICardGift";
// This entry and the next three leave UIPopup out of the identifier while the view name has it.
// UINotice and UINotice1 are two paths, so both can be cached and shown together; they are not two
// states of one window.
inline constexpr std::string_view UISaveProgress = "Common/UIPopupSaveProgress";
inline constexpr std::string_view UINotice = "Common/UIPopupNotice";
inline constexpr std::string_view UINotice1 = "Common/UIPopupNotice1";
inline constexpr std::string_view UIMsgBox = "Common/UIPopupMsgBox";
inline constexpr std::string_view UIPopupChooseProgress = "Common/UIPopupChooseProgress";
inline constexpr std::string_view UIPopupConfirmProgress = "Common/UIPopupConfirmProgress";
inline constexpr std::string_view UIPopupDiamondReward = "Common/UIPopupDiamondReward";
inline constexpr std::string_view UIPopupLuckyBalloon = "Common/UIPopupLuckyBalloon";
inline constexpr std::string_view UIGuidePortrait = "Common/UIGuidePortrait";
// The view name is plain Waiting, without the UI prefix of the identifier.
inline constexpr std::string_view UIWaiting = "Common/Waiting";
// Stands among the Common entries but lies in the folder Shop, as UIStore does. The order of the
// constants has no effect, so it can be moved without changing any lookup.
inline constexpr std::string_view UIPaymentSheet = "Shop/UIPaymentSheet";
inline constexpr std::string_view UIPopupWelcome = "Common/UIPopupWelcome";
inline constexpr std::string_view UIPopupWelcomeBack = "Common/UIPopupWelcomeBack";
inline constexpr std::string_view UICurrencyGroup = "Common/UICurrencyGroup";
// The path ends in GiftPack where the identifier ends in Gift.
inline constexpr std::string_view UIPopupMysteryGift = "Common/UIPopupMysteryGiftPack";
// The identifiers of this and the next entry speak of boxes, the view names of reward tips:
// NormalBox is RewardTip and RandomBox is RandomRewardTip. Neither view name has a UI prefix.
inline constexpr std::string_view UICommonNormalBox = "Common/RewardTip";
inline constexpr std::string_view UICommonRandomBox = "Common/RandomRewardTip";
inline constexpr std::string_view UIPopupCardShopMainBuy = "Common/UIPopupCardShopMainBuy";
inline constexpr std::string_view UIPopupCardShopMain = "Common/UIPopupCardShopMain";
inline constexpr std::string_view UIPopupCardShopReward = "Common/UIPopupCardShopReward";
// Identifier and path differ in FlashGame and FlushGame. The path also contains a Prefabs folder
// of its own, which does not replace the leading one: the view lies at
// "Prefabs/FlushGame/Prefabs/UIFlushGame".
inline constexpr std::string_view UIWin_FlashGame_Main = "FlushGame/Prefabs/UIFlushGame";
inline constexpr std::string_view UILogin = "Home/UILogin";
// Not the same window as UITransition near the end, which lies in a folder Transition. This one
// belongs to Home and has no UI prefix in either name.
inline constexpr std::string_view LoadingTransition = "Home/LoadingTransition";
inline constexpr std::string_view UIPopupSet = "Home/UIPopupSet";
// The identifier says MainHome and the view HomeMain. UIMainGroup, two lines below, keeps the same
// order of words in both.
inline constexpr std::string_view UIMainHome = "Home/UIHomeMain";
// Here UIPopup stands in the identifier and is absent from the view name. UIContactUs below has it
// the other way round.
inline constexpr std::string_view UIPopupUnlockRoom = "Home/UIUnlockRoom";
inline constexpr std::string_view UIMainGroup = "Home/UIMainGroup";
inline constexpr std::string_view UIPopupDaily = "Home/UIPopupDaily";
inline constexpr std::string_view UIContactUs = "Home/UIPopupContactUs";
inline constexpr std::string_view UIPopupLanguage = "Home/UIPopupLanguage";
inline constexpr std::string_view UIPopupRateUs = "Home/UIPopupRateUs";
inline constexpr std::string_view UIPopupLikeUs = "Home/UIPopupLikeUs";
inline constexpr std::string_view UIPopupBox = "Home/UIPopupBox";
inline constexpr std::string_view CloseRoomView = "Home/CloseRoomView";
inline constexpr std::string_view UIPopupNoMoney = "Home/UIPopupNoMoney";
inline constexpr std::string_view UIPopupDownLoad = "Home/UIPopupDownLoad";
inline constexpr std::string_view UIPopupDownLoadFail = "Home/UIPopupDownLoadFail";
inline constexpr std::string_view UIPopupDownLoadFinish = "Home/UIPopupDownLoadFinish";
inline constexpr std::string_view UIPopupMapDownload = "Home/UIPopupMapDownload";
inline constexpr std::string_view UIPopupNewEvent = "Home/UIPopupNewEvent";
inline constexpr std::string_view UIPopupRVReward = "Home/UIPopupRVReward";
inline constexpr std::string_view UIChooseRoom = "Home/UIChooseRoom";
inline constexpr std::string_view UIPopupDailyBouns = "Home/UIPopupDailyBouns";
inline constexpr std::string_view UIPopupMail = "Home/UIPopupMail";
inline constexpr std::string_view UIPopupMailList = "Home/UIPopupMailList";
inline constexpr std::string_view UIOpeningStory = "Home/UIOpeningStory";
inline constexpr std::string_view UIPopupCompensate = "Home/UIPopupCompensate";
inline constexpr std::string_view UIBuyEnergy = "Home/UIBuyEnergy";
inline constexpr std::string_view UIDailyRV = "Home/UIDailyRV";
inline constexpr std::string_view UIBuyDiamond = "Home/UIBuyDiamond";
inline constexpr std::string_view UIBuyResources = "Home/UIBuyResources";
// The identifier is in capitals, but the path writes UISkipAds and has to keep that case.
inline constexpr std::string_view UISKIPADS = "Home/UISkipAds";
inline constexpr std::string_view UIPopupReward = "Home/UIPopupReward";
// The two DeleteArchive windows are separate paths and differ only in the last digit. Opening the
// second does not hide the first, so a flow that goes from one to the other has to close the first
// itself.
inline constexpr std::string_view UIPopupDeleteArchive1 = "Home/UIPopupDeleteArchive1";
inline constexpr std::string_view UIPopupDeleteArchive2 = "Home/UIPopupDeleteArchive2";
inline constexpr std::string_view UINewDailyGift = "Home/UINewDailyGift";
// The identifiers and view names cross in this pair: UIPopupIcebreakingPack stands for
// "Home/UIPopupNewbieGift", and UIPopupNewbieGift on the next line for
// "Home/UIPopupIcebreakingPack". Registering and opening through the same constant always meet at
// one path; mixing a constant with a literal of the same name reaches the other window.
inline constexpr std::string_view UIPopupIcebreakingPack = "Home/UIPopupNewbieGift";
inline constexpr std::string_view UIPopupNewbieGift = "Home/UIPopupIcebreakingPack";
// This one does not cross as the two above do: identifier and view name are the same.
inline constexpr std::string_view UIPopupIcebreakingPackRemoveAds = "Home/UIPopupIcebreakingPackRemoveAds";
inline constexpr std::string_view UIPopupActivityUnCollectReward = "Home/UIPopupActivityUnCollectReward";
inline constexpr std::string_view UIPopupSetHead = "Home/UIPopupSetHead";
// Lies in Home and is a different window from UINewStory, the last entry, whose folder is called
// UIStory. UIOpeningStory above is a third path.
inline constexpr std::string_view UIStory = "Home/UIStory";
inline constexpr std::string_view UIRoomMap = "Home/UIRoomMap";
inline constexpr std::string_view UIPopupChangeRoom = "Home/UIPopupChangeRoom";
inline constexpr std::string_view UIPopupNoBackpack = "Home/UIPopupNoBackpack";
inline constexpr std::string_view UIPopupBuildingFinish = "Home/UIPopupBuildingFinish";
inline constexpr std::string_view UIPopupMapComingSoon = "Home/UIPopupMapComingSoon";
inline constexpr std::string_view UIPopupRommReturn = "Home/UIPopupRommReturn";
inline constexpr std::string_view UIPopupMask = "Home/UIPopupMask";
inline constexpr std::string_view UIPopupDescription = "Home/UIPopupDescription";
// In the Merge group several entries, such as this one, MergeBoardFull and MergeResource, have no
// UI prefix in either name. A search by the prefix UI does not list them.
inline constexpr std::string_view MergeMain = "Merge/MergeMain";
inline constexpr std::string_view MergeInformationTips = "Merge/MergeInformationTips";
inline constexpr std::string_view UIPopupMergePackage = "Merge/UIPopupMergePackage";
// The next entry only adds Show to this name, and UIPopupMergeInformation is likewise extended by
// Explain. Match whole paths: a test for a common beginning would take one window for the other.
inline constexpr std::string_view UIPopupMergeLevelTips = "Merge/UIPopupMergeLevelTips";
inline constexpr std::string_view UIPopupMergeLevelTipsShow = "Merge/UIPopupMergeLevelTipsShow";
inline constexpr std::string_view UIPopupMergeInformation = "Merge/UIPopupMergeInformation";
inline constexpr std::string_view UIPopupMergeInformationExplain = "Merge/UIPopupMergeInformationExplain";
inline constexpr std::string_view MergeBoardFull = "Merge/MergeBoardFull";
inline constexpr std::string_view MergeResource = "Merge/MergeResource";
inline constexpr std::string_view UIPopupEnergyTorrentStart = "Merge/UIPopupEnergyTorrentStart";
inline constexpr std::string_view UIEnergyTorrentTips = "Merge/UIEnergyTorrentTips";
// Main and Start of EnergyTorrent lie here under Merge, but the X8 entry of that name lies under
// "Activity/EightfoldEnergy/". The three share no folder.
inline constexpr std::string_view UIPopupEnergyTorrentMain = "Merge/UIPopupEnergyTorrentMain";
inline constexpr std::string_view UIPopupThumbtack = "Merge/UIPopupThumbtack";
inline constexpr std::string_view UIPopupMergeWarning = "Merge/UIPopupMergeWarning";
inline constexpr std::string_view UIPopupCompleteOrder = "Merge/UIPopupCompleteOrder";
inline constexpr std::string_view UIPopupEnergyBuy = "Merge/UIPopupEnergyBuy";
inline constexpr std::string_view UIPopupMergeCopy = "Merge/UIPopupMergeCopy";
inline constexpr std::string_view UIPopupMergeIncreaseLevel = "Merge/UIPopupMergeIncreaseLevel";
inline constexpr std::string_view UIPopupMergeInSplitLevel = "Merge/UIPopupMergeInSplitLevel";
inline constexpr std::string_view UIPopupOneOutOfThree = "Merge/UIPopupOneOutOfThree";
inline constexpr std::string_view UIPopupOneOutOfThreePreview = "Merge/UIPopupOneOutOfThreePreview";
inline constexpr std::string_view UIPopupShopRv = "Merge/UIPopupShopRv";
inline constexpr std::string_view UIPopupLuckBubbleRv = "Merge/UIPopupLuckBubbleRv";
inline constexpr std::string_view UISurpriseBoxRewardTip = "Merge/UISurpriseBoxRewardTip";
// Spelled Surperise in both identifier and path, while the entry above has Surprise. Searching for
// one spelling finds only one of the two.
inline constexpr std::string_view UISurperiseBoxTip = "Merge/UISurperiseBoxTip";
inline constexpr std::string_view UIPopupHintTips = "Merge/UIPopupHintTips";
inline constexpr std::string_view UIPopupTipRewardMain = "Merge/UIPopupTipRewardMain";
inline constexpr std::string_view UINewbieRoomMain = "NewbieRoom/UINewbieRoomMain";
inline constexpr std::string_view UIPopupNewbieRoomStart = "NewbieRoom/UIPopupNewbieRoomStart";
inline constexpr std::string_view UIPopupNewbieRoomEnd = "NewbieRoom/UIPopupNewbieRoomEnd";
inline constexpr std::string_view UINewbieRoomHelp = "NewbieRoom/UINewbieRoomHelp";
inline constexpr std::string_view UIPopupNewbieRoomMergeBoard = "NewbieRoom/UIPopupNewbieRoomMergeBoard";
// This path starts with "Prefabs/" itself. As the view lies at "Prefabs/" plus the path, the full
// place is "Prefabs/Prefabs/Home/UIPopupBindEmail". The whole text is also the key for opening and
// finding, so "Home/UIPopupBindEmail" names a different window.
inline constexpr std::string_view UIPopupBindEmail = "Prefabs/Home/UIPopupBindEmail";
inline constexpr std::string_view UIStore = "Shop/UIStore";
inline constexpr std::string_view UITransition = "Transition/UITransition";
// UIGame is the folder here and also the beginning of the view name. The entry lies outside Home,
// where UIPopupReward and UIPopupRVReward are.
inline constexpr std::string_view UIGameGetReward = "UIGame/UIGameGetReward";
inline constexpr std::string_view UINewStory = "UIStory/UINewStory";

}
