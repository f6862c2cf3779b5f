#include "game/rewards/LevelWindows.h"

#include "common/events/EventDispatcher.h"
#include "config/global/GlobalConfigManager.h"
#include "config/merge/GameConfigManager.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/ResData.h"
#include "game/merge/model/MergeEvent.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/Prize.h"
#include "platform/core/Format.h"
#include "platform/time/Timers.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {
namespace {

constexpr auto Rewards = "Root/ContentGroup/UnitList";
constexpr int levelSound = 29;

ResList RewardsOf(int level) {
    const Config::TableLevel* row = ExperenceModel::GetCurrentLevelConfigByLevel(level);
    return row ? ResData::FromLists(row->reward, row->amount) : ResList();
}

}

void UIPopupMergeLevelTipsController::PrivateAwake() {
    BindClick("Root/ContentGroup/CloseButton", [this](Node&) { AnimCloseWindow(); });
}

void UIPopupMergeLevelTipsController::OnOpenWindow(const Value::List&) {
    auto& levels = ExperenceModel::Instance();
    bool isLast = levels.IsMaxLevel();
    GetItem<Text>("Root/ContentGroup/Slider/StarSlider/Text")->SetText(std::to_string(levels.GetLevel()));
    GetItem<Slider>("Root/ContentGroup/Slider")->SetValue(isLast ? 1 : levels.GetPercentExp());
    GetItem<Text>("Root/ContentGroup/Slider/ExperienceText")
        ->SetText(isLast ? std::to_string(levels.GetExp())
                         : Format("{0}/{1}", levels.GetExp(), levels.GetCurrentLevelTotalExp()));
    GetItem<Text>("Root/ContentGroup/NextText")->SetText(Localized(isLast ? "ui_level_max" : "ui_level_next"));
    ResList rewards = isLast ? ResList() : RewardsOf(levels.GetLevel());
    const Node& list = *GetItem(Rewards);
    for (int i = 0; i < list.ChildCount(); ++i) {
        bool isUsed = i < static_cast<int>(rewards.size());
        list.Child(i)->SetActive(isUsed);
        if (isUsed) ShowPrize(*list.Child(i), rewards[static_cast<size_t>(i)]);
    }
}

void UIPopupMergeLevelTipsShowController::PrivateAwake() {
    isPlayDefaultAudio = false;
    BindClick("Root/ContentGroup/Button", [this](Node&) { Collect(); });
}

void UIPopupMergeLevelTipsShowController::OnOpenWindow(const Value::List&) {
    constexpr double untilFirst = 0.2, between = 0.1;
    UIManager::Instance().CloseWindow(UINameConst::UIPopupMergeLevelTips, true);
    auto& levels = ExperenceModel::Instance();
    left = levels.GetLevel();
    levels.LevelUp();
    AudioManager::PlaySound(Config::GlobalConfigManager::GetSoundName(levelSound));
    GetItem<Text>("Root/ContentGroup/StarGroup/Text")->SetText(std::to_string(levels.GetLevel()));
    ResList rewards = RewardsOf(left);
    const Node& list = *GetItem(Rewards);
    for (size_t i = 0; i < rewards.size() && list.Child(static_cast<int>(i)); ++i) {
        Node* slot = list.Child(static_cast<int>(i));
        ShowPrize(*slot, rewards[i]);
        slot->SetActive(true);  // in its place at once, so that the others need not move
        slot->SetLocalScale(0);
        After(this, untilFirst + static_cast<double>(i) * between, [slot] {
            slot->SetLocalScale(0.6f);
            Tween::Scale(*slot, 1, 0.22f).SetEase(Ease::OutBack);
        });
    }
}

void UIPopupMergeLevelTipsShowController::Collect() {
    if (!left) return;
    std::vector<FlyObjectManager::Gain> gains;
    const Node& list = *GetItem(Rewards);
    for (const ResData& reward : RewardsOf(std::exchange(left, 0)))
        if (Node* slot = list.Child(static_cast<int>(gains.size()))) gains.push_back({reward, slot->Position()});
    FlyObjectManager::Instance().FlyObject(
        gains, [] { EventDispatcher::Instance().DispatchEventImmediately(MergeEvent::MERGE_REWARD_REFRESH); });
    AnimCloseWindow();
}

void UIPopupMergeLevelTipsShowController::OnCloseWindow(bool) {
    if (left) EventDispatcher::Instance().DispatchEventImmediately(MergeEvent::MERGE_REWARD_REFRESH);
}

}
