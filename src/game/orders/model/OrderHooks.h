#pragma once
// Events, ads and the piggy bank join the life of an order here. Each adds its rows at start-up; the enums fix the
// order in which the rows run, whoever joins first.
//
//   auto& hooks = OrderHooks::Instance();
//   hooks.tokens.Add(OrderToken::DayLoop, {this, [this](const ServedOrder& served) {
//       AddScore(GetRandomTaskScore(*served.order));
//       FlyScore(served.BadgePosition(OrderBadgeKind::DayLoop));
//   }});
//
// `counted`, `reported`, `tokens`, `tip` and `finished` run in this order inside the one step that serves an order.
// Events that the orders ask questions of implement an interface of OrderEvents.h as well.
#include "framework/OrderedCallbacks.h"
#include "framework/Singleton.h"
#include "game/orders/model/ServedOrder.h"

namespace Game {

class BaseOrderArea;

enum class OrderCounter { StarJourney, AdOrderCount };
enum class OrderToken {
    Detective,
    ThemeDecoration,
    StarJourney,
    BalloonRacing,
    MoleBurrowing,
    CatSwimming,
    FrenzyCard,
    WatermelonTwo,
    WatermelonThree,
    WatermelonFour,
    WatermelonSix,
    WatermelonFive,
    SurpriseBox,
    DayLoop,
    StageReward,
    FishCulture,
    Other,
};
enum class OrderTip { CatSwimming, FishCulture, BalloonRacing, MoleBurrowing, DayLoop, Other };
enum class OrderFinished { DailyVideoShop, PigBank, Tip, Other };
enum class OrderFlight { Detective, ThemeDecoration, StarJourney, Other };

class OrderHooks : public Singleton<OrderHooks> {
public:
    // ---- Serving

    OrderedCallbacks<OrderCounter, const ServedOrder&> counted;  // the order is still open
    CallbackList<const ServedOrder&> reported;                   // analytics has been told; the coin recovery follows
    OrderedCallbacks<OrderToken, ServedOrder&> tokens;           // events pay, before the order's own rewards
    // A row appends what its event paid, for the video that offers it again. Counts below 1 are dropped.
    OrderedCallbacks<OrderTip, const ServedOrder&, ResList&> tip;
    OrderedCallbacks<OrderFinished, const ServedOrder&> finished;  // everything is taken and paid

    // ---- Cards

    OrderedCallbacks<OrderBadgeKind, BaseOrderArea&> badge;     // a card is made; see strip/OrderBadge.h
    OrderedCallbacks<OrderFlight, const ServedOrder&> flights;  // the rewards leave the card; tokens fly with them
    CallbackList<> cardLeft;  // the last served card has gone: the moment for an interstitial
};

}

extern template class Framework::Singleton<Game::OrderHooks>;
