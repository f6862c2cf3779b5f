#include "game/rewards/ExperienceProgress.h"

#include <algorithm>
#include <optional>
#include <utility>

#include "game/economy/ExperenceModel.h"
#include "game/economy/UserData.h"
#include "game/merge/model/MergeEvent.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/LevelWindows.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "ui/windows/WindowTurn.h"

namespace Game {

void ExperienceProgress::OnCreate() {
    slider = &Child<Slider>("StarNode");
    countText = &Child<Text>("Text");
    Child<Button>("").clicked.Add({this, &ExperienceProgress::OnExpBtnClick});
    MergeEvent::DO_REFRESH_EXPERENCE.Listen({this, &ExperienceProgress::OnRefreshExp});
    Refresh();
}

void ExperienceProgress::OnExpBtnClick() {
    if (ExperenceModel::Instance().IsCanLevelUp())
        CheckLevelUp({});
    else
        UIManager::Open<UIPopupMergeLevelTipsController>();
}

void ExperienceProgress::Refresh() {
    countText->SetText(Utils::FormatNumber(ExperenceModel::Instance().GetLevel()));
    MoveTo(LandedShare());
}

void ExperienceProgress::UpdateText(Callback<> callBack) {
    Tween::Delayed(MoveTo(LandedShare()), std::move(callBack));
}

float ExperienceProgress::LandedShare() const {
    int total = ExperenceModel::Instance().GetCurrentLevelTotalExp();
    int landed = CurrencyGroupManager::Instance().GetShown(UserData::Exp);
    return total > 0 ? std::min(1.f, static_cast<float>(landed) / static_cast<float>(total)) : 1;
}

// A full bar takes a second at most.
float ExperienceProgress::MoveTo(float share) {
    float seconds = std::min(std::abs(share - slider->Value()) * 10, 1.f);
    moving.Kill();
    moving = Tween::Value(*slider, share, seconds);
    return seconds;
}

void ExperienceProgress::OnRefreshExp(bool hasLevelRisen) {
    if (!hasLevelRisen) return Refresh();
    MoveTo(1);
    moving.OnEnd({this, [this] {
                      slider->SetValue(0);
                      Refresh();
                  }});
}

void ExperienceProgress::CheckLevelUp(Callback<> done) {
    if (done) waiting.push_back(std::move(done));
    if (walk.IsRunning()) return;
    if (ExperenceModel::Instance().IsCanLevelUp())
        walk = Start(this, LevelUps());
    else
        Finish();
}

void ExperienceProgress::Finish() {
    for (auto& done : std::exchange(waiting, {})) done();
}

Routine ExperienceProgress::LevelUps() {
    auto& levels = ExperenceModel::Instance();
    std::optional<WindowTurn> turn;  // at the start, the pop-ups of the login are due as well
    int before = 0;
    // A window that gains no level would come back for ever.
    while (levels.IsCanLevelUp() && levels.GetLevel() != before) {
        before = levels.GetLevel();
        turn.emplace();
        co_await NextFrame();
        UIManager::Open<UIPopupMergeLevelTipsShowController>();
        co_await Until([] { return !UIManager::Opened<UIPopupMergeLevelTipsShowController>(); });
        if (levels.IsCanLevelUp()) continue;
        turn.reset();
        co_await Seconds(1.5);  // enough may land meanwhile for the next one
    }
    turn.reset();
    Finish();
}

}
