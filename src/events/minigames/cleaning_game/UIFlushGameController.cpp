#include "events/minigames/cleaning_game/UIFlushGameController.h"

#include <algorithm>

#include "common/events/EventEnum.h"
#include "events/minigames/cleaning_game/FlushGameManager.h"
#include "events/minigames/cleaning_game/MakeOverController.h"
#include "platform/animation/Animator.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/views/Views.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/NoticeUIData.h"

namespace Game {

namespace {

constexpr int FullBar = 100;

void ReportLevel(Protocol::GameEventType type) {
    GameBIManager::Instance().SendGameEvent(type, std::to_string(FlushGameManager::Instance().CurLevelId()));
}

}

void UIFlushGameController::PrivateAwake() {
    Child("UIRoot").SetActive(false);
    BindClick(FinishButton, [this] { OnCloseSkip(); });
    BindClick(ReturnButton, [this] { OnCloseBtn(); });
    Child(ReturnButton).SetActive(false);
    EventEnum::FlushGame_UI_StartNextStep.Listen({this, &UIFlushGameController::StartNextStep});
    EventEnum::FlushGame_UI_Hide_Return.Listen({this, &UIFlushGameController::HideReturn});
}

void UIFlushGameController::OnOpen() {
    constexpr int lastLevelWithoutReturn = 2;
    if (isInitGame) return;
    isInitGame = true;
    if (const Config::FlushGameLevel* level = FlushGameManager::Instance().CurFlushGameLevel()) {
        skipPercent = level->SkipPercent;
        Child(ReturnButton).SetActive(level->Id > lastLevelWithoutReturn);
    }
    InitFlushGame();
}

void UIFlushGameController::OnDestroy() {
    progressTweener.Kill();
}

void UIFlushGameController::InitFlushGame() {
    const FlushGameManager& game = FlushGameManager::Instance();
    UpdateProgressBarWithAnimation();
    Child(FinishButton).SetActive(false);
    Child("UIRoot").SetActive(true);
    Child(PaintingArea).SetActive(game.GetFlushStepCount() > 0);
    if (game.GetFlushStepCount() > 0) inputTexture = Child(PaintingArea).Attach<InputCreateTexture>();
    game.GetClickStepCount() > 0 ? InitMakeOver() : PlayFlushStep();
}

// --- Click steps

void UIFlushGameController::InitMakeOver() {
    const FlushGameManager& game = FlushGameManager::Instance();
    if (inputTexture) inputTexture->InitPicture(*game.GetFlushStep(0));
    ShowTask("flush_task_tap");
    Node* scene = Views::Create(Format("FlushGame/Prefabs/ASMRLeve{0}", game.CurLevelId()), &Child("GameRoot"));
    auto* makeOver = (scene ? scene : Node::Create("MakeOver", &Child("GameRoot")))->Attach<MakeOverController>();
    makeOver->SetOnClickStepStarted({this, &UIFlushGameController::OnClickStepStarted});
    makeOver->SetOnStepCompleted({this, &UIFlushGameController::OnClickStepCompleted});
    makeOver->Init({this, &UIFlushGameController::PlayFlushStep});
}

void UIFlushGameController::OnClickStepStarted() {
    if (const auto* step = FlushGameManager::Instance().GetClickStep(currentClickStepIndex++))
        totalProgress += float(step->FinishNum);
    UpdateProgressBarWithAnimation();
}

// --- Painting steps

void UIFlushGameController::PlayFlushStep() {
    currentFlushStep = FlushGameManager::Instance().GetFlushStep(currentFlushStepIndex);
    if (!currentFlushStep) return OnFlushGameCompleted();
    inputTexture->SetCallBack([] { EventEnum::FlushGame_UI_Start.Post(); },
                              {this, &UIFlushGameController::OnRefreshBarPercent});
    inputTexture->InitGame(currentFlushStep->Id);
    ShowTask(Format("flush_task_tool{0}", int(currentFlushStep->Gametype)));
    UpdateProgressBarWithAnimation();
}

void UIFlushGameController::StartNextStep() {
    if (!currentFlushStep) return;
    totalProgress += float(currentFlushStep->FinishNum);
    currentStepProgress = 0;
    ++currentFlushStepIndex;
    PlayFlushStep();
}

void UIFlushGameController::OnRefreshBarPercent(float percent) {
    if (currentFlushStep) currentStepProgress = std::clamp(percent, 0.f, 1.f) * float(currentFlushStep->FinishNum);
    UpdateProgressBarWithAnimation(0.1f);
}

void UIFlushGameController::OnFlushGameCompleted() {
    ReportLevel(Protocol::GAME_EVENT_ASMR_LEVEL_COMPLETE);
    FlushGameManager::Instance().isFinished = true;
    FlushGameManager::Instance().ExitGame(EGameBackToHomeType::None);
}

// --- The bar

void UIFlushGameController::UpdateProgressBarWithAnimation(float duration) {
    float target = std::clamp(totalProgress + currentStepProgress, 0.f, float(FullBar));
    progressTweener.Kill();
    progressTweener = Tween::Float(displayProgress, target, duration, {this, &UIFlushGameController::ShowProgress});
    if (target >= FullBar) progressTweener.OnEnd({this, [this] { Child<Animator>("UIRoot").Play("Appear"); }});

    // Before the first painting step the painter has nothing to finish.
    if (target >= float(skipPercent) && (currentFlushStep || !inputTexture)) Child(FinishButton).SetActive(true);
}

void UIFlushGameController::ShowProgress(float value) {
    displayProgress = value;
    Child<Image>("UIRoot/Image_BarBg/Image_Bar").SetFillAmount(value / FullBar);
    Child<Text>("UIRoot/Image_BarBg/Text_BarNum").SetText(Format("{0:N0}/{1:N0}", int(value), FullBar));
}

void UIFlushGameController::ShowTask(const std::string& key) {
    Child<Text>("UIRoot/Task").SetText(Localized(key));
}

// --- The buttons

void UIFlushGameController::HideReturn() {
    Child(ReturnButton).SetActive(false);
    Child(FinishButton).SetActive(false);
    ShowTask("flush_task_done");
}

void UIFlushGameController::OnCloseSkip() {
    ReportLevel(Protocol::GAME_EVENT_ASMR_LEVEL_SKIP);
    if (!inputTexture) return FlushGameManager::Instance().ExitGame(EGameBackToHomeType::None);
    Child(FinishButton).SetActive(false);
    inputTexture->SetFlushGameFinished();
}

void UIFlushGameController::OnCloseBtn() {
    ReportLevel(Protocol::GAME_EVENT_ASMR_LEVEL_RETURN);
    if (inputTexture) EventEnum::FlushGame_WorkStop.Post();
    CommonUtils::OpenCommonConfirmWindow(
        {.DescString = Localized("flush_tips_skip"),
         .OKCallback = {this, [] { FlushGameManager::Instance().ExitGame(EGameBackToHomeType::NotFinish); }},
         .OKButtonText = Localized("question_stop"),
         .HasCancelButton = true,
         .CancelCallback = {this, [] { EventEnum::FlushGame_Work.Post(); }},
         .CancelButtonText = Localized("UI_button_continue"),
         .HasCloseButton = false,
         .IsNoGreen = true});
}

// The key does what the return button does, and nothing while that is hidden.
bool UIFlushGameController::OnBack() {
    if (Child(ReturnButton).IsActive()) OnCloseBtn();
    return true;
}

}
