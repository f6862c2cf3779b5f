#include "events/kit/packs/EventPacks.h"

#include <utility>

#include "events/kit/model/PaidPrize.h"
#include "game/economy/RewardExchange.h"
#include "liveops/schedule/ActivityManager.h"

namespace Game {

namespace {

TrialSale FirstPackOf(const EventPacks& packs) {
    const std::vector<Deal> all = packs.Packs();
    return all.empty() ? TrialSale() : TrialSale{all.front().shopId, all.front().goods};
}

}

std::optional<Deal> EventPacks::FindDeal(int shopId) const {
    for (const Deal& deal : Packs())
        if (deal.shopId == shopId) return deal;
    return {};
}

// After a restart the store can be quicker than the schedule. Without its run, the event would not know what it owes,
// and would offer the same pack again. Without its sheets, it owes the goods that the window has shown; what is no
// goods, such as a spin, waits for them.
bool EventPacks::PrepareDelivery(int shopId) {
    event.RequireSheets();
    if (!event.IsInitFromServer() && !ActivityManager::Instance().HasFreshSchedule()) return false;
    const std::optional<Deal> noted = event.CanBePlayed() ? std::nullopt : NotedDeal(shopId);
    return event.CanBePlayed() || (noted && !noted->goods.empty());
}

// Without its sheets no run can move on, so a payment brings all that was shown, with what would have followed.
std::string EventPacks::CurrentRound() const {
    return event.CanBePlayed() ? event.RunOfRecord() : std::string();
}

void EventPacks::GiveOrKeep(const ResList& rewards, const Query<bool, const ResData&>& keep,
                            GiveOptions options) const {
    auto isKept = [&](const ResData& good) { return keep(good) || LaterUse::PutIfRefused(good); };
    PaidPrize(rewards, ReportGoods(rewards, options.data1), Unowned(isKept))
        .Show(std::move(options.landed), std::move(options.collected));
}

void AddPacks(Feature& feature, EventPacks& packs, PurchaseTrial trial) {
    if (!trial.offer) trial.offer = {&packs.AsEvent(), [&packs] { return FirstPackOf(packs); }};
    trial.event = packs.AsEvent().Info().key;
    AddPackProduct(feature, packs, std::move(trial));
}

}
