#include "events/orders/line/UIPopupLimitOrderLineController.h"

#include <algorithm>
#include <utility>

#include "events/orders/line/LimitOrderLineModel.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/RewardRow.h"
#include "platform/animation/Animator.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizeText.h"
#include "ui/widgets/Replay.h"

namespace Game {

namespace {

constexpr int CoursesOnTable = Config::TimeOrderLineGroup::MostOrders;

}

void UIPopupLimitOrderLineController::PrivateAwake() {
    BindClick("Root/Button", [this] { AnimCloseWindow(); });
    BindClick("Root/TipButton", [this] { Replay(Child("Root/Tip")); });
}

void UIPopupLimitOrderLineController::OnOpen() {
    const LimitOrderLineModel& model = LimitOrderLineModel::Instance();
    ResList rewards = model.GetGroupRewards();
    Child<RewardRow>("Root/RewardGroup").Show(rewards);
    if (args.isCompleteAll) prizeToShow = rewards;

    for (int i = 0; i < CoursesOnTable; ++i) {
        Course(i).SetActive(i < model.GetGroupOrderCount());
        Course(i).Child<Animator>("").Play(i < model.AnimNum() ? "idle" : "normal");
    }
    isCanClose = false;
    ShowState();
    uncovering.Stop();
    uncovering = Start(this, UncoverServed());
}

Node& UIPopupLimitOrderLineController::Course(int index) const {
    return Child(Format("Root/Content/{0}", index + 1));
}

void UIPopupLimitOrderLineController::ShowState() {
    LimitOrderLineModel& model = LimitOrderLineModel::Instance();
    bool isWaiting = TimeLeft() > 0, isWon = model.GetProgress() >= 1;
    if (!isWaiting) model.NoteGoodbye();
    Child("Root/TimeGroup").SetActive(isWaiting);
    Child("Root/Host/Speech/Text")
        .Require<LocalizeText>()
        ->SetTerm(isWon       ? "order_line_won"
                  : isWaiting ? "order_line_host"
                              : "order_line_late");
    for (int i = 0; i < CoursesOnTable; ++i) Course(i).Child("Next").SetActive(isWaiting && i == model.AnimNum());
    Child("Root/Confetti").SetActive(isWon && isCanClose);
}

Routine UIPopupLimitOrderLineController::UncoverServed() {
    constexpr float shortest = 0.3f;  // of several covers, the next one starts before the last is off
    LimitOrderLineModel& model = LimitOrderLineModel::Instance();
    co_await Seconds(0.5);
    const int covers = std::min(model.CompleteNum(), CoursesOnTable) - model.AnimNum();
    for (int i = model.AnimNum(), last = i + covers; i < last; ++i) {
        Course(i).Child("Next").SetActive(false);
        Animator& cover = Course(i).Child<Animator>("");
        cover.Play("move");
        AudioManager::PlaySound(SoundId::Sparkle);
        co_await Seconds(std::max(cover.CurrentLength() / static_cast<float>(covers), shortest));
    }
    model.Storage().animNum = model.CompleteNum();
    isCanClose = true;
    ShowState();
}

int64_t UIPopupLimitOrderLineController::TimeLeft() const {
    return LimitOrderLineModel::Instance().GetJoinLeftTime();
}

void UIPopupLimitOrderLineController::OnTimeUp() {
    LimitOrderLineModel::Instance().CheckJoinEnd();
    ShowState();
}

bool UIPopupLimitOrderLineController::OnBack() {
    AnimCloseWindow();
    return true;
}

void UIPopupLimitOrderLineController::AnimCloseWindow(Callback<> closeCall, CloseMode mode) {
    if (!isCanClose) return;
    auto showPrize = [closeCall, prize = std::exchange(prizeToShow, {}), expected = args.expected] {
        if (closeCall) closeCall();
        const Callback<> collected = Unowned([expected] { expected.Release(); });
        if (!prize.empty())
            CommonRewardManager::Instance().PopCommonReward(prize, Grant::AlreadyDone, {}, {}, collected,
                                                            "order_line_title");
    };
    EventWindow::AnimCloseWindow({&LimitOrderLineModel::Instance(), showPrize}, mode);
}

}
