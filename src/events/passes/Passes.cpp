// Joins the five seasons to the game.
#include <algorithm>

#include "events/kit/EventSetup.h"
#include "events/passes/BattlePassModel.h"
#include "events/passes/windows/PassWindows.h"
#include "game/economy/EnergyModel.h"

namespace Game {

void AddPassOptions(Feature& feature, EventSetup& event, BattlePassModel& model);
void AddSeasonKeys(Feature& feature);

namespace {

// Finishes one task after another until the next free prize is reached.
ResList PlayToNextPrize(BattlePassModel& model) {
    BattlePassTaskModel& tasks = model.Tasks();
    const TableBattlePassReward* next = model.GetRewardConfig(model.CurScoreRatio());
    while (next && !model.IsReached(next->id)) {
        const TableBattlePassTask* task = tasks.NextTask();
        if (!task) return {};
        for (int count = 0; count < task->number; ++count) tasks.TaskRefresh(task->type, task->mergeid, 1);
        tasks.Collect();
    }
    return next ? ResData::FromLists(next->normalRewardId, next->normalRewardNum) : ResList();
}

TrialSale Sell(const BattlePassModel& model, BuyType tier) {
    ResList goods = model.GetTierGoods(tier);
    std::erase_if(goods, [](const ResData& reward) {
        return reward.id == BattlePassModel::Points || reward.id == BattlePassModel::Bonus;
    });
    return {model.GetShopId(tier), goods};
}

int CountBoughtSeasons(const BattlePassModel& model) {
    return static_cast<int>(
        std::ranges::count_if(model.Seasons(), [](const auto& entry) { return entry.value->isPurchase.Get(); }));
}

ResList CountTakenPrizes(const BattlePassModel& model) {
    ResList taken;
    for (const auto& [key, season] : model.Seasons()) {
        const ResList ofSeason = BattlePassModel::GetTakenPrizes(*season);
        taken.insert(taken.end(), ofSeason.begin(), ofSeason.end());
    }
    return taken;
}

template <int number>
void AddSeason(Feature& feature) {
    BattlePassModel& model = BattlePassSeason<number>::Instance();
    EventSetup event(feature, model,
                     {.join = {&model, &BattlePassModel::RecordShowStart},
                      .earn = {&model, [&model] { return PlayToNextPrize(model); }},
                      .claim = {&model, [&model] {
                                    for (const auto* level : model.BattlePassRewardConfig())
                                        model.GetReward(level->id, PassSide::Normal);
                                }}});
    feature.OnInit({&model, [&model] { taskProgress.Listen({&model.Tasks(), &BattlePassTaskModel::TaskRefresh}); }});
    PurchaseTrial trial{.offer = {&model, [&model] { return Sell(model, BuyType::Golden); }},
                        .contents = {BattlePassConfigManager<number>::path, "rewardType_1", "rewardNum_1"},
                        .extras = {&model, [&model] { return CountBoughtSeasons(model); }},
                        .paidByExtras = {&model, [&model] { return CountTakenPrizes(model); }}};
    // The second season leaves the save at its end. Its copper pass brings nothing but goods.
    if (number == 2)
        trial = {.offer = {&model, [&model] { return Sell(model, BuyType::Copper); }},
                 .contents = {BattlePassConfigManager<number>::path, "oldRewardType_1", "oldRewardNum_1"}};
    AddPacks(feature, model, std::move(trial));
    AddPassWindows(feature, event, model);
    AddPassOptions(feature, event, model);
    if (model.Edition().hasFace) feature.Add(BattlePassState{{&model, &BattlePassModel::IsLocalPurchasing}});
}

}

void AddPasses(Feature& feature) {
    AddSeason<1>(feature);
    AddSeason<2>(feature);
    AddSeason<3>(feature);
    AddSeason<4>(feature);
    AddSeason<5>(feature);
    AddSeasonKeys(feature);
}

}
