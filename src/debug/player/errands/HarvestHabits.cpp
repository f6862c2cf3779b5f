// Teaches the simple player The Harvest List: its lines pay by themselves, and the last prize is claimed on the icon.
#include <string>

#include "debug/player/Belongings.h"
#include "debug/player/SimplePlayer.h"
#include "events/errands/harvest_list/CoinCollectModel.h"
#include "framework/Feature.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

// Only the next line of each kind can be done by one deed.
template <int target>
ResList NextHarvestPay() {
    const CoinCollectModel& list = CoinCollectModel::Instance();
    for (const CoinCollectModel::Task& task : CoinCollectModel::Tasks())
        if (list.IsRunning() && task.TargetType == target && !list.IsDone(task))
            return ResData::FromLists(task.RewardId, task.RewardNum);
    return {};
}

// What is not claimed is paid at the end.
ResList LastHarvestPrize() {
    return CoinCollectModel::Instance().IsOver() ? ResList() : CoinCollectModel::FinialRewards();
}

bool ClaimHarvest(SimplePlayer& player) {
    constexpr const char* button = "Root/TaskList/Viewport/Content/Dc_GameCoinCollect/Root/Button";
    if (!CoinCollectModel::Instance().CanCollect() || !player.CanPress(UINameConst::MergeMain, button)) return false;
    player.Press("claimed the harvest", UINameConst::MergeMain, button,
                 {.change = CountRewards(CoinCollectModel::FinialRewards())});
    player.Wait(SimplePlayer::Patience);
    return true;
}

}

void AddHarvestHabits(Feature& feature) {
    feature.Add(PossiblePrize{NextHarvestPay<CoinCollectModel::Gained>});
    feature.Add(PossiblePrize{NextHarvestPay<CoinCollectModel::Spent>});
    feature.Add(PossiblePrize{NextHarvestPay<CoinCollectModel::Special>});
    feature.Add(PossiblePrize{LastHarvestPrize});
    feature.Add(PlayerDuty{"harvests claimed", ClaimHarvest});
    feature.Add(StayingWindow{UINameConst::UICoinCollectTaskCompleted});
}

}
