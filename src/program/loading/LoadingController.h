#pragma once
// The loading screen, and the driver of the work that must be done before the login. It waits for the player's consent,
// then runs five steps that each own a slice of the bar, and raises LOADING_FINISH at the end.
//
//   LoadingController::ShowLoading().StartLoading();
//
// LoadingController.cpp holds the screen and the sequence, LoadingResources.cpp the steps that deal with downloads.
#include <optional>

#include "framework/Game.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"
#include "sdk/core/SdkEvents.h"

namespace Game {

class LoadingController : public Component {
public:
    static LoadingController& ShowLoading();
    static void HideLoading();
    static LoadingController* Get();  // null while the screen is hidden

    // Deletes the downloads that do not fit this build. It must run before the first view is created.
    static void PatchVersionAfterOverLayInstall();

    void StartLoading();
    void ShowFinished();  // fills the bar, for a screen that only covers the loading of the world
    float DisplayProgress() const { return displayProgress; }
    // Whether the models are still to come, after the tables, and will meet whoever is the player by then.
    bool WillLoadModels() const { return willLoadModels; }

    void OnCreate() override;
    void OnFrame() override;

private:
    // The sequence.
    Routine MainLoading();
    Routine FirstRunAppCheck();
    Routine AppVersionCheck();
    Routine CheckNextSceneResourceVersion();
    Routine LoadConfig();
    Routine PreloadResources();
    void OnPrivacyAccepted();
    void OnVersionCheckOver(AppUpdateResult result);
    Routine Finish();

    // After a failed download, or without a table that the game cannot do without.
    Routine RequireTables();
    Routine AskForRetry();  // does not end: only the player's choice leads on
    void TipNetworkError();
    Routine AskAboutNetworkError();
    void OnChooseRetry();
    void OnChooseCancel();
    Routine LoadingConfigs();

    void SetLoadingPercentage(float percent);
    void UpdateWaitingHint();

    float displayProgress = 0, toProgress = 0;  // in per cent
    bool loadResEnd = false;                    // the bar hurries from then on
    bool goOnLoading = true;                    // false while the update dialog holds the sequence
    bool willLoadModels = false;
    double lastMovedAt = 0;  // real time
    RoutineHandle mainRoutine, errorRoutine;
};

}
