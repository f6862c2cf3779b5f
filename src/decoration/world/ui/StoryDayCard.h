#pragma once
#include "framework/Game.h"
#include "platform/scene/Component.h"

namespace Game {

// The card at the top of the home screen that shows the story day and how much of it is done. A tap shows the day's
// next reward. It comes and goes with the home screen's buttons, and stays away after the last day.
class StoryDayCard : public Component {
public:
    // Queues the pop-up for what a save from before the story days has been given, if there is any.
    static void ShowRetrieveReward();

    void OnCreate() override;
    void OnFrame() override;

private:
    void Refresh();
    void ShowNextReward();

    bool isShown = true;
    int shownDay = -1, shownStep = -1;
};

}
