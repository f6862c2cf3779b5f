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

// After a restart the store can be quicker than the schedule. Without its run and its sheets, the event would not know
// what it owes.
bool EventPacks::PrepareDelivery() {
    event.RequireSheets();
    return event.CanBePlayed() && ActivityManager::Instance().HasSchedule();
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
