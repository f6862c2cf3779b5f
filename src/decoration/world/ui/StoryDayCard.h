#pragma once
#include <map>

#include "framework/Game.h"
#include "platform/scene/Component.h"

namespace Game {

// The card at the top of the home screen that shows the story day, how much of it is done, and where on the way its
// presents wait. A tap shows what is in the next one. It comes and goes with the home screen's buttons, and stays away
// after the last day.
class StoryDayCard : public Component {
public:
    // Queues the pop-up for what the days have paid without a purchase, if there is anything.
    static void ShowRetrieveReward();

    void OnCreate() override;
    void OnFrame() override;

private:
    void Refresh();
    void MarkPresents(int asked);
    void ShowNextReward();

    bool isShown = true;
    int shownDay = -1, shownStep = -1;
    std::map<int /*step*/, Ref<Node>> presents;  // but for the last one, which stands in the view
};

}
