#pragma once
// Gift packs that the server schedules as events. An "event key" is "Activity_" followed by the activity id.
// Times are server milliseconds unless a line says otherwise.
#include "sdk/storage/Record.h"

namespace Sdk {

// The rows that one event of the piggy bank goes through.
class StoragePigBankId : public StorageBase {
public:
    StorageList<int> ids{"ids"};
};

// The piggy bank that finished orders fill. All but the last field are kept by event key.
class StoragePigBank : public StorageBase {
public:
    StorageDictionary<std::string, StoragePigBankId> pigBankIds{"pigBankIds"};
    StorageDictionary<std::string, int> indexs{"indexs"};                             // position of the current row
    StorageDictionary<std::string, int> pigBankValue{"pigBankValue"};                 // diamonds collected
    StorageDictionary<std::string, bool> pigBankAutoPop{"pigBankAutoPop"};            // the full bank has shown itself
    StorageDictionary<std::string, StoragePigBankId> buyPigBankIds{"buyPigBankIds"};  // kept for old saves
    Saved<int> buyMaxPrice{"buyMaxPrice"};  // highest price paid since the last event began
};

// A chain of packs bought in order.
class StorageGiftBagLink : public StorageBase {
public:
    StorageDictionary<std::string, int> giftBagLinkIds{"giftBagLinkIds"};          // group by event key
    StorageDictionary<std::string, int> giftBagLinkiIndexs{"giftBagLinkiIndexs"};  // next pack by event key
    Saved<std::string> activityId{"activityId"};                                   // of the latest run
    Saved<int64_t> endTime{"endTime"};                                             // the same
    // counts by reward, of its free packs behind a paid one that have not been taken
    StorageDictionary<int, int> unCollectRewards{"unCollectRewards"};
};

// A pack with a ladder of tasks, one record an activity. It outlives its event while bought rewards wait.
class StorageGiftBagProgress : public StorageBase {
public:
    StorageDictionary<int, int> targetCollectState{"targetCollectState"};  // gained, by resource
    StorageDictionary<int, int> targetConsumeState{"targetConsumeState"};  // spent, by resource
    StorageDictionary<int, int> specialTargetState{"specialTargetState"};  // by kind of task
    StorageList<int> alreadyCollectLevels{"alreadyCollectLevels"};         // tasks whose reward was taken
    StorageList<int> canCollectLevels{"canCollectLevels"};                 // tasks whose reward waits
    StorageDictionary<int, int> unCollectRewards{"unCollectRewards"};      // counts that wait, by reward
    Saved<bool> buyState{"buyState"};
    Saved<int64_t> startTime{"startTime"};
    Saved<int64_t> endTime{"endTime"};
    Saved<int> groupId{"groupId"};
    StorageList<int> limitOrderPushed{"limitOrderPushed"};  // timed tasks already announced
};

// The daily gift pack.
class StorageDailyGift : public StorageBase {
public:
    Saved<std::string> activityKey{"activityKey"};  // event key
    Saved<int> groupId{"groupId"};
    Saved<int> buyNum{"buyNum"};        // on the day of `buyTime`
    Saved<int64_t> buyTime{"buyTime"};  // first purchase of the day
};

// The streak deal: a row of packs of which one unlocks each day.
class StorageContinueRecharge : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    Saved<int64_t> startTime{"startTime"};
    Saved<int64_t> endTime{"endTime"};
    Saved<int> groupId{"groupId"};
    StorageDictionary<int, bool> unLockState{"unLockState"};  // by position
    Saved<int> getIndex{"getIndex"};                          // the pack to buy next
    Saved<int64_t> getIndexCanBuyTime{"getIndexCanBuyTime"};  // device seconds
    // counts by reward, of the free packs behind a paid one that have not been taken
    StorageDictionary<int, int> unCollectRewards{"unCollectRewards"};
    // counts by reward, of the offer to buy the rest at the end
    StorageDictionary<int, int> allBuyReward{"allBuyReward"};
    Saved<int> allBuyDiscout{"allBuyDiscout"};
    Saved<int> allBuyShopId{"allBuyShopId"};
    Saved<bool> isShowAllBuy{"isShowAllBuy"};
};

// The seasonal gift in price tiers.
class StorageChristmasGift : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    Saved<int> groupId{"groupId"};
    Saved<bool> isPurchase{"isPurchase"};
    Saved<int64_t> startTime{"startTime"};
    Saved<int64_t> endTime{"endTime"};
};

// The card gift pack, offered once.
class StorageCardPack : public StorageBase {
public:
    Saved<bool> isBuy{"isBuy"};
    Saved<int> groupId{"groupId"};
};

}
