#include "events/racing/rounds/RaceOptions.h"

#include "framework/DebugPanel.h"
#include "framework/NumberOption.h"

namespace Game {

void AddRaceOptions(Feature& feature, EventSetup& event, TimedEvent& model, const RaceOptions& names,
                    const std::vector<int>& guideSteps, const RaceOptionActions& actions) {
    auto addNumber = [&](const char* name, const char* label) {
        return AddNumberOption(feature, {name, names.category, label});
    };
    feature.Option({names.reset, names.category, names.resetLabel},
                   DebugPanel::HideThen([reset = actions.reset] { reset(); }));
    event.ResetGuideOption({names.resetGuide, names.category, names.resetGuideLabel}, guideSteps);
    auto score = addNumber(names.score, "需要增加的分数");
    feature.Option({names.addScore, names.category, "需要增加的分数"},
                   [score, add = actions.addScore] { add(*score); });
    auto index = addNumber(names.robotIndex, "需要设置的机器人索引");
    auto robotScore = addNumber(names.robotScore, "需要设置的机器人分数");
    feature.Option({names.setRobot, names.category, "设置机器人"},
                   [index, robotScore, set = actions.setRobotScore] { set(*index, *robotScore); });
    constexpr int lastSeconds = 10;
    feature.Option({names.endTime, names.category, "倒计时10秒"},
                   DebugPanel::HideThen([race = &model] { race->SetTempEndTime(lastSeconds); }));
}

}
