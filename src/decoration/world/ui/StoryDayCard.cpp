#include "decoration/world/ui/StoryDayCard.h"

#include "decoration/world/model/DaysManager.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/tips/RewardTipController.h"
#include "platform/animation/Animator.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizationManager.h"
#include "services/localization/LocalizeText.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/widgets/AnimControlManager.h"
#include "ui/windows/UIManager.h"

namespace Game {

void StoryDayCard::OnCreate() {
    Child<Animator>("").resumes = true;  // on the way back from a room it stays away, if it was
    Child<Button>("Card").clicked.Add({this, &StoryDayCard::ShowNextReward});
    RewardTipController::RegisterTips(Child("Card"));
}

void StoryDayCard::OnFrame() {
    const DaysManager& days = DaysManager::Instance();
    bool belongs = AnimControlManager::Instance().IsShow(AnimKey::Main_Group) && days.GetDayConfig();
    if (belongs != std::exchange(isShown, belongs)) Child<Animator>("").Play(belongs ? "appear" : "disappear");
    if (belongs && (days.DayNum() != shownDay || days.DayStep() != shownStep)) Refresh();
}

void StoryDayCard::Refresh() {
    constexpr float cardArrives = 0.35f, fillSeconds = 0.4f;
    const DaysManager& days = DaysManager::Instance();
    bool isFirstLook = shownDay < 0, isNewDay = days.DayNum() != shownDay;
    shownDay = days.DayNum();
    shownStep = days.DayStep();

    auto* title = Child("Card/Title").Require<LocalizeText>();
    title->SetTerm("UI_world_day");
    title->SetTermFormats({Utils::FormatNumber(shownDay + 1)});
    int done = shownStep + 1, asked = std::max(int(days.GetDayConfig()->nodeNumber), 1);
    Child<Text>("Card/Slider/Text").SetText(Format("{0:N0} / {1:N0}", done, asked));

    MarkPresents(asked);
    Child("Card/Slider/Text").SetActive(!presents.contains(0));  // one for each step counts by itself, and covers it

    auto& slider = Child<Slider>("Card/Slider");
    float share = static_cast<float>(done) / static_cast<float>(asked);
    Tween::KillOf(&slider);
    if (isNewDay)
        slider.SetValue(share);
    else
        Tween::Value(slider, share, fillSeconds).SetDelay(cardArrives);
    if (isNewDay && !isFirstLook)
        After(this, cardArrives, [this] {
            FlyObjectManager::Instance().PlayHintStarsEffect(Child("Card/Title").Position(),
                                                             {.specialSoundId = SoundId::Sparkle});
        });
}

// The present of the last step always stands at the end of the bar.
void StoryDayCard::MarkPresents(int asked) {
    for (const auto& [step, present] : std::exchange(presents, {})) present->DestroyNow();
    Node &bar = Child("Card/Slider"), &model = Child("Card/Slider/Present");
    for (int step = 0; step < asked - 1; ++step) {
        if (DaysManager::GetDayStepRewardByIndex(DaysManager::Instance().GetDayConfig(), step).empty()) continue;
        Node* present = Node::Copy(model, &bar);
        presents[step] = present;
        float share = static_cast<float>(step + 1) / static_cast<float>(asked);
        present->SetAnchoredPosition({bar.Size().x * (share - 0.5f), model.AnchoredPosition().y});
        present->Child("Taken").SetActive(step <= shownStep);
        present->SetActive(true);
    }
}

void StoryDayCard::ShowNextReward() {
    const DaysManager& days = DaysManager::Instance();
    const DaysManager::TableDays* day = days.GetDayConfig();
    for (int step = days.DayStep() + 1; day && step < day->nodeNumber; ++step)
        if (ResList rewards = DaysManager::GetDayStepRewardByIndex(day, step); !rewards.empty()) {
            auto onTheWay = presents.find(step);
            const Node& present = onTheWay == presents.end() ? Child("Card/Gift") : *onTheWay->second;
            UIManager::Open<RewardTipController>({.position = present.Position(),
                                                  .rewards = rewards,
                                                  .direction = TipDirection::Bottom,
                                                  .caption = Localized("UI_world_day_gift", step - days.DayStep())});
            return;
        }
}

void StoryDayCard::ShowRetrieveReward() {
    if (DaysManager::Instance().unshownRetrieveReward->empty()) return;
    auto show = [] {
        ResList rewards = std::exchange(*DaysManager::Instance().unshownRetrieveReward, {});
        if (rewards.empty()) return;
        CommonRewardManager::Instance().PopCommonReward(rewards, Grant::AlreadyDone,
                                                        {Protocol::ITEM_CHANGE_REASON_DECORATE_CHEST});
    };
    AutoPopUpUIQueue::Instance().PopCustomUI(show);
}

}
