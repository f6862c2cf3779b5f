#include "events/errands/prescription/UIPopupStagerewardsController.h"

#include <algorithm>
#include <string>
#include <utility>

#include "events/kit/views/PrizeBox.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/RewardRow.h"
#include "game/rewards/tips/RewardTipController.h"
#include "platform/animation/SkeletonView.h"
#include "platform/assets/Assets.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Completing.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/ListView.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "platform/widgets/Toggle.h"
#include "services/audio/AudioManager.h"
#include "services/audio/SoundId.h"
#include "services/localization/LocalizationManager.h"
#include "ui/widgets/Replay.h"

namespace Game {

namespace {

constexpr const char* taskList = "Root/Scroll View";
constexpr const char* soup = "Root/TopGroup/FinalReward";

std::string TextOf(const StageRewardModel::TaskRow& task) {
    constexpr int cardTypes = 100;
    return Localized(task.ContentKey, Format("{0:N0}", int{task.Number}), task.Type % cardTypes);
}

// The row of marks shows as many as there are tasks.
void ShowMarks(const Node& marks, int count, int ticked) {
    for (int i = 0; i < marks.ChildCount(); ++i) {
        marks.Child(i)->SetActive(i < count);
        marks.Child(i)->Require<Toggle>()->SetOnSilently(i < ticked);
    }
}

}

void UIPopupStagerewardsController::PrivateAwake() {
    for (int stage = 1; stage <= StageRewardModel::StageCount; ++stage) {
        BindValueChange(Format("Root/TogGroup/Toggle{0}", stage - 1), [this, stage](bool isOn) {
            if (isOn) ShowStage(stage);
        });
        std::string bottle = Format("Root/TopGroup/Reward{0}", stage - 1);
        BindClick(bottle, [this, stage](Node& clicked) { ShowContent(stage, clicked); });
        RewardTipController::RegisterTips(Child(bottle));
    }
    BindClick(soup, [this](Node& clicked) { ShowContent(StageRewardModel::FinalStage, clicked); });
    RewardTipController::RegisterTips(Child(soup));
}

void UIPopupStagerewardsController::OnOpen() {
    for (int stage = 1; stage <= StageRewardModel::StageCount; ++stage) ShowBottle(stage);
    ShowSoup();
    int current = std::min(Model().CurrentStage(), StageRewardModel::StageCount);
    Child<Toggle>(Format("Root/TogGroup/Toggle{0}", current - 1)).SetOnSilently(true);
    ShowStage(current);
}

// --- The list

void UIPopupStagerewardsController::ShowStage(int stage) {
    shownStage = stage;
    tasks = Model().GetCurrentStateTask(stage);
    auto& list = Child<ListView>(taskList);
    list.bind = {this, [this](int index, Node& row) { FillTask(*tasks[static_cast<size_t>(index)], row); }};
    list.SetCount(static_cast<int>(tasks.size()));
    list.ScrollTo(0);
    ShowPrizes(list.GetNode().Size().y - static_cast<float>(list.Count()) * list.Pitch());
}

// What the day's bottle holds, as large as the list above leaves room.
void UIPopupStagerewardsController::ShowPrizes(float spareRoom) {
    constexpr float height = 98, gap = 14, largest = 1.9f, width = 560;
    Node& prizes = Child("Root/Prizes");
    const float room = height + std::max(spareRoom - gap, 0.f);
    prizes.SetSizeDelta({prizes.Size().x, room});
    const float scale = std::min(room / height, largest);
    Node& row = prizes.Child("Rewards");
    row.SetLocalScale(scale);
    row.SetSizeDelta({width / scale, row.Size().y});
    row.Require<RewardRow>()->Show(Model().GetCurrentRewards(shownStage));
    prizes.Child("Done").SetActive(Model().IsGetReward(shownStage));
}

void UIPopupStagerewardsController::FillTask(const TaskRow& task, Node& row) {
    using State = StageRewardModel::TaskStateEnum;
    const State state = Model().GetTaskState(task);
    row.SetName(std::to_string(task.Id));
    for (auto [name, shownIn] : {std::pair{"Normal", State::Normal}, std::pair{"Receive", State::Receive},
                                 std::pair{"Finish", State::Finish}}) {
        Node& look = row.Child(name);
        look.SetActive(state == shownIn);
        look.Child<Text>("Text").SetText(TextOf(task));
        look.Child<Image>("Icon").SetSprite(Assets::FindSprite("CoomonAtlas", task.TaskImage));
        if (Node* tick = look.Find("Reward/Icon"))
            tick->Require<Image>()->SetSprite(Assets::FindSprite("StageRewardAtlas", task.RewardImage));
    }
    int progress = Model().GetCurrentTaskProgress(task);
    auto& bar = row.Child<Slider>("Normal/Slider");
    bar.SetRange(0, static_cast<float>(task.Number));
    bar.SetValue(static_cast<float>(progress));
    row.Child<Text>("Normal/Slider/Text").SetText(Format("{0:N0}/{1:N0}", progress, int{task.Number}));
    row.Child("Receive/Tip").SetActive(false);
    row.Child("FX_Hint_Finish").SetActive(false);
    BindClick(
        "Receive", [this, &task, &row] { TickOff(task, row); }, &row);
}

void UIPopupStagerewardsController::TickOff(const TaskRow& task, Node& row) {
    if (IsBusy()) return;  // a bottle is being opened
    if (task.Stage > Model().CurrentStage()) return Replay(row.Child("Receive/Tip"));
    StageRewardModel::Paid paid;
    if (!Model().AddRewardTask(task, paid)) return;

    Prize content{paid.stage, CurrencyGroupManager::Instance().Expect(paid.stage)};
    Prize end{paid.end, CurrencyGroupManager::Instance().Expect(paid.end)};
    const Busy busy = paid.isStageDone ? StayOpen() : nullptr;
    AudioManager::PlaySound(SoundId::StagePrizeTaken);
    const Node& tick = row.Child("Receive/Reward/Icon");
    const Vec3 from = tick.Position();
    Node* mark = Bottle(task.Stage).Child("Stage").Child(Model().GetCurrentRewardProgress(task.Stage) - 1);
    auto land = [this, stage = int{task.Stage}, mark = Ref<Node>(mark), content, end, busy] {
        if (mark) {
            mark->Require<Toggle>()->SetOnSilently(true);
            Replay(mark->Child("FX_Hint_Box"));
        }
        if (busy) Start(this, OpenBottle(stage, content, end, busy));
    };
    if (mark)
        FlyObjectManager::Instance().FlyObject(&tick, from, mark->Position(), {.showEffect = true, .delayTime = 0.1f},
                                               {this, land});
    else
        land();
    FillTask(task, row);
    Replay(row.Child("FX_Hint_Finish"));
}

// --- The bottles and the soup

Node& UIPopupStagerewardsController::Bottle(int stage) const {
    return Child(Format("Root/TopGroup/Reward{0}/NormalGroup/Root", stage - 1));
}

void UIPopupStagerewardsController::ShowBottle(int stage) {
    Node& bottle = Bottle(stage);
    ShowMarks(bottle.Child("Stage"), static_cast<int>(Model().GetCurrentStateTask(stage).size()),
              Model().GetCurrentRewardProgress(stage));
    bottle.Child<SkeletonView>("Reward/Icon1").Set(0, Model().IsGetReward(stage) ? "opened" : "idle", /*loop=*/false);
    bottle.Child("RewardGroup").SetActive(false);
}

void UIPopupStagerewardsController::ShowSoup() {
    int days = std::min(Model().CurrentStage() - 1, StageRewardModel::StageCount);
    ShowMarks(Child(soup).Child("Stage"), StageRewardModel::StageCount, days);
}

void UIPopupStagerewardsController::ShowContent(int stage, const Node& box) const {
    RewardTipController::ShowAbove(box, Model().GetCurrentRewards(stage));
}

Routine UIPopupStagerewardsController::OpenBottle(int stage, Prize content, Prize end, Busy busy) {
    constexpr double corkFlies = 0.5, look = 0.9, restOfDay = 0.4;
    AudioManager::PlaySound(SoundId::StageDone);
    Node& bottle = Bottle(stage);
    bottle.Child<SkeletonView>("Reward/Icon1").Set(0, "open", /*loop=*/false);
    co_await Seconds(corkFlies);

    AudioManager::PlaySound(SoundId::StagePrizeOpen);
    ShowSoup();
    bottle.Child("RewardGroup").SetActive(true);
    auto& slots = bottle.Child<RewardRow>("RewardGroup");
    slots.Show(content.rewards);
    const double standing = slots.PopIn(0) + look;
    co_await Seconds(standing);

    content.expected.Release();
    Task<> landed;
    FlyObjectManager::Instance().FlyObject(slots.Slots(), CurrencyGroupManager::Instance().Bar(), Completing(landed));
    co_await landed;
    bottle.Child("RewardGroup").SetActive(false);
    CommonRewardManager::Instance().PopupCacheReward();
    co_await Seconds(restOfDay);

    busy.reset();
    if (end.rewards.empty()) {
        const int next = std::min(Model().CurrentStage(), StageRewardModel::StageCount);
        Child<Toggle>(Format("Root/TogGroup/Toggle{0}", next - 1)).SetOn(true);
        co_return;
    }
    PrizeBoxArgs box{.rewards = end.rewards};
    box.expected = end.expected;
    box.collected = {this, [this] { AnimCloseWindow(); }};
    UIManager::OpenAt<PrizeBox>(UINameConst::UIStagerewardsOpenBox, std::move(box));
}

}
