#pragma once
// The player's picture and name, and the pop-ups that ask for a rating, greet or offer to bind an e-mail address.
#include "sdk/storage/Record.h"

namespace Sdk {

// The player as others see them.
class StorageAvatar : public StorageBase {
public:
    Saved<int> avatarIconId{"avatarIconId"};
    Saved<std::string> userName{"userName"};
    Saved<int> avatarIconFrameId{"avatarIconFrameId"};            // nothing sets it yet
    StorageList<int> collectedAvatarList{"collectedAvatarList"};  // each once
    StorageList<int> unViewedAvatarList{"unViewedAvatarList"};    // collected and not yet looked at
};

// The pop-up that asks for a rating.
class StorageRateUsData : public StorageBase {
public:
    Saved<int64_t> lastPopiOSTime{"lastPopiOSTime"};  // kept for old saves
    Saved<int> popTimesiOS{"popTimesiOS"};            // kept for old saves
    Saved<int64_t> lastPopUpTime{"lastPopUpTime"};    // device milliseconds
};

// Kept for old saves; nothing uses it.
class StorageWelcomeBack : public StorageBase {
public:
    Saved<int64_t> lastLoginTime{"lastLoginTime"};
    Saved<bool> isFinish{"isFinish"};
};

// The offer to bind an e-mail address for a reward.
class StorageBuildEmail : public StorageBase {
public:
    Saved<std::string> email{"email"};  // as typed
    SavedNow<int> stage{"stage"};       // 0 preview, 1 age, 2 address, 3 code, 4 reward
    Saved<bool> isGetReward{"isGetReward"};
    Saved<int> autoPopNum{"autoPopNum"};
    Saved<bool> updatePrivacyPolicy{"updatePrivacyPolicy"};  // kept for old saves
};

// Kept for old saves; nothing uses it.
class StorageCard : public StorageBase {
public:
    StorageDictionary<std::string, bool> cardData{"cardData"};
};

// Kept for old saves; nothing uses it.
class StorageTheme : public StorageBase {
public:
    Saved<int> curGameBgId{"curGameBgId"};
    StorageDictionary<int, int> gameBgData{"gameBgData"};
    StorageDictionary<int, int> curPathAnim{"curPathAnim"};
    StorageDictionary<int, int> pathAnimData{"pathAnimData"};
    Saved<int> curCardBgId{"curCardBgId"};
    StorageDictionary<int, int> cardBgData{"cardBgData"};
    StorageDictionary<int, int> curCardFrontId{"curCardFrontId"};
    StorageDictionary<int, StorageCard> cardFrontData{"cardFrontData"};
};

}
