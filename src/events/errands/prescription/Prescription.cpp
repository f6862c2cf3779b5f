// Joins Doctor's Orders to the game.
#include "events/errands/prescription/StageRewardModel.h"
#include "events/errands/prescription/UIPopupStagerewardsController.h"
#include "events/kit/EventSetup.h"
#include "events/kit/views/PrizeBox.h"
#include "game/economy/TaskProgress.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "game/orders/model/OrderHooks.h"
#include "platform/data/JsonValue.h"
#include "store/model/StoreModel.h"

namespace Game {

namespace {

using TaskEnum = StageRewardModel::TaskEnum;

StageRewardModel& Doctor() {
    return StageRewardModel::Instance();
}

void CountDeed(TaskType kind, int id, int count) {
    constexpr int firstCard = static_cast<int>(TaskEnum::CardLevel1Type),
                  lastCard = static_cast<int>(TaskEnum::CardLevel5Type);
    int card = firstCard + id - 1;
    if (kind == TaskType::CollectCard && card >= firstCard && card <= lastCard)
        Doctor().AddCompletedTask(TaskEnum(card), count);
    if (kind == TaskType::GetStar) Doctor().AddCompletedTask(TaskEnum::StarType, count);
    if (kind == TaskType::FinishHunt) Doctor().AddCompletedTask(TaskEnum::DiamondType, count);
}

void TickOffTasks() {
    for (int stage = 1; stage <= StageRewardModel::StageCount; ++stage)
        for (const StageRewardModel::TaskRow* task : Doctor().GetCurrentStateTask(stage)) {
            StageRewardModel::Paid paid;
            Doctor().AddRewardTask(*task, paid);
        }
}

void ListenToPlay() {
    StageRewardModel* doctor = &Doctor();
    OrderHooks::Instance().tokens.Add(OrderToken::StageReward, {doctor, [doctor](const ServedOrder&) {
                                                                    doctor->AddCompletedTask(TaskEnum::OrderType, 1);
                                                                }});
    BoardHooks::Instance().merged.Add(MergedOrder::StageRewards, {doctor, [doctor](int, int, Vec3) {
                                                                      doctor->AddCompletedTask(TaskEnum::MergeType, 1);
                                                                  }});
    BoardHooks::Instance().energyTapped.Add(
        EnergyTapOrder::StageRewards,
        {doctor, [doctor](const EnergyTap& tap) { doctor->AddCompletedTask(TaskEnum::EnergyType, tap.energy); }});
    UserData::Instance().coinsEarned.Add(
        UserData::CounterOrder::StageRewards,
        {doctor, [doctor](int, int count) { doctor->AddCompletedTask(TaskEnum::GoldType, count); }});
    UserData::Instance().diamondsSpent.Add(UserData::CounterOrder::StageRewards,
                                           {doctor, [doctor](int count, bool isIgnore) {
                                                if (!isIgnore) doctor->AddCompletedTask(TaskEnum::DiamondType, count);
                                            }});
    StoreModel::Instance().purchaseGranted.Add(
        {doctor, [doctor](const Config::TableShop&) { doctor->AddCompletedTask(TaskEnum::ChargeType, 1); }});
}

// Reports what a task asks for, as play does.
void DoTask(const StageRewardModel::TaskRow& task) {
    int missing = task.Number - Doctor().GetCurrentTaskProgress(task);
    BoardHooks& board = BoardHooks::Instance();
    switch (TaskEnum(int{task.Type})) {
        case TaskEnum::EnergyType:
            if (missing < 1) return;
            return board.energyTapped.RaiseRange(EnergyTapOrder::StageRewards, EnergyTapOrder::StageRewards,
                                                 EnergyTap{.energy = missing});
        case TaskEnum::GoldType:
            if (missing < 1) return;
            return UserData::Instance().coinsEarned.RaiseRange(
                UserData::CounterOrder::StageRewards, UserData::CounterOrder::StageRewards, UserData::Coin, missing);
        case TaskEnum::OrderType:
            for (ServedOrder served; missing > 0; --missing)
                OrderHooks::Instance().tokens.RaiseRange(OrderToken::StageReward, OrderToken::StageReward, served);
            return;
        case TaskEnum::MergeType:
            for (; missing > 0; --missing)
                board.merged.RaiseRange(MergedOrder::StageRewards, MergedOrder::StageRewards, 0, 0, {});
            return;
        default: return Doctor().AddCompletedTask(TaskEnum(int{task.Type}), missing);
    }
}

// Does all that is asked for in the first stage where something is left to do.
ResList FinishStage() {
    for (int stage = 1; stage <= StageRewardModel::StageCount; ++stage) {
        bool wasOpen = false;
        for (const StageRewardModel::TaskRow* task : Doctor().GetCurrentStateTask(stage)) {
            wasOpen |= Doctor().GetTaskState(*task) == StageRewardModel::TaskStateEnum::Normal;
            DoTask(*task);
        }
        if (!wasOpen) continue;
        ResList rewards = Doctor().GetCurrentRewards(stage);
        if (stage < StageRewardModel::StageCount) return rewards;
        for (const ResData& reward : Doctor().GetCurrentRewards(StageRewardModel::FinalStage))
            rewards.push_back(reward);
        return rewards;
    }
    return {};
}

}

void AddPrescription(Feature& feature) {
    EventSetup event(feature, Doctor(), {.join = [] {}, .earn = FinishStage, .claim = TickOffTasks});
    event.Window<UIPopupStagerewardsController>(UINameConst::UIPopupStageRewards);
    event.Window<PrizeBox>(UINameConst::UIStagerewardsOpenBox, {.rewards = {{1001, 1}, {UserData::Energy, 23}}});
    event.PopUp("StageRewardModel.CanShowUI", [] { return Doctor().CanShowUI(); });
    for (auto [key, view] : {std::pair{"Dc_HomeStageReward", "Prefabs/Activity/Stagerewards/DynamicHome_Stagerewards"},
                             std::pair{"Dc_GameStageReward", "Prefabs/Activity/Stagerewards/DynamicGame_Stagerewards"}})
        event.Entry({.key = key,
                     .view = view,
                     .open = StageRewardModel::OpenStageRewardUI,
                     .isShown = [] { return Doctor().IsPlaying(); },
                     .redDot = [] { return Doctor().CountReady(); }});
    ListenToPlay();
    feature.OnInit([] { taskProgress.Listen({&Doctor(), CountDeed}); });

    // What counts for tasks of a type, or "stage", or how many tasks are "ready".
    feature.ScriptKey("doctor", [](const std::string& what) {
        if (what == "stage") return Doctor().CurrentStage();
        if (what == "ready") return Doctor().CountReady();
        return Doctor().Storage().taskCompletedNum.Get(ScriptInteger(what));
    });
    constexpr const char* category = "阶段奖励";
    feature.Option({"ResetStageReward", category, "重置阶段奖励"}, [] { Doctor().RestartRun(); });
    feature.Option({"CompleteAllStageReward", category, "设置所有任务为未领奖状态"},
                   [] { Doctor().DebugCompleteAllStageReward(); });
    feature.Option({"ResetRewards", category, "重置宝箱领取状态"}, [] { Doctor().Storage().getRewardIds.Clear(); });
}

}
