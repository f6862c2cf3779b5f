// Teaches the simple player The Tombola: it spins as often as it can.
#include "debug/player/Belongings.h"
#include "debug/player/EventSteps.h"
#include "debug/player/SimplePlayer.h"
#include "events/errands/tombola/CoinSpinModel.h"
#include "events/errands/tombola/UICoinSpinMainController.h"
#include "framework/Feature.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

CoinSpinModel& Tombola() {
    return CoinSpinModel::Instance();
}

bool CanSpin() {
    return Tombola().IsPlaying() && Tombola().GetCoinSpinNum() > 0;
}

bool GoToTombola(SimplePlayer& player) {
    return CanSpin() && OpenEntry(player, "Dc_GameCoinSpin");
}

// One field, or all that are left and the box.
Booking BookSpin() {
    const CoinSpinModel::Stage& stage = *Tombola().GetCoinSpinStage(Tombola().CurrentWheel());
    std::vector<Amounts> prizes;
    for (int field : Tombola().FieldsLeft(stage.SpinIndex))
        prizes.push_back(CountRewards(CoinSpinModel::PrizeOf(stage, field)));
    if (!Tombola().CanGetAllRewards()) return {.oneOf = prizes};
    Amounts all = CountRewards(CoinSpinModel::BoxOf(stage));
    for (const Amounts& prize : prizes) all = Sum(all, prize);
    return {.change = all};
}

bool SpinWheel(SimplePlayer& player) {
    const auto* window = UIManager::Opened<UICoinSpinMainController>();
    if (!CanSpin() || !window || window->IsBusy() || !player.CanPress(UINameConst::UICoinSpinMain, "Root/SpinButton"))
        return false;
    player.Press("spun the wheel", UINameConst::UICoinSpinMain, "Root/SpinButton", BookSpin());
    player.Wait(SimplePlayer::Patience);
    return true;
}

}

void AddTombolaHabits(Feature& feature) {
    feature.Add(PlayerHabit{"tombolas visited", UINameConst::MergeMain, 20, GoToTombola});
    feature.Add(PlayerDuty{"wheels spun", SpinWheel});
    feature.Add(PlayerDuty{"wheels watched", WatchWindow<UICoinSpinMainController>});
}

}
