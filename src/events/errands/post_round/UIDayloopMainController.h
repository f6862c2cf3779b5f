#pragma once
#include <map>

#include "events/kit/model/PaidPrize.h"
#include "events/kit/model/RewardTrack.h"
#include "events/kit/views/EventWindow.h"

namespace Game {

struct DayloopMainArgs {
    bool showsHelp = false;
};

// The lane with its gates. Lila rides from where she was last seen to where her letters have taken her, and each gate
// on her way lets its prize fly. They have all been paid when the window opened.
class UIDayloopMainController : public EventWindow<DayloopMainArgs> {
public:
    using EventWindow::IsBusy;  // Lila is on her way

private:
    void PrivateAwake() override;
    void OnOpen() override;

    void ShowHelp(bool isShown);
    void DressGate(const RewardTrack::Step& gate, Node& row) const;
    void PassGate(const RewardTrack::Step& gate);
    Routine Ride();
    void Arrive();

    std::map<int, PaidPrize> prizes;  // by the gates' ids
    int lastGate = 0;                 // of the track that is shown; the run may end while she rides
};

}
