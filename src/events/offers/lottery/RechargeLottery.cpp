// Joins The Lucky Dip to the game.
#include <algorithm>
#include <iterator>

#include "events/offers/kit/OfferSetup.h"
#include "events/offers/lottery/RechargeLotteryModel.h"
#include "events/offers/lottery/UIRechargeLotteryController.h"

namespace Game {

namespace {

RechargeLotteryModel& Dip() {
    return RechargeLotteryModel::Instance();
}

// Returns the prize as the sheet states it.
ResList MakeUnlockedSpin() {
    const RechargeLotteryModel::Slot* slot = Dip().GetCurRechargeRewardIndex();
    if (!slot || !Dip().Storage().curRechargeCanSpin) return {};
    Dip().CompleteSpin(*slot);
    return ResData::FromLists(slot->RewardId, slot->RewardNum);
}

TrialSale OfferPaidSpin() {
    while (!MakeUnlockedSpin().empty()) continue;
    return Dip().HasPacks() ? TrialSale{.shopId = Dip().CurRechargeConfig()->RechargeId} : TrialSale{};
}

ResList WonPrizes() {
    Dip().RequireSheets();
    ResList won;
    for (const RechargeLotteryModel::Slot* slot : Dip().RewardConfigs())
        if (Dip().IsWon(*slot))
            std::ranges::copy(ResData::FromLists(slot->RewardId, slot->RewardNum), std::back_inserter(won));
    return won;
}

int CountSpins() {
    return Dip().Storage().totalSpinCount + (Dip().Storage().curRechargeCanSpin ? 1 : 0);
}

}

void AddRechargeLottery(Feature& feature) {
    OfferSetup offer(feature, Dip(),
                     {.offer = OfferPaidSpin,
                      .contents = {Config::RechargeLotteryConfigManager::path, "RewardId", "RewardNum"},
                      .extras = CountSpins,
                      .paidByExtras = WonPrizes},
                     {.earn = MakeUnlockedSpin});
    offer.Window<UIRechargeLotteryController>(UINameConst::UIRechargeLotteryMain);
    offer.PopUp("RechargeLotteryModel.CanShow", [] { return Dip().CanShow(); });
    offer.Entry({.key = "Dc_RechargeLottery",
                 .view = "Prefabs/Activity/RechargeLottery/DynamicHome_RechargeLottery",
                 .open = [] { Dip().TryOpenMain(); },
                 .redDot = [] { return Dip().ShowRedPoint(); }});
}

}
