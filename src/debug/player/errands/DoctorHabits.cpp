// Teaches the simple player Doctor's Orders: it looks at the chart when something is done, and ticks it off.
#include "debug/player/Belongings.h"
#include "debug/player/EventSteps.h"
#include "debug/player/SimplePlayer.h"
#include "events/errands/prescription/StageRewardModel.h"
#include "framework/Feature.h"
#include "platform/core/Format.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

StageRewardModel& Doctor() {
    return StageRewardModel::Instance();
}

bool LookAtChart(SimplePlayer& player) {
    return Doctor().CountReady() > 0 && OpenEntry(player, "Dc_GameStageReward");
}

// The last tick of a day pays, and that of the last day pays the soup too.
Booking BookTick(int stage) {
    int tasks = static_cast<int>(Doctor().GetCurrentStateTask(stage).size());
    if (Doctor().GetCurrentRewardProgress(stage) < tasks - 1) return {};
    Amounts paid = CountRewards(Doctor().GetCurrentRewards(stage));
    if (stage == StageRewardModel::StageCount)
        paid = Sum(paid, CountRewards(Doctor().GetCurrentRewards(StageRewardModel::FinalStage)));
    return {.change = paid};
}

bool TickOff(SimplePlayer& player) {
    const int stage = Doctor().CurrentStage();
    for (const StageRewardModel::TaskRow* task : Doctor().GetCurrentStateTask(stage)) {
        const std::string button = Format("Root/Scroll View/Viewport/Content/{0}/Receive", int{task->Id});
        if (!player.CanPress(UINameConst::UIPopupStageRewards, button)) continue;
        const Booking booking = BookTick(stage);
        player.Press(Format("ticked {0} off", int{task->Id}), UINameConst::UIPopupStageRewards, button, booking);
        player.Wait(booking.change.empty() ? SimplePlayer::Patience : 4);  // until the bottle is empty
        return true;
    }
    return false;
}

}

void AddDoctorHabits(Feature& feature) {
    feature.Add(PlayerHabit{"charts looked at", UINameConst::MergeMain, 20, LookAtChart});
    feature.Add(PlayerDuty{"tasks ticked off", TickOff});
}

}
