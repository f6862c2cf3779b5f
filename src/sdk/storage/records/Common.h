#pragma once
// The first root: what is known about the account, the device, where the install came from, the player's spending
// and the test groups that the server assigned.
#include "sdk/storage/Record.h"

namespace Sdk {

// Where this install came from. Each text is filled once, when the attribution service answers.
class StorageMarketing : public StorageBase {
public:
    Saved<std::string> tracker{"tracker"};
    Saved<std::string> network{"network"};
    Saved<std::string> campaign{"campaign"};
    Saved<std::string> adGroup{"adGroup"};
    Saved<std::string> creative{"creative"};
    Saved<std::string> fbInstallReferrer{"fbInstallReferrer"};
    Saved<std::string> clickLabel{"clickLabel"};
};

// On how many UTC days the game was played.
class StorageActiveData : public StorageBase {
public:
    Saved<uint64_t> lastActiveTime{"lastActiveTime"};  // seconds
    Saved<uint32_t> totalActiveDays{"totalActiveDays"};
    Saved<uint32_t> continuousActiveDays{"continuousActiveDays"};
    Saved<uint64_t> activeRevenueUSDCents{"activeRevenueUSDCents"};
};

// One configuration module that was fetched for the player's segment and kept.
class StorageConfigHub : public StorageBase {
public:
    Saved<std::string> module{"module"};  // its guid, also the key
    Saved<int> versionIOS{"versionIOS"};
    Saved<int> versionAndroid{"versionAndroid"};
    Saved<int> userGroup{"userGroup"};
    Saved<int64_t> createTime{"createTime"};  // device milliseconds
    Saved<int64_t> duration{"duration"};      // milliseconds; below 1 it never expires
};

// The root itself. Changes of the account and of spending are saved with the next frame.
class StorageCommon : public StorageBase {
public:
    SavedNow<uint64_t> playerId{"playerId"};  // 0 until the first login
    SavedNow<std::string> deviceId{"deviceId"};
    SavedNow<std::string> email{"email"};
    SavedNow<std::string> facebookId{"facebookId"};
    Saved<std::string> facebookName{"facebookName"};
    Saved<std::string> facebookEmail{"facebookEmail"};
    Saved<std::string> name{"name"};
    SavedNow<uint32_t> revenueCount{"revenueCount"};
    SavedNow<uint64_t> revenueUSDCents{"revenueUSDCents"};
    SavedNow<uint64_t> lastRevenueTime{"lastRevenueTime"};  // device milliseconds
    Saved<uint64_t> installedAt{"installedAt"};             // server milliseconds of the first login
    Saved<uint64_t> updatedAt{"updatedAt"};                 // device milliseconds of the last local save
    SavedNow<std::string> adjustId{"adjustId"};
    Saved<std::string> adid{"adid"};
    Saved<std::string> idfa{"idfa"};
    Saved<std::string> idfv{"idfv"};
    Saved<std::string> gaid{"gaid"};
    Saved<int> platform{"platform"};  // number of the message enum
    Saved<std::string> locale{"locale"};
    Saved<std::string> origLocale{"origLocale"};
    Saved<std::string> country{"country"};
    Saved<std::string> region{"region"};
    Saved<std::string> timeZone{"timeZone"};
    Saved<std::string> resVersion{"resVersion"};        // version of the resource manifest loaded last
    Saved<std::string> naviveVersion{"naviveVersion"};  // native version code as text
    Saved<std::string> deviceModel{"deviceModel"};
    Saved<std::string> deviceType{"deviceType"};
    Saved<std::string> deviceMemory{"deviceMemory"};  // decimal text
    Saved<std::string> inviteCode{"inviteCode"};
    StorageDictionary<std::string, std::string> abtests{"abtests"};  // group by test key
    Saved<std::string> firebaseInstanceId{"firebaseInstanceId"};
    Saved<std::string> appleAccountId{"appleAccountId"};
    Saved<int> adsPredictUserGroup{"adsPredictUserGroup"};  // predicted purchase type
    Record<StorageMarketing> marketing{"marketing"};
    Saved<bool> adsUserGroupMarketingOverride{"adsUserGroupMarketingOverride"};
    Record<StorageActiveData> activeData{"activeData"};
    Saved<int64_t> adCountResetTime{"adCountResetTime"};  // seconds, a UTC midnight
    Saved<int> adCountStageState{"adCountStageState"};    // reported milestones as bits 0x1, 0x10, 0x100, 0x1000
    Saved<int> adRewardWatchedCount{"adRewardWatchedCount"};
    // group id by configuration module
    StorageDictionary<std::string, uint32_t> remoteGroupIdDatas{"remoteGroupIdDatas"};
    StorageDictionary<std::string, StorageConfigHub> configHub{"configHub"};  // by module guid
    Saved<int> campaignTypeCode{"campaignTypeCode"};
    StorageDictionary<std::string, std::string> extensions{"extensions", true, true};
    StorageDictionary<std::string, uint64_t> playedAt{"playedAt"};  // by device, in its milliseconds; see LastPlay.h
};

StorageCommon& SavedCommon();

}
