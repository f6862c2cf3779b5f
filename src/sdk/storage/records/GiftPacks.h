#pragma once
// The plain gift packs. They run on the device clock: "seconds" and "milliseconds" here are the device's.
#include "sdk/storage/Record.h"

namespace Sdk {

// A pack offered once, for a fixed time that begins when its pop-up first opens. The first-purchase pack, its variant
// that also removes ads and the newbie gift all work so.
class StorageIceBreakPack : public StorageBase {
public:
    Saved<int> popTimes{"popTimes"};
    Saved<int64_t> lastPopUpTime{"lastPopUpTime"};  // milliseconds; 0 until the offer starts
    Saved<bool> isFinish{"isFinish"};
    Saved<int64_t> startTime{"startTime"};                  // seconds
    Saved<int64_t> finishTime{"finishTime"};                // seconds
    StorageList<int> gotShopItem{"gotShopItem"};            // each once
    Saved<int> curConfigGroup{"curConfigGroup"};            // used by the first-purchase pack alone
    Saved<int64_t> lastGotRewardTime{"lastGotRewardTime"};  // kept for old saves
};

using StorageIceBreakPackRemoveAds = StorageIceBreakPack;

using StorageNewbieGift = StorageIceBreakPack;

// One package of the daily deal, copied from the tables when the deal is built.
class StorageNewDailyPackItem : public StorageBase {
public:
    StorageList<int> id{"id"};  // contents, parallel to `count`
    StorageList<int> count{"count"};
    Saved<int> shopid{"shopid"};
    Saved<float> labelNum{"labelNum"};
    Saved<int> packId{"packId"};
    Saved<int> packInfoId{"packInfoId"};
};

// The daily deal, built anew each UTC day.
class StorageNewDailyPack : public StorageBase {
public:
    Saved<int> popTimes{"popTimes"};                          // on the day of `lastPopUpTime`
    Saved<int64_t> lastPopUpTime{"lastPopUpTime"};            // milliseconds
    Saved<bool> isFinish{"isFinish"};                         // every package is bought
    Saved<int64_t> startTime{"startTime"};                    // seconds
    StorageList<int> gotShopItem{"gotShopItem"};              // each once
    Saved<int> currentTaskRecouseID{"currentTaskRecouseID"};  // kept for old saves
    Saved<int> curConfigGroup{"curConfigGroup"};              // kept for old saves
    Saved<int> lastPriceChange{"lastPriceChange"};            // kept for old saves
    Saved<int> lastDisCountChange{"lastDisCountChange"};      // kept for old saves
    Saved<int64_t> lastPayTime{"lastPayTime"};                // kept for old saves
    Saved<int> payTime{"payTime"};                            // kept for old saves
    Saved<int> currentPrice{"currentPrice"};
    Saved<int> currentDisCount{"currentDisCount"};  // kept for old saves
    Saved<int> currentType{"currentType"};          // kept for old saves
    Saved<int> unPayDays{"unPayDays"};              // kept for old saves
    StorageList<StorageNewDailyPackItem> packInfo{"packInfo"};
    Saved<bool> isInit{"isInit"};    // kept for old saves
    Saved<bool> buyFlag{"buyFlag"};  // something was bought, ever
};

}
