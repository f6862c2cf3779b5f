#include "events/racing/solo/UISoloRacingMainController.h"

#include <string>
#include <utility>

#include "events/kit/guides/WindowLessons.h"
#include "events/kit/robots/HeadPool.h"
#include "events/kit/views/DropPanel.h"
#include "events/kit/views/EventNotice.h"
#include "events/racing/RaceEvents.h"
#include "events/racing/rounds/RaceResult.h"
#include "events/racing/solo/SoloRacingConfigManager.h"
#include "events/racing/solo/SoloRacingModel.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/tips/RewardTipController.h"
#include "platform/animation/Animator.h"
#include "platform/animation/SkeletonView.h"
#include "platform/scene/Node.h"
#include "platform/time/Completing.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "services/audio/AudioManager.h"
#include "services/audio/SoundId.h"
#include "services/localization/LocalizationManager.h"
#include "services/player/HeadIconNode.h"
#include "services/view/PlayAnimation.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UntilWindowClosed.h"
#include "ui/windows/WindowTurn.h"

namespace Game {

namespace {

constexpr const char* contentGroup = "Root/TopGroup/ContentGroup";
constexpr const char* targetText = "Root/TopGroup/HintGroup/DetailsText";
constexpr const char* rewardButton = "Root/RewardGroup/HelpButton";

}

// --- The window

void UISoloRacingMainController::PrivateAwake() {
    Node& slider = Child(contentGroup).Child("SIider");
    bar = slider.Require<SoloScoreBar>();
    bar->Bind(slider.Child<Text>("YouGroup/Number"), slider.Child<Text>("PlayGroup/Number"),
              {.total = 530, .least = 136, .most = 394});
    Node& help = Child("Root/HelpButton/Help");
    help.Require<DropPanel>()->Bind({.area = &help.Child("BG1")});
    BindClick("Root/HelpButton", [&help] { help.SetActive(true); });
    BindClick(rewardButton, [this] { ShowRewardTip(); });
    RewardTipController::RegisterTips(Child(rewardButton));
    Node* mergeButton = BindClick("Root/Button", [this] { OnMergeButton(); });
    EventEnum::SOLO_RACING_SCORE_UPDATE.Listen({this, &UISoloRacingMainController::OnScoreUpdate});

    GuideSubSystem& guide = GuideSubSystem::Instance();
    guide.RegisterTarget(SoloRacingSelf, &Child(contentGroup), {.topLayers = {&Child(contentGroup)}});
    guide.RegisterTarget(SoloRacingEnd, mergeButton, {.topLayers = {mergeButton}});
}

void UISoloRacingMainController::OnOpen() {
    const SoloRacingModel& model = SoloRacingModel::Instance();
    Racer me = model.Me(), robot = model.LeadingRobot();
    if (!model.CurRacing() || !me || !robot) return;
    Child<Text>(targetText).SetText(Localized("solo_race_target", int{model.CurRacing()->Collect}));
    Node& content = Child(contentGroup);
    content.Child<Text>("Round/Other").SetText(Localized("solo_race_round", model.Storage().runRounds.Get()));
    content.Child<HeadIconNode>("YouHead/Head/HeadIconNode").SetAvatarViewState(HeadIconUtils::GetMyViewState());
    content.Child<HeadIconNode>("PlayHead/Head/HeadIconNode").SetAvatarViewState(HeadIconUtils::GetViewState(*robot));
    content.Child<Text>("PlayHead/Name").SetText(HeadPool::ShownName(robot->playerName));
    bar->Show({me->lastShowScore, robot->lastShowScore});
    OnScoreUpdate();
    if (!IsBusy()) GuideSubSystem::Instance().Trigger(SoloRacingSelf);
}

void UISoloRacingMainController::OnTimeUp() {
    if (args.isCanClose)
        AnimCloseWindow();
    else
        Child("Root/TimeGroup").SetActive(false);
}

void UISoloRacingMainController::OnCloseWindow(bool /*destroy*/) {
    int rank = 0;
    for (const Racer& racer : SoloRacingModel::Instance().Storage().playerList) {
        racer->lastShowScore = racer->curScore;
        racer->lastShowRank = rank++;
    }
}

void UISoloRacingMainController::OnMergeButton() {
    if (IsBusy()) return;
    CloseWindowWithinUIMgr(CloseMode::Destroy, EventNotice::GoToBoard);
}

void UISoloRacingMainController::ShowRewardTip() {
    RewardTipController::ShowAbove(Child(rewardButton),
                                   SoloRacingModel::RewardsOf(SoloRacingModel::Instance().CurRacing()));
}

// --- The race

void UISoloRacingMainController::OnScoreUpdate() {
    if (IsBusy()) return;
    Refresh();
    if (auto result = SoloRacingModel::Instance().TakeResult()) {
        // A step that points at the locked button could never be finished.
        DropGuideStepAt({SoloRacingSelf, SoloRacingEnd});
        StartShared(PlayEnd(this, std::move(*result)));
    }
}

void UISoloRacingMainController::Refresh() {
    Racer me = SoloRacingModel::Instance().Me(), robot = SoloRacingModel::Instance().LeadingRobot();
    if (!me || !robot) return;
    int mine = me->curScore, theirs = robot->curScore;
    float seconds = bar->CountTo({mine, theirs});
    PoseRunner(Side::Mine, mine < theirs ? "behind" : "run", mine < theirs, seconds);
    PoseRunner(Side::Robot, theirs < mine ? "behind" : "run", theirs < mine, seconds);
    me->lastShowScore = mine;
    robot->lastShowScore = theirs;
}

// The view turns each lane so that its y axis points at the finish.
void UISoloRacingMainController::PoseRunner(Side side, std::string_view motion, bool isBehind, float seconds) {
    constexpr float _runnerBaseY = -196, _runnerBehindY = -291, behindScale = 0.8f;
    bool isMine = side == Side::Mine;
    auto& runner = Child<SkeletonView>(isMine ? "Root/MiddleGroup/Mask_Mine/SkeletonView_Mine"
                                              : "Root/MiddleGroup/Mask_Play/SkeletonView_Play");
    Node& node = runner.GetNode();
    Tween::KillOf(&node);
    Tween::Scale(node, isBehind ? behindScale : 1, seconds);
    Tween::MoveAnchoredY(node, isBehind ? _runnerBehindY : _runnerBaseY, seconds);
    std::string animation = (isMine ? "2_" : "1_") + std::string(motion);
    if (!runner.Current(0) || runner.Current(0)->name != animation) runner.Set(0, animation, /*loop=*/true);
}

void UISoloRacingMainController::ShowOutcome(bool hasWon) {
    constexpr float seconds = 0.5f;
    PoseRunner(Side::Mine, hasWon ? "win" : "lose", !hasWon, seconds);
    PoseRunner(Side::Robot, hasWon ? "lose" : "win", hasWon, seconds);
    XUtility::PlayAnimation(Child("Root/MiddleGroup/Course").Get<Animator>(), "finish");
    Child(targetText).SetActive(false);
    Node& title = Child("Root/TopGroup/HintGroup").Child(hasWon ? "WinGroup" : "FaildGroup");
    title.SetActive(true);
    XUtility::PlayAnimation(title.Get<Animator>(), "Appear");
    if (hasWon) AudioManager::PlaySound(SoundId::LevelUp);
}

Routine UISoloRacingMainController::PlayEnd(Ref<UISoloRacingMainController> window, RaceResult result) {
    WindowTurn turn;
    const Busy busy = window->StayOpen();
    co_await Seconds(1);
    if (window) window->ShowOutcome(result.isWon);
    co_await Seconds(3);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_SOLO_RACE_LEADER, std::to_string(result.round),
                                            std::to_string(result.rank + 1));
    if (result.isWon) {
        co_await Seconds(0.5);
        auto fly = [window, expected = result.expected] {
            expected.Release();
            if (window) window->AnimCloseWindow();
        };
        Task<> landed;
        CommonRewardManager::Instance().PopCommonReward(result.prize, Grant::Arrived,
                                                        SoloRacingModel::Instance().Info().endReason,
                                                        Completing(landed), {&SoloRacingModel::Instance(), fly});
        co_await landed;
    } else {
        UIManager::Instance().OpenWindow(UINameConst::UISoloRacingFail);
        co_await UntilWindowClosed(UINameConst::UISoloRacingFail);
        co_await Seconds(0.1);
    }
    EventEnum::SOLO_RACING_AWARD.Post();
    SoloRacingModel& race = SoloRacingModel::Instance();
    OfferNextRace({&race, &SoloRacingModel::TryOpenMain}, race.ShowEntrance());
    if (window) window->CloseNow();
    co_await UntilWindowClosed(UINameConst::UISoloRacingStart);
}

}
