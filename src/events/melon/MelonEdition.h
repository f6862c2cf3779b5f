#pragma once
// All that one edition of the melon event has of its own, whatever its boards are like. MelonEditions.cpp and
// cellar/CellarEditions.cpp list them.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "common/events/Event.h"
#include "events/kit/model/TimedEvent.h"
#include "game/orders/model/OrderHooks.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/ItemChangeReasonArgs.h"
#include "store/model/ProductKind.h"
#include "tutorial/GuideTypes.h"

namespace Game {

struct MelonEdition {
    struct Entry {
        std::string_view key, view;
    };

    EventInfo event;
    const char* sheetsPath;

    eProductType product;
    bool (*sellsPair)();                // a paid pack with a free one, in place of a plain pack
    const char* plainPackReport = "0";  // what analytics hears of a plain one; a pair is "1"
    std::string_view packageCoolTimeKey;
    ItemChangeReasonArgs packReason = {Protocol::ITEM_CHANGE_REASON_MERGEACT_PACKAGE_SUCCESS};
    ItemChangeReasonArgs albumReason = {Protocol::ITEM_CHANGE_REASON_SUMMER_TWO_GET};

    // What analytics hears of.
    struct {
        Protocol::GameEventType tokenWon = Protocol::GAME_EVENT_SUMMER_TWO_GETMELON,
                                merged = Protocol::GAME_EVENT_SUMMER_TWO_MERGEMELON,
                                lastGrown = Protocol::GAME_EVENT_SUMMER_TWO_PRIZE,
                                prizeWon = Protocol::GAME_EVENT_SUMMER_TWO_GETITEM,
                                packOffered = Protocol::GAME_EVENT_MERGEACT_TWO_PACKAGE_POP,
                                packChosen = Protocol::GAME_EVENT_MERGEACT_TWO_PACKAGE_PURCHASE,
                                packPaid = Protocol::GAME_EVENT_MERGEACT_TWO_PACKAGE_SUCCESS;
        Protocol::MergeEventType itemWon = Protocol::MERGE_CHANGE_REASON_SUMMER_TWO_GET;
    } reports = {};

    const Event<>* itemCame = nullptr;  // is posted after each new item on the boards
    double smallPrizeAfter = 1;         // seconds until the prize of what came along with a melon shows

    // What brings the event's tokens, and what shows them. Without these, orders bring none.
    std::optional<OrderToken> orderToken = {};
    std::optional<OrderBadgeKind> orderBadge = {};
    std::vector<int> tokens = {};  // those that are resources; they fly to the event's icon

    struct {
        std::string_view main, start, album = {}, newLevel, end, help, gift, pair = {}, prizes = {};
    } windows;
    struct {
        std::string_view ended, start, package;
    } popUps;                                         // names in the pop-up queue
    Entry home, board, giftHome = {}, pairHome = {};  // an edition may lack the last two

    std::string_view giftButton = {};  // in the main window
    struct {
        int first, last, guideType;
    } lessons;                          // rows of the guide table, and the set that they make
    GuideTriggerPosition compost = {};  // how to throw things away

    struct {
        const char *word, *category;     // the edition's part of their names, and their place in the panel
        bool resetTeachesAgain = false;  // to start afresh forgets the lessons too
        bool areFew = false;
    } options;

    std::string Folder() const { return std::string(board.view.substr(0, board.view.rfind('/') + 1)); }  // of its views
};

}
