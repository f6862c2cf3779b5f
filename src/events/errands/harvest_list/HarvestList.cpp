// Joins The Harvest List to the game.
#include <algorithm>

#include "events/errands/harvest_list/CoinCollectModel.h"
#include "events/errands/harvest_list/Game_CoinCollect.h"
#include "events/errands/harvest_list/UICoinCollectMainController.h"
#include "events/errands/harvest_list/UICoinCollectTaskCompletedController.h"
#include "events/kit/EventSetup.h"
#include "framework/DebugPanel.h"
#include "framework/NumberOption.h"
#include "platform/core/Log.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

CoinCollectModel& Harvest() {
    return CoinCollectModel::Instance();
}

void OpenHarvestList() {
    if (Harvest().CanCollect()) return Harvest().CollectFinalReward();
    UIManager::Instance().OpenHomeWindow(UINameConst::UICoinCollectMain);
}

// Reports as much play as the next line lacks. Its reward may complete another one.
ResList FinishNextLine() {
    auto isDone = [](const CoinCollectModel::Task& task) { return Harvest().IsDone(task); };
    const auto& tasks = CoinCollectModel::Tasks();
    const std::vector<const CoinCollectModel::Task*> open =
        tasks.Where([&](const auto& task) { return !isDone(task); });
    if (open.empty()) return {};
    int missing = open.front()->CollectCount - Harvest().GetTaskCollectCount(*open.front());
    switch (open.front()->TargetType) {
        case CoinCollectModel::Gained: Harvest().OnAddRes(open.front()->CollectType, missing); break;
        case CoinCollectModel::Spent: Harvest().OnConsumeRes(open.front()->CollectType, missing); break;
        default: Harvest().OnGetCoin(missing);
    }
    ResList won;
    for (const CoinCollectModel::Task* task : open)
        if (isDone(*task))
            std::ranges::copy(ResData::FromLists(task->RewardId, task->RewardNum), std::back_inserter(won));
    if (Harvest().IsMaxLevel()) std::ranges::copy(CoinCollectModel::FinialRewards(), std::back_inserter(won));
    return won;
}

FinishedHarvestTask SampleHarvestNotice() {
    const CoinCollectModel::Task& task = *CoinCollectModel::Tasks().First();
    return {task, task.CollectCount / 2, PaidPrize({}, {})};
}

void LogHarvestStatus() {
    Log::Info("界面 {0}", UINameConst::UICoinCollectMain);
    Log::Info("活动GUID {0}", Harvest().Guid());
    Log::Info("活动是否开启 {0}", Harvest().IsUnlocked() ? "True" : "False");
    Log::Info("获取到服务器信息 {0}", WriteJson(Harvest().Storage()));
}

void AddHarvestOptions(Feature& feature) {
    constexpr const char* category = "金币收集";
    feature.Option({"ResetCoinRush", category, "重置金币收集"}, DebugPanel::HideThen([] { Harvest().RestartRun(); }));
    auto type = AddNumberOption(feature, {"CoinRushCollectType", category, "类型"});
    auto count = AddNumberOption(feature, {"CoinRushCollectCount", category, "数量"});
    feature.Option({"CoinRushConsume", category, "消耗"}, [type, count] { Harvest().OnConsumeRes(*type, *count); });
    feature.Option({"CoinRushAddRes", category, "获得"}, [type, count] { Harvest().OnAddRes(*type, *count); });
    feature.Option({"Console_CoinCollect", category, "控制台输出"}, LogHarvestStatus);
    feature.ScriptKey("harvest-lines", [] { return Harvest().Level(); });
}

}

void AddHarvestList(Feature& feature) {
    EventSetup event(feature, Harvest(), {.earn = FinishNextLine, .claim = [] { Harvest().CollectFinalReward(); }});
    feature.OnInit([] { Harvest().ListenToPlay(); });
    event.Window<UICoinCollectMainController>(UINameConst::UICoinCollectMain);
    event.Window<UICoinCollectTaskCompletedController>(UINameConst::UICoinCollectTaskCompleted, SampleHarvestNotice);
    UIManager::Instance()._WindowMetaPublic(UINameConst::UICoinCollectMain, UIWindowLayer::Normal, /*addUIMask=*/true);
    UIManager::Instance()._WindowMetaPublic(UINameConst::UICoinCollectTaskCompleted, UIWindowLayer::Tips,
                                            /*addUIMask=*/false);
    event.EndPopUp("CoinCollectModel.CanShowUnCollectRewardsUI");
    event.PopUp("CoinCollectModel.CanShowMainPopup", [] { return Harvest().CanShowMainPopup(); });
    event.Entry<Game_CoinCollect>({.key = "Dc_GameCoinCollect",
                                   .view = "Prefabs/Activity/CoinCollect/DynamicGame_CoinCollect",
                                   .open = OpenHarvestList,
                                   .isShown = [] { return Harvest().IsRunning() && !Harvest().IsOver(); },
                                   .progress =
                                       [] {
                                           return Progress{Harvest().Level(), CoinCollectModel::MaxLevel()};
                                       }});
    AddHarvestOptions(feature);
}

}
