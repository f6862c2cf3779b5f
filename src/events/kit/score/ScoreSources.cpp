#include "events/kit/score/ScoreSources.h"

#include "events/kit/model/TimedEvent.h"
#include "events/kit/views/EventIcon.h"
#include "game/economy/ResourceOwner.h"
#include "game/orders/strip/BaseOrderArea.h"
#include "game/orders/strip/OrderBadge.h"

namespace Game {

namespace {

class ScoreBadge : public OrderValueBadge {
public:
    Query<bool> isOpen;
    Query<int, const StorageOrderItem&> worth;
    int token = 0;

private:
    bool IsOpen() const override { return isOpen(); }
    ResData ValueOf(const StorageOrderItem& order) const override { return {token, worth(order)}; }
};

void AddOrders(TimedEvent* event, const ScoreSources& sources) {
    const ScoreSources::Orders& orders = *sources.orders;
    Query<bool> isOpen{event,
                       [event, narrower = orders.isOpen] { return event->IsRunning() && (!narrower || narrower()); }};
    auto& hooks = OrderHooks::Instance();
    hooks.tokens.Add(orders.turn, {event, [isOpen, orders, add = sources.add](const ServedOrder& served) {
                                       int points = isOpen() ? orders.worth(*served.order) : 0;
                                       if (points > 0) add({points, served.BadgePosition(orders.badge)});
                                   }});
    if (orders.tip)
        hooks.tip.Add(*orders.tip,
                      {event, [isOpen, orders, token = sources.token](const ServedOrder& served, ResList& tips) {
                           if (isOpen()) tips.push_back({token, orders.worth(*served.order)});
                       }});
    hooks.badge.Add(orders.badge, {event, [isOpen, orders, token = sources.token](BaseOrderArea& card) {
                                       auto& badge = card.AddBadge<ScoreBadge>(orders.badge, OrderValueBadge::View);
                                       badge.isOpen = isOpen;
                                       badge.worth = orders.worth;
                                       badge.token = token;
                                   }});
}

}

void AddScoreSources(Feature& feature, TimedEvent& model, const ScoreSources& sources) {
    TimedEvent* event = &model;
    auto give = [event, add = sources.add](int points, std::optional<Vec3> from) {
        if (points > 0) add({points, from});
    };
    if (UserData::IsResource(sources.token))
        feature.Add(ResourceOwner{
            .ids = {sources.token},
            .get = sources.total,
            .add = {event,
                    [event, give, isLate = sources.takesLateTokens](int /*id*/, int count,
                                                                    const ItemChangeReasonArgs&) {
                        if (event->IsRunning() || (isLate && event->IsPastPreview())) give(count, std::nullopt);
                    }},
            .grants = sources.total ? ResourceOwner::Grants::HubTellsBefore : ResourceOwner::Grants::TellsItself});
    if (sources.merges)
        BoardHooks::Instance().merged.Add(
            sources.merges->turn, {event, [event, give, worth = sources.merges->worth](int, int itemId, Vec3 position) {
                                       if (event->IsRunning()) give(worth(itemId), position);
                                   }});
    if (sources.orders) AddOrders(event, sources);
    if (sources.coins)
        UserData::Instance().coinsEarned.Add(sources.coins->turn,
                                             {event, [event, give, worth = sources.coins->worth](int, int count) {
                                                  if (event->IsRunning()) give(worth(count), std::nullopt);
                                              }});
    if (sources.energy)
        BoardHooks::Instance().energyTapped.Add(
            sources.energy->turn, {event, [event, give, worth = sources.energy->worth](const EnergyTap& tap) {
                                       if (event->IsRunning()) give(worth(tap), tap.position);
                                   }});
}

void FlyScore(const ScoreGain& gain, std::string_view iconOnBoard, std::string_view iconAtHome, Callback<int> landed) {
    if (!gain.from) return landed(gain.points);
    EventIcon::FlyShares(EventIcon::KeyInSight(iconOnBoard, iconAtHome), gain.points, *gain.from, std::move(landed));
}

}
