#pragma once
// All that one edition of the melon event with two boards has of its own. MelonEditions.cpp lists them.
#include <string_view>

#include "events/kit/model/TimedEvent.h"
#include "events/melon/MelonSheets.h"
#include "game/merge/model/MergeTypes.h"
#include "game/orders/model/OrderHooks.h"
#include "sdk/storage/records/Home.h"
#include "store/model/ProductKind.h"
#include "ui/guide/GuideTypes.h"

namespace Game {

struct MelonEdition {
    struct Entry {
        std::string_view key, view;
    };
    struct Lesson {
        GuideTriggerPosition position;
        GuideTargetType target;
    };

    EventInfo event;
    StorageDictionary<std::string, StorageSummerWatermelonTwo> StorageHome::*records;
    const MelonSheets& (*sheets)();
    const char* sheetsPath;
    MergeBoardEnum smallBoard, bigBoard;
    eProductType product;
    bool (*sellsPair)();  // a paid pack with a free one, in place of a plain pack
    std::string_view packageCoolTimeKey;

    // Where the melons come from, and what shows them.
    OrderToken orderToken;
    OrderBadgeKind orderBadge;

    struct {
        std::string_view main, start, album, newLevel, end, help, gift, pair = {};
    } windows;
    struct {
        std::string_view ended, start, package;
    } popUps;                                         // names in the pop-up queue
    Entry home, board, giftHome = {}, pairHome = {};  // an edition may lack one of the last two

    // In the main window.
    std::string_view giftButton;
    struct {
        Lesson chain, large, compost;  // what the levels are, what opens the large board, how to throw things away
    } lessons;
    float chainAtStart, chainOpened;  // where the chain of levels stands before and after the large board opens

    struct {
        const char *word, *category;
    } options;  // the edition's part of their names, and their place in the panel
};

}
