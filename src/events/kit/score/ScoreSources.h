#pragma once
// Where an event's points come from. One call joins the event to merges, orders, coins and energy, puts the badge on
// the order cards that tells what each is worth, and accepts the token that other rewards may contain:
//
//   AddScoreSources(feature, model,
//                   {.add = {&model, &CatModel::AddScore},
//                    .token = UserData::CatSwimming,
//                    .merges = {{MergedOrder::CatSwimming, [](int item) { return PointsOf(Sheets().items, item); }}},
//                    .orders = {{.turn = OrderToken::CatSwimming, .badge = OrderBadgeKind::CatSwimming,
//                                .worth = [](const StorageOrderItem& order) { return PointsOf(Sheets().orders, order);
//                                }}}});
//
//   void CatModel::AddScore(const ScoreGain& gain) {
//       Storage().totalScore += gain.points;  // settle everything first
//       FlyScore(gain, Dc_GameCatSwimming, Dc_HomeCatSwimming);
//   }
//
// The sources are asked only while the event runs. ScoreSheets.h reads the usual sheets.
#include <optional>
#include <string_view>

#include "framework/Feature.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "game/orders/model/OrderHooks.h"

namespace Game {

class TimedEvent;

struct ScoreGain {
    int points = 0;
    std::optional<Vec3> from = {};  // the place in the world where they were won, if there is one
};

struct ScoreSources {
    // Each names its turn among the features that hear of the same deed, and says how many points it is worth.
    struct Merges {
        MergedOrder turn;
        Query<int, int /*itemId*/> worth;  // of the item that was made
    };
    struct Orders {
        OrderToken turn;
        OrderBadgeKind badge;
        Query<int, const StorageOrderItem&> worth;
        std::optional<OrderTip> tip = {};  // the video after an order offers the points again
        Query<bool> isOpen = {};           // narrows that the event runs
    };
    struct Coins {
        UserData::CounterOrder turn;
        Query<int, int /*count*/> worth = [](int count) { return count; };
    };
    struct Energy {
        EnergyTapOrder turn;
        Query<int, const EnergyTap&> worth = [](const EnergyTap& tap) { return tap.energy; };
    };

    Callback<const ScoreGain&> add;  // its gains have at least one point
    int token = 0;  // The resource that stands for a point. Granting it adds points. (Or an item, which only shows on
                    // the badges.)
    bool takesLateTokens = false;  // A token that comes after the end counts, and Settle pays for it.
    Query<int> total = {};  // What the player has. With it the token has an amount, and each grant of it is reported.
    std::optional<Merges> merges = {};
    std::optional<Orders> orders = {};
    std::optional<Coins> coins = {};
    std::optional<Energy> energy = {};
};

void AddScoreSources(Feature& feature, TimedEvent& event, const ScoreSources& sources);

// Flies tokens from where the points were won to whichever of the event's icons is in sight. `landed` runs for each one
// with its share of the points, and at once for points that don't fly.
void FlyScore(const ScoreGain& gain, std::string_view iconOnBoard, std::string_view iconAtHome,
              Callback<int> landed = {});

}
