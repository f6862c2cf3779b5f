#pragma once
// The second root and by far the largest: the player's progress and economy, and one place for nearly every feature's
// record. It names the feature records without including them; whoever uses one includes its group as well.
// An "event key" is "Activity_" followed by the activity id.
#include "sdk/storage/Record.h"

namespace Sdk {

// Order.h
class StorageLimitTimeOrder;
class StorageLimitOrderLine;
// Rooms.h
class StorageRoom;
// Ads.h
class StorageAdData;
class StorageAdConfigLocal;
class StorageConsumeExtend;
class StorageBalloon;
class StorageLuckBallRecord;
// Shop.h
class StorageStoreItem;
class StorageShop;
class StorageFlashSale;
class StoragePigSale;
class StorageBuyResource;
class StoragePayLevel;
class StorageEnergyPackage;
class StorageEnergyTorrent;
// GiftPacks.h
class StorageIceBreakPack;
class StorageNewDailyPack;
// PackEvents.h
class StoragePigBank;
class StorageGiftBagLink;
class StorageGiftBagProgress;
class StorageDailyGift;
class StorageContinueRecharge;
class StorageChristmasGift;
class StorageCardPack;
// Offers.h
class StorageThreeGift;
class StorageOneAndOne;
class StorageWeekReward;
class StorageRechargeLottery;
class StorageBubbleSale;
class StorageEightFoldEnergy;
// Profile.h
class StorageAvatar;
class StorageRateUsData;
class StorageWelcomeBack;
class StorageBuildEmail;
class StorageTheme;
// MiniGames.h
class StorageClimbTower;
class StorageFlushGame;
class StorageNewbieRoom;
// Races.h
class StorageSoloRacing;
class StorageBalloonRacing;
class StorageOrderRacing;
class StorageCityExpress;
// LadderRaces.h
class StorageEnergyRace;
class StorageCoinRaceRacing;
// LeaderBoards.h
class StorageCommonLeaderBoard;
class StorageCatSwimming;
class StorageFishCulture;
class StorageThemeDecoration;
// StarRace.h
class StorageRecoverCoin;
// CoinEvents.h
class StorageCoinCompetition;
class StorageCoinCollect;
// BattlePass.h
class StorageBattlePass;
// SummerWatermelon.h
class StorageSummerWatermelon;
class StorageSummerWatermelonTwo;
class StorageSummerWatermelonFour;
// Cards.h
class StorageCardCollection;
class StorageCardCollectionActivity;
// ScoreEvents.h
class StorageStageReward;
class StorageCoinSpin;
class StorageComboPlay;
class StorageCrazeOrder;
class StorageDayLoop;
class StorageCandy;
class StorageFrenzyCard;
class StorageSurpriseBox;
// BoardTreasure.h
class StorageTreasureHunt;
class StorageLuckyGoldenEgg;
class StorageGardenTreasure;
class StorageFishPondCleanup;
// Journeys.h
class StorageStarJourney;
class StorageMomentsLight;
class StorageButterflyWorkShop;
// Progress.h
class StorageCoolTime;
class StorageUntoldPrize;
class StorageGuide;
class StorageRedPoint;
class StorageStory;
class StorageDiamond;
// sdk/storage/StorageCurrency.h
class StorageCurrency;

// What the root holds. A template, because the members of one are made only where StorageHome's constructor stands:
// the records named above may stay unknown everywhere else.
template <class = void>
class StorageHomeFields : public StorageBase {
public:
    StorageDictionary<std::string, StorageCurrency> currency{"currency"};  // by "currency_" and resource id
    Saved<int> exp{"exp"};
    Saved<int> level{"level"};                  // 0 until first corrected to 1
    Saved<int> totalDecoCoin{"totalDecoCoin"};  // coins ever paid by orders
    Saved<int> decoCoin{"decoCoin"};            // kept for old saves
    Saved<int> energy{"energy"};
    Saved<int64_t> lastAddEnergyTime{"lastAddEnergyTime"};  // device milliseconds at which the last whole refill ended
    Saved<int64_t> unlimitEnergyEndUTCTimeInSeconds{"unlimitEnergyEndUTCTimeInSeconds"};  // device seconds
    Saved<float> payMaxAmount{"payMaxAmount"};                                            // highest price ever paid
    StorageDictionary<int, int> bag{"bag"};              // amounts of all resources without a place of their own
    Saved<int> starBoxCount{"starBoxCount"};             // kept for old saves
    Saved<bool> buildReward_Apple{"buildReward_Apple"};  // kept for old saves
    Saved<bool> isFirstLoading{"isFirstLoading"};
    Saved<bool> isFirstLogin{"isFirstLogin"};               // true once the home screen has been entered
    Saved<bool> buildReward_FB{"buildReward_FB"};           // kept for old saves
    Saved<int> decorateConsumeCoin{"decorateConsumeCoin"};  // kept for old saves
    // nodes granted by events; key and value are the id
    StorageDictionary<int, int> activityRoomNodes{"activityRoomNodes"};
    StorageDictionary<int, StorageRoom> roomData{"roomData"};  // by room
    Saved<bool> rateUsFinish{"rateUsFinish"};
    Record<StorageRateUsData> rateUsData{"rateUsData"};
    Saved<bool> likeUsFinish{"likeUsFinish"};
    Saved<bool> privacy_agreed{"privacy_agreed"};
    Saved<bool> removeAd{"removeAd"};                      // kept for old saves
    StorageDictionary<int, int> unLockRoom{"unLockRoom"};  // kept for old saves
    Saved<int> roomChapterId{"roomChapterId"};             // below 1 is not chosen
    Saved<int> curRoomId{"curRoomId"};                     // below 1 is not chosen
    Saved<int> curGladrunRoomId{"curGladrunRoomId"};       // kept for old saves
    Record<StorageAdData> adData{"adData"};
    Record<StorageConsumeExtend> consumeExtendData{"consumeExtendData"};
    Saved<int64_t> localFirstRunTimeStamp{"localFirstRunTimeStamp"};  // device milliseconds in local time
    Saved<bool> musicClose{"musicClose"};                             // kept for old saves
    Saved<bool> soundClose{"soundClose"};                             // kept for old saves
    Record<StorageShop> shopData{"shopData"};
    Record<StorageTheme> themeData{"themeData"};  // kept for old saves
    Record<StorageCoolTime> coolTimeData{"coolTimeData"};
    StorageList<StorageUntoldPrize> untoldPrizes{"untoldPrizes"};
    Record<StorageGuide> guide{"guide"};
    StorageDictionary<int, int> biEvents{"biEvents"};                   // once-only analytics events already sent
    StorageDictionary<int, StorageStoreItem> storeItems{"storeItems"};  // by shop item
    StorageList<StorageStoreItem> storeDailyItems{"storeDailyItems"};   // kept for old saves
    Record<StorageFlashSale> flashSale{"flashSale"};
    Record<StoragePigSale> pigSale{"pigSale"};
    StorageDictionary<int, StorageRedPoint> redPoint{"redPoint"};  // by panel
    Saved<int> rvRewardId{"rvRewardId"};                           // current step of the reward track
    Saved<int> rvRewardLevel{"rvRewardLevel"};                     // kept for old saves
    Saved<int> rvRewardPopCount{"rvRewardPopCount"};               // kept for old saves
    Saved<bool> manualTouchRv{"manualTouchRv"};                    // kept for old saves
    Saved<bool> isCompensate{"isCompensate"};                      // kept for old saves
    Saved<bool> getAdaptReward{"getAdaptReward"};                  // the welcome-back reward is settled
    Saved<int> lastLoginDay{"lastLoginDay"};                       // UTC day
    Saved<int> consecutiveLoginDays{"consecutiveLoginDays"};
    Saved<int> lastClaimDailyBonusDay{"lastClaimDailyBonusDay"};  // UTC day
    Saved<bool> shakeClose{"shakeClose"};                         // kept for old saves
    Record<StorageBuyResource> buyResource{"buyResource"};
    Saved<bool> isBackGame{"isBackGame"};                        // play starts as soon as the home screen opens
    Saved<bool> isCompleteAllGuide{"isCompleteAllGuide"};        // kept for old saves
    Saved<bool> isCompleteAllGLRGuide{"isCompleteAllGLRGuide"};  // kept for old saves
    Saved<int64_t> sendBiIndex{"sendBiIndex"};                   // number of the last rewarded video
    Record<StorageLuckBallRecord> luckBall{"luckBall"};
    Record<StorageWelcomeBack> welcomeData{"welcomeData"};  // kept for old saves
    // local tests that this save takes part in
    StorageDictionary<std::string, std::string> abTestConfig{"abTestConfig"};
    Record<StoragePigBank> pigBankData{"pigBankData"};
    StorageDictionary<std::string, StorageBattlePass> battlePass{"battlePass"};    // by event key
    StorageDictionary<std::string, StorageBattlePass> battlePass2{"battlePass2"};  // by event key
    StorageDictionary<std::string, std::string> recored{"recored"};  // things done once; key and value are equal
    Saved<bool> isAdaptGame{"isAdaptGame"};  // an older save has been adapted, or needed no adapting
    Record<StorageThreeGift> multipleGift{"multipleGift"};
    Record<StoragePayLevel> payLevel{"payLevel"};
    Record<StorageBalloon> balloon{"balloon"};
    Record<StorageEnergyTorrent> energyTorrent{"energyTorrent"};
    Record<StorageNewDailyPack> newDailyBundleData{"newDailyBundleData"};
    Record<StorageIceBreakPack> iceBreakPackData{"iceBreakPackData"};
    Record<StorageAvatar> avatarData{"avatarData"};
    Record<StorageLimitTimeOrder> limitTimeOrder{"limitTimeOrder"};
    StorageDictionary<std::string, StorageCoinCollect> coinCollect{"coinCollect"};  // by event key
    Saved<bool> skipActivityPreheating{"skipActivityPreheating"};
    Record<StorageOneAndOne> oneAndOne{"oneAndOne"};
    Record<StorageOneAndOne> oneAndTwo{"oneAndTwo"};
    Record<StorageOneAndOne> oneAndThree{"oneAndThree"};
    Record<StorageOneAndOne> oneAndFour{"oneAndFour"};
    StorageDictionary<std::string, StorageCatSwimming> catSwimming{"catSwimming"};              // by activity id
    StorageDictionary<std::string, StorageFishPondCleanup> fishPondCleanup{"fishPondCleanup"};  // by event key
    StorageDictionary<std::string, StorageCatSwimming> detective{"detective"};                  // by activity id
    Record<StorageLimitOrderLine> limitOrderLine{"limitOrderLine"};
    StorageDictionary<std::string, StorageCityExpress> cityExpress{"cityExpress"};  // by activity id
    Record<StorageThreeGift> threeGift{"threeGift"};
    Record<StorageCardCollection> cardCollection{"cardCollection"};
    // by activity id
    StorageDictionary<std::string, StorageCardCollectionActivity> cardCollectionActivity{"cardCollectionActivity"};
    Record<StorageRecoverCoin> recoverCoin{"recoverCoin"};
    Record<StorageCrazeOrder> crazeOrder{"crazeOrder"};
    Record<StorageTreasureHunt> treasureHunt{"treasureHunt"};
    StorageDictionary<std::string, StorageButterflyWorkShop> butterflyWorkShop{"butterflyWorkShop"};  // by event key
    StorageDictionary<std::string, StorageCoinCompetition> coinCompetition{"coinCompetition"};        // by event key
    StorageDictionary<std::string, StorageThemeDecoration> themeDecoration{"themeDecoration"};        // by activity id
    Record<StorageChristmasGift> christmasGift{"christmasGift"};
    Record<StorageIceBreakPack> newbieGift{"newbieGift"};
    StorageDictionary<std::string, StorageGiftBagProgress> giftBagProgress{"giftBagProgress"};  // by activity id
    Record<StorageGiftBagLink> giftBagLink{"giftBagLink"};
    Record<StorageGiftBagLink> giftBagLinkTwo{"giftBagLinkTwo"};
    Record<StorageStoreItem> dailyFree{"dailyFree"};
    StorageDictionary<int, StorageNewbieRoom> newbieRoomData{"newbieRoomData"};  // by room
    Saved<int> currentNewbieRoomId{"currentNewbieRoomId"};
    Record<StorageEnergyPackage> energyPackage{"energyPackage"};
    Record<StorageStarJourney> starJourney{"starJourney"};
    Record<StorageStory> storyData{"storyData"};
    Record<StorageAdConfigLocal> adConfigLocal{"adConfigLocal"};
    StorageDictionary<std::string, StorageBalloonRacing> balloonRacingDic{"balloonRacingDic"};  // by event key
    // by activity id
    StorageDictionary<std::string, StorageCommonLeaderBoard> balloonRacingLeaderBoard{"balloonRacingLeaderBoard"};
    Saved<int> bagHelpLevel{"bagHelpLevel"};  // 1 the next tap on the bag shows help, 2 it was shown
    StorageDictionary<std::string, StorageSummerWatermelon> summerWatermelon{"summerWatermelon"};  // by event key
    Record<StorageMomentsLight> momentsLight{"momentsLight"};
    StorageDictionary<std::string, StorageBattlePass> battlePass3{"battlePass3"};  // by event key
    Record<StorageBuildEmail> buildEmail{"buildEmail"};
    // by event key
    StorageDictionary<std::string, StorageBalloonRacing> moleBurrowingRacingDic{"moleBurrowingRacingDic"};
    // by activity id
    StorageDictionary<std::string, StorageCommonLeaderBoard> moleBurrowingLeaderBoard{"moleBurrowingLeaderBoard"};
    Record<StorageFrenzyCard> frenzyCard{"frenzyCard"};
    // by event key
    StorageDictionary<std::string, StorageSummerWatermelonTwo> summerWatermelonTwo{"summerWatermelonTwo"};
    Record<StorageComboPlay> comboPlay{"comboPlay"};
    StorageDictionary<std::string, StorageCoinRaceRacing> coinRaceRacingDic{"coinRaceRacingDic"};  // by event key
    // by activity id
    StorageDictionary<std::string, StorageCommonLeaderBoard> coinRaceLeaderBoard{"coinRaceLeaderBoard"};
    Record<StorageSurpriseBox> activitySurpriseBox{"activitySurpriseBox"};
    Record<StorageSurpriseBox> localSurpriseBox{"localSurpriseBox"};
    Record<StorageSoloRacing> soloRacing{"soloRacing"};
    Record<StorageDayLoop> dayLoop{"dayLoop"};
    StorageDictionary<std::string, StorageEnergyRace> energyRace{"energyRace"};  // by event key
    Record<StorageOrderRacing> orderRacing{"orderRacing"};
    Record<StorageCardPack> cardPack{"cardPack"};
    Record<StorageStageReward> stageReward{"stageReward"};
    Record<StorageRechargeLottery> rechargeLottery{"rechargeLottery"};
    StorageDictionary<std::string, StorageBattlePass> battlePass4{"battlePass4"};                        // by event key
    StorageDictionary<std::string, StorageSummerWatermelonTwo> summerWatermelon3{"summerWatermelon3"};   // by event key
    StorageDictionary<std::string, StorageSummerWatermelonFour> summerWatermelon4{"summerWatermelon4"};  // by event key
    Record<StorageWeekReward> weekReward{"weekReward"};
    Record<StorageGardenTreasure> gardenTreasure{"gardenTreasure"};
    // by activity id
    StorageDictionary<std::string, StorageCommonLeaderBoard> gardenTreasureLeaderBoard{"gardenTreasureLeaderBoard"};
    Record<StorageFishCulture> fishCulture{"fishCulture"};
    // by activity id
    StorageDictionary<std::string, StorageCommonLeaderBoard> fishCultureLeaderBoard{"fishCultureLeaderBoard"};
    Record<StorageFlushGame> flushGame{"flushGame"};
    Record<StorageCandy> candy{"candy"};
    Record<StorageClimbTower> climbTower{"climbTower"};
    Record<StorageDailyGift> dailyGift{"dailyGift"};
    Record<StorageIceBreakPack> iceBreakPackRemoveAdsData{"iceBreakPackRemoveAdsData"};
    StorageDictionary<std::string, StorageSummerWatermelonTwo> summerWatermelon5{"summerWatermelon5"};  // by event key
    Record<StorageCoinSpin> coinSpin{"coinSpin"};
    Record<StorageDiamond> diamondConsume{"diamondConsume"};
    Record<StorageLuckyGoldenEgg> luckyGoldenEgg{"luckyGoldenEgg"};
    Record<StorageEightFoldEnergy> eightFoldEnergy{"eightFoldEnergy"};
    Record<StorageBubbleSale> bubbleSale{"bubbleSale"};
    StorageDictionary<std::string, StorageBattlePass> battlePass5{"battlePass5"};  // by event key
    Record<StorageContinueRecharge> continueRecharge{"continueRecharge"};
    // by event key
    StorageDictionary<std::string, StorageSummerWatermelonFour> summerWatermelonSix{"summerWatermelonSix"};
    Saved<int> biAutoEnergyStep{"biAutoEnergyStep"};                  // refills not yet reported
    Saved<int> biAutoEnergyCount{"biAutoEnergyCount"};                // their energy
    Saved<int> biUseBuildingEnergyCount{"biUseBuildingEnergyCount"};  // energy spent and not yet reported
};

// The root itself.
class StorageHome : public StorageHomeFields<> {
public:
    StorageHome();
    ~StorageHome();
};

StorageHome& SavedHome();

}
