#pragma once
// What the advertising rules remember between sessions. Times are device milliseconds unless a line says otherwise.
#include "sdk/storage/Record.h"

namespace Sdk {

// The counters of one ad placement.
class StorageAdPlayRecord : public StorageBase {
public:
    Saved<int> adType{"adType"};        // 1 rewarded video, 2 active, 3 passive interstitial, 0 unknown
    Saved<int> playCount{"playCount"};  // on the day of `lastPlayTime`
    Saved<int64_t> lastPlayTime{"lastPlayTime"};
    Saved<int> currentPlayCount{"currentPlayCount"};            // videos since the last reward
    Saved<int> successGetRewardCount{"successGetRewardCount"};  // on the day of `lastPlayTime`
};

// Kept for old saves; nothing uses it.
class StorageRvShop : public StorageBase {
public:
    Saved<int64_t> rVShopOpenTime{"rVShopOpenTime"};
    StorageList<int> curRVShopGotRecord{"curRVShopGotRecord"};
    Saved<int64_t> lastRVShopPopupTime{"lastRVShopPopupTime"};
    Saved<int> curRVShopListIndex{"curRVShopListIndex"};
    Saved<int> curRVShopListID{"curRVShopListID"};
};

// Counters of rewarded videos and interstitials, the commercial user group and the daily rewarded-video shop.
class StorageAdData : public StorageBase {
public:
    Saved<int> userGroup{"userGroup"};
    Saved<int> subUserGroup{"subUserGroup"};          // 0 counts as 101
    Saved<double> costAmount{"costAmount"};           // kept for old saves
    Saved<std::string> costCurrency{"costCurrency"};  // kept for old saves
    Saved<std::string> costType{"costType"};          // kept for old saves
    Saved<int64_t> noADEndTime{"noADEndTime"};        // no ads until then
    Saved<int64_t> loginTime{"loginTime"};            // first start of the current day
    StorageDictionary<std::string, StorageAdPlayRecord> adPlayRecords{"adPlayRecords"};  // by placement
    // by placement
    StorageDictionary<std::string, StorageAdPlayRecord> interstitalPlayRecords{"interstitalPlayRecords"};
    Saved<int64_t> interstitalDayTimestamp{"interstitalDayTimestamp"};  // last daily reset
    Saved<int> playedInterstitalToday{"playedInterstitalToday"};
    Saved<int> playPassiveInterTodayNum{"playPassiveInterTodayNum"};
    Saved<int> playActiveInterTodayNum{"playActiveInterTodayNum"};
    Saved<int64_t> playPassiveInterTodayTime{"playPassiveInterTodayTime"};
    Saved<int64_t> playActiveInterTodayTime{"playActiveInterTodayTime"};
    Saved<int64_t> playRvTodayTime{"playRvTodayTime"};
    Saved<int> passiveInterCompleteOrderNum{"passiveInterCompleteOrderNum"};
    Saved<int> activeInterPlayRvNum{"activeInterPlayRvNum"};
    Saved<int> misteryGiftCount{"misteryGiftCount"};                                         // kept for old saves
    StorageDictionary<std::string, int> adVideoWatchCount{"adVideoWatchCount"};              // kept for old saves
    StorageDictionary<std::string, int64_t> adVideoWatchTime{"adVideoWatchTime"};            // kept for old saves
    Saved<int64_t> adResetTime{"adResetTime"};                                               // kept for old saves
    Saved<int> adSettingWatchCount{"adSettingWatchCount"};                                   // kept for old saves
    StorageDictionary<int, int> rvTotalWatchCount{"rvTotalWatchCount"};                      // kept for old saves
    StorageDictionary<int, int> interstitialTotalWatchCount{"interstitialTotalWatchCount"};  // kept for old saves
    // position of the reward last given, by "ADRewardKey_" and row id
    StorageDictionary<std::string, int> adRewardIndex{"adRewardIndex"};
    Record<StorageRvShop> gladRunRvShopData{"gladRunRvShopData"};  // kept for old saves
    Saved<int64_t> rVShopOpenTime{"rVShopOpenTime"};               // last refresh of the shop
    StorageList<int> curRVShopGotRecord{"curRVShopGotRecord"};     // positions claimed
    Saved<int64_t> lastRVShopPopupTime{"lastRVShopPopupTime"};     // kept for old saves
    Saved<int> curRVShopListIndex{"curRVShopListIndex"};           // next position to claim
    Saved<int> curRVShopListID{"curRVShopListID"};
    StorageList<int> gotShopItem{"gotShopItem"};  // positions bought since the last refresh
    Saved<int> lastPriceChange{"lastPriceChange"};
    Saved<int64_t> lastPayTime{"lastPayTime"};  // kept for old saves
    Saved<int> payTime{"payTime"};              // refreshes in a row with a purchase
    Saved<int> currentPrice{"currentPrice"};    // index of the price tier
    Saved<int> currentType{"currentType"};      // kept for old saves
    Saved<int> unPayDays{"unPayDays"};          // refreshes in a row without one
    Saved<bool> isInit{"isInit"};               // the price tier has been set
};

// Counters since the player entered the current ad group. Condition n of a group change tests the n-th field, so their
// order is part of the format.
class StorageAdJudgingData : public StorageBase {
public:
    Saved<int> enterGroupActiveDay{"enterGroupActiveDay"};  // days with a login
    Saved<int> completeOrderNum{"completeOrderNum"};
    Saved<int> closeShopNum{"closeShopNum"};
    Saved<int> skipRvNum{"skipRvNum"};  // in a row
    Saved<int> energyNum{"energyNum"};
};

// The local ad group and the statistics that move a player between groups.
class StorageAdConfigLocal : public StorageBase {
public:
    Saved<bool> isInit{"isInit"};  // kept for old saves
    Saved<int> initCount{"initCount"};
    Saved<bool> isNewUser{"isNewUser"};
    Saved<bool> isOldUserSpecialInit{"isOldUserSpecialInit"};
    Saved<int> curGroup{"curGroup"};
    Saved<int64_t> lastLoginTime{"lastLoginTime"};          // server milliseconds of the last day change
    Saved<int> curLowTimes{"curLowTimes"};                  // how often a paying group was lowered
    Saved<int64_t> enterCurGroupTime{"enterCurGroupTime"};  // server milliseconds
    Saved<int64_t> lastPayTime{"lastPayTime"};              // server milliseconds
    Record<StorageAdJudgingData> judgingData{"judgingData"};
    StorageList<float> lastPayData{"lastPayData"};  // one total a day, oldest first, at most 30; -1 without a login
    Saved<float> curDayPay{"curDayPay"};
    Saved<int> curDayRvNum{"curDayRvNum"};
    Saved<int> curDayInNum{"curDayInNum"};
    StorageList<int> lastPlayRvNum{"lastPlayRvNum"};    // a day, at most 30
    StorageList<int> lastPlayInNum{"lastPlayInNum"};    // a day, at most 30
    StorageList<float> lastSinglePay{"lastSinglePay"};  // at most 10
    Saved<bool> hasMetAdBreak{"hasMetAdBreak"};         // outlasts the counts; older saves lack it
};

// One consume-extend offer.
class StorageConsumeExtendRecord : public StorageBase {
public:
    Saved<int> playCount{"playCount"};  // on the day of `lastPlayTime`
    Saved<int64_t> lastPlayTime{"lastPlayTime"};
};

// The consume-extend offers of the ad configuration.
class StorageConsumeExtend : public StorageBase {
public:
    StorageDictionary<std::string, StorageConsumeExtendRecord> consumeRecords{"consumeRecords"};  // by placement
};

// The lucky balloon on the merge screen: a paid pack, or a reward for watched videos.
class StorageBalloon : public StorageBase {
public:
    Saved<int> showCount{"showCount"};
    Saved<int> shopID{"shopID"};                                  // the pack whose purchase was started last
    Saved<int> payShowCount{"payShowCount"};                      // on the day of `lastShowTime`
    Saved<int> payCount{"payCount"};                              // on the day of `lastShowTime`
    Saved<int64_t> lastShowTime{"lastShowTime"};                  // server milliseconds
    Saved<int64_t> lastFirstWatchRvTime{"lastFirstWatchRvTime"};  // first video of the reward in progress
    Saved<int> watchRvCount{"watchRvCount"};
    // counts of the reward in progress, by item or resource id
    StorageDictionary<int, int> rvCatchReward{"rvCatchReward"};
    StorageDictionary<int, std::string> packContents{"packContents"};  // by shop row, in old saves
};

// The daily count of balloon rewards.
class StorageLuckBallRecord : public StorageBase {
public:
    Saved<int> playCount{"playCount"};  // on the day of `lastPlayTime`
    Saved<int64_t> lastPlayTime{"lastPlayTime"};
};

}
