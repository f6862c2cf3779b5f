#pragma once
// The window of a cleaning level. It plays the click steps, then the painting steps, and shows their points on a bar.
// FlushGameManager opens it for the level that it has built, and destroys it when the level is left.
#include <string>

#include "events/minigames/cleaning_game/InputCreateTexture.h"
#include "platform/time/Tween.h"
#include "ui/windows/Window.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIWin_FlashGame_Main = "FlushGame/Prefabs/UIFlushGame";
}

namespace Game {

class UIFlushGameController : public Window<> {
public:
    static constexpr auto FinishButton = "UIRoot/BottomGroup/Middle/FinishBtn",
                          ReturnButton = "UIRoot/BottomGroup/Middle/ReturnBtn",
                          PaintingArea = "GameRoot/Scene/UIWashMain";

    void PrivateAwake() override;
    bool OnBack() override;
    void OnDestroy() override;
    void HideReturn();

    const InputCreateTexture* Painter() const { return inputTexture.Get(); }  // null without painting steps

private:
    void OnOpen() override;
    void InitFlushGame();
    void InitMakeOver();
    void OnClickStepStarted();
    void OnClickStepCompleted() { UpdateProgressBarWithAnimation(); }
    void PlayFlushStep();
    void StartNextStep();
    void OnRefreshBarPercent(float percent);
    void OnFlushGameCompleted();
    void UpdateProgressBarWithAnimation(float duration = 0.5f);
    void ShowProgress(float value);
    void ShowTask(const std::string& key);
    void OnCloseSkip();
    void OnCloseBtn();

    Ref<InputCreateTexture> inputTexture;
    int currentClickStepIndex = 0, currentFlushStepIndex = 0;
    const Config::FlushGameStep* currentFlushStep = nullptr;
    int skipPercent = 50;
    bool isInitGame = false;
    float totalProgress = 0, currentStepProgress = 0, displayProgress = 0;
    Tween progressTweener;
};

}
