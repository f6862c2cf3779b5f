// The debug options of the seasons.
#include <array>

#include "events/kit/EventSetup.h"
#include "events/kit/model/EventPopUps.h"
#include "events/passes/BattlePassModel.h"
#include "framework/DebugPanel.h"
#include "framework/NumberOption.h"
#include "framework/Registry.h"
#include "platform/data/JsonValue.h"
#include "sdk/storage/records/Home.h"

namespace Game {

namespace {

struct OptionNames {
    const char *category, *reset, *end;
    std::array<const char*, 2> guides;  // two do the same in the first season's category
    const char *completeTask, *completeAll, *addScore;
    const char *taskType, *mergeId, *taskNum, *score, *refreshTime;
};

constexpr OptionNames namesOf[] = {
    {"战令一期",
     "RestBattlePass",
     "BattlePassSetEnd",
     {"RestBattlePass1Guide", "RestBattlePass3Guide"},
     "CompleteTask",
     "CompleteAllBPTask",
     "AddBattlePassStore",
     "TaskType",
     "MergeId",
     "TaskNum",
     "AddStore",
     "TrefreshTime1"},
    {"战令2期",
     "RestBattlePass2",
     nullptr,
     {},
     "CompleteTask2",
     "CompleteAllBPTask2",
     "AddBattlePassStore2",
     "TaskType2",
     "MergeId2",
     "TaskNum2",
     "AddStore2",
     "TrefreshTime"},
    {"战令三期",
     "RestBattlePass3",
     "BattlePass3SetEnd",
     {},
     "CompleteTask3",
     "CompleteAllBP3Task",
     "AddBattlePass3Store",
     "TaskType3",
     "MergeId3",
     "TaskNum3",
     "AddStore3",
     "TrefreshTime3"},
    {"战令四期",
     "RestBattlePass4",
     "BattlePass4SetEnd",
     {"RestBattlePass4Guide"},
     "CompleteTask4",
     "CompleteAllBP4Task",
     "AddBattlePass4Store",
     "TaskType4",
     "MergeId4",
     "TaskNum4",
     "AddStore4",
     "TrefreshTime4"},
    {"战令五期",
     "RestBattlePass5",
     "BattlePass5SetEnd",
     {"RestBattlePass5Guide"},
     "CompleteTask5",
     "CompleteAllBP5Task",
     "AddBattlePass5Store",
     "TaskType5",
     "MergeId5",
     "TaskNum5",
     "AddStore5",
     "TrefreshTime5"},
};

// Seasons that share their notices hear of the same deeds.
void CountDeed(const BattlePassModel& model, TaskType kind, int mergeId, int count) {
    for (const RegisteredEvent& event : Registry<RegisteredEvent>::All()) {
        auto* other = dynamic_cast<BattlePassModel*>(event.model);
        if (other && &other->Edition().bus == &model.Edition().bus) other->Tasks().TaskRefresh(kind, mergeId, count);
    }
}

void Reset(BattlePassModel& model) {
    if (model.Seasons().IsEmpty()) return;
    model.ClearActivityData();
    model.InitServerDataFinish();
    ForgetDailyPopUp(model.Edition().upgradeCoolTime);
}

}

void AddSeasonKeys(Feature& feature) {
    auto passOf = [](const std::string& key) -> BattlePassModel& {
        return dynamic_cast<BattlePassModel&>(*EventTrials::Find(key).model);
    };
    feature.ScriptKey("season", [passOf](const std::string& key) {
        BattlePassModel& pass = passOf(key);
        JsonValue state(JsonValue::Kind::Object);
        state.Set("score", pass.CurScoreRatio());
        state.Set("level", pass.GetActivityLevel());
        state.Set("waiting", pass.CanGetRewardCount());
        state.Set("finished", pass.Tasks().GetCompleteNum());
        state.Set("isBought", pass.IsPurchase());
        return state;
    });
    feature.Option({.name = "season-collect", .label = "Collect all points and prizes of a season (KEY)"},
                   [passOf](const std::string& key) {
                       BattlePassModel& pass = passOf(key);
                       pass.Tasks().Collect();
                       if (pass.Tasks().IsRefreshDue()) pass.Tasks().Refresh();
                       for (const auto* level : pass.BattlePassRewardConfig())
                           for (PassSide side : {PassSide::Normal, PassSide::Golden}) pass.GetReward(level->id, side);
                   });
}

void AddPassOptions(Feature& feature, EventSetup& event, BattlePassModel& model) {
    const OptionNames& names = namesOf[model.Edition().number - 1];
    auto number = [&](const char* name, const char* label) {
        return AddNumberOption(feature, {name, names.category, label});
    };
    feature.Option({names.reset, names.category, "重置战令"}, [&model] { Reset(model); });
    if (names.end)
        feature.Option({names.end, names.category, "活动倒计时10秒"}, [&model] {
            DebugPanel::Get().Hide();
            model.SetTempEndTime(10);
        });
    for (const char* guide : names.guides)
        if (guide) event.ResetGuideOption({guide, names.category, "重置战令引导"}, {450, 451, 452});

    auto kind =
        AddNumberOption(feature,
                        {.name = names.taskType,
                         .category = names.category,
                         .label = "任务类型",
                         .meaning = "1 serves orders, 2 gets the item MergeID, 3 spends it, 4 merges, 5 gains it"},
                        static_cast<int>(TaskType::Serve));
    auto mergeId = number(names.mergeId, "MergeID");
    auto count = number(names.taskNum, "任务数量");
    feature.Option({names.completeTask, names.category, "完成任务"},
                   [&model, kind, mergeId, count] { CountDeed(model, TaskType(*kind), *mergeId, *count); });
    feature.Option({names.completeAll, names.category, "完成所有任务"}, [&model] { model.Tasks().CompleteAll(); });
    auto score = number(names.score, "增加分数");
    feature.Option({names.addScore, names.category, "增加分数"}, [&model, score] {
        model.AddScore(*score);
        model.Edition().bus.storeRefresh.Raise(*score, model.Edition().number);
    });
    auto refreshTime = std::make_shared<int>(0);
    feature.Option(
        {names.refreshTime, names.category, "任务更新时间"},
        [&model, refreshTime](int seconds) {
            *refreshTime = seconds;
            if (!model.Seasons().IsEmpty()) model.Tasks().Storage().refreshTime = seconds;
        },
        [refreshTime] { return *refreshTime; });
    if (model.Edition().number == 2)
        feature.Option(
            {"IsBattleOldUser", names.category, "新老用户"},
            [](bool isSet) {
                auto& groups = SavedHome().abTestConfig;
                if (isSet)
                    groups.Set("BattlePass", "BattlePass");
                else
                    groups.Remove("BattlePass");
            },
            [] { return SavedHome().abTestConfig.ContainsKey("BattlePass"); });
}

}
