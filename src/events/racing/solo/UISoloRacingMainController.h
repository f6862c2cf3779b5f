#pragma once
#include <string_view>

#include "events/kit/views/EventWindow.h"
#include "events/racing/solo/SoloScoreBar.h"
#include "platform/time/Routine.h"

namespace Game {

struct RaceResult;

struct SoloRacingMainArgs {
    bool isCanClose = true;  // false keeps the window open when the run's time is up
};

// Shows the player against the leading robot. When it finds the race finished, it takes the result from the model and
// tells it; the player cannot leave meanwhile.
class UISoloRacingMainController : public EventWindow<SoloRacingMainArgs> {
    enum class Side { Mine, Robot };

    void PrivateAwake() override;
    void OnOpen() override;
    void OnTimeUp() override;
    void OnCloseWindow(bool destroy) override;

    void OnMergeButton();
    void ShowRewardTip();

    void OnScoreUpdate();
    void Refresh();
    void PoseRunner(Side side, std::string_view motion, bool isBehind, float seconds);
    void ShowOutcome(bool hasWon);
    static Routine PlayEnd(Ref<UISoloRacingMainController> window, RaceResult result);  // outlives the window

    Ref<SoloScoreBar> bar;
};

}
