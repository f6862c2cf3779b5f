#pragma once
// The card album, which outlives the card activities, and one small record for each activity. Times are server
// milliseconds.
#include "sdk/storage/Record.h"

namespace Sdk {

// A completed theme.
class StorageCardCollectionCardTheme : public StorageBase {
public:
    Saved<int> id{"id"};
    Saved<uint64_t> completedTime{"completedTime"};
};

// A completed book.
class StorageCardCollectionCardBook : public StorageBase {
public:
    Saved<int> id{"id"};
    Saved<uint64_t> completedTime{"completedTime"};
};

// One card. The player holds `count - consumeCount` copies, never less than one.
class StorageCardCollectionCardItem : public StorageBase {
public:
    Saved<int> id{"id"};
    Saved<int> count{"count"};                 // copies ever received
    StorageList<uint64_t> getTime{"getTime"};  // of each copy
    Saved<bool> isViewed{"isViewed"};
    Saved<int> consumeCount{"consumeCount"};  // copies used up
};

// A card pack that waits to be opened.
class StorageCardCollectionCardPackage : public StorageBase {
public:
    Saved<int> id{"id"};
    Saved<uint64_t> getTime{"getTime"};
    Saved<std::string> source{"source"};  // where it came from, for analytics
};

// Kept for old saves; nothing uses it.
class StorageCardCollectionExtraCardGroup : public StorageBase {
public:
    StorageList<int> collectedCards{"collectedCards"};
    Saved<int> cardLevel{"cardLevel"};
};

// The album.
class StorageCardCollection : public StorageBase {
public:
    StorageDictionary<int, StorageCardCollectionCardTheme> completedCardThemes{"completedCardThemes"};  // by theme
    StorageDictionary<int, StorageCardCollectionCardBook> completedCardBooks{"completedCardBooks"};     // by book
    // by card, from the first copy on
    StorageDictionary<int, StorageCardCollectionCardItem> collectedCards{"collectedCards"};
    StorageDictionary<int, StorageCardCollectionExtraCardGroup> extraCards{"extraCards"};  // kept for old saves
    Saved<int> starCount{"starCount"};
    StorageList<StorageCardCollectionCardPackage> unOpenPackageList{"unOpenPackageList"};  // in the order received
    StorageDictionary<int, int> wildCards{"wildCards"};                                    // number held, by kind
    Saved<bool> isInit{"isInit"};                     // spare cards of older themes have been taken once
    Saved<bool> isInit2{"isInit2"};                   // kept for old saves
    StorageList<int> openThemeList{"openThemeList"};  // each once
};

// One card activity and the theme it plays.
class StorageCardCollectionActivity : public StorageBase {
public:
    Saved<std::string> activityId{"activityId"};
    Saved<bool> isStart{"isStart"};
    Saved<int64_t> startTime{"startTime"};
    Saved<int64_t> endTime{"endTime"};
    Saved<int> themeId{"themeId"};
    Saved<int64_t> freeWeightTime1{"freeWeightTime1"};  // packs received later open with the second set of weights
};

}
