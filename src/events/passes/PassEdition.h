#pragma once
// All that one of the five seasons has of its own. PassEditions.cpp lists them.
#include <string>
#include <string_view>

#include "events/kit/model/TimedEvent.h"
#include "events/passes/BattlePassEvents.h"
#include "events/passes/PassSheets.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/BattlePass.h"
#include "store/model/ProductKind.h"
#include "store/window/ShopHooks.h"

namespace Sdk {
class StorageHome;
}

namespace Game {

// What a season's views and keys are called. They follow from the number and the word in its folder's name.
struct PassNames {
    PassNames(int number, std::string_view word);

    std::string main, reward, addDay, buy, upgrade, refresh, start, end, endBuy;  // windows
    std::string refreshDuePopUp, endPopUp, refreshPopUp, startPopUp;              // in the pop-up queue, in its order
    std::string homeKey, homeView, boardKey, boardView;                           // icons
    std::string taskStrip;  // the node of the merge window for the steps of tasks
    std::string folder;     // of other views: "Activity/BattlePassThree/"
    std::string atlas, tile;
};

struct PassEdition {
    int number;  // 1 to 5; ends each notice on the bus
    PassNames names;
    EventInfo event;
    StorageDictionary<std::string, StorageBattlePass> StorageHome::*records;
    const PassSheets& (*sheets)();
    const PassBus& bus = passBus;

    eProductType product;
    std::string_view buyBackKey;       // the global number with the shop row that sells an ended season's golden side
    std::string_view upgradeCoolTime;  // the key under which the upgrade is offered once a day
    // What the upgrade brings: levels at once, or goods as the other tiers do.
    enum class Upgrade { SkipsLevels, BringsGoods } upgrade = Upgrade::BringsGoods;
    Protocol::ItemChangeReason reason = Protocol::ITEM_CHANGE_REASON_BP1;  // of tiers and boxes
    Protocol::MergeEventType mergeEvent = Protocol::MERGE_CHANGE_REASON_BP1;

    bool isEarly = false;  // The views of the first two are laid out in another way, and they have one track for all.
    // False for the second season: it has no icons, pop-ups, strip or tile, and makes no room for more energy.
    bool hasFace = true;
    ShopTile::Place tilePlace = {};
};

}
