#pragma once
#include <vector>

#include "events/kit/model/RewardTrack.h"
#include "platform/core/Callback.h"
#include "platform/scene/Component.h"
#include "platform/time/Tween.h"

namespace Game {

// Shows a RewardTrack of up to six steps as a bar with a prize above each; views use <RewardTrack name="Track"/>. A
// step with several rewards shows a chest, which lists them when it is tapped. Reached prizes turn pale and get a tick.
//
//   auto& bar = Child<RewardTrackBar>("Root/Track");
//   bar.Show(model.Track(), lastShownScore);
//   bar.MoveTo(model.Score());
class RewardTrackBar : public Component {
public:
    void Show(RewardTrack shown, int score);
    void MoveTo(int score, Callback<> arrived = {});
    Node& Prize(size_t step) const;  // for flights that start there

private:
    void FillPrize(Node& prize, const RewardTrack::Step& step);
    void ShowScore(int score);

    RewardTrack track;
    int shownScore = 0;
    Tween moving;
};

}
