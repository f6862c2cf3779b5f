#pragma once
// The main window of a ranked event: the ladder as a track of prizes, the way to the leader board, and a figure that
// climbs. When it opens, it pays the levels that have been reached since, and shows the climb.
#include "events/kit/views/EventWindow.h"
#include "events/kit/views/PrizeList.h"

namespace Game {

class RankedWindow : public EventWindow<> {
public:
    void PrivateAwake() override;
    using EventWindow::IsBusy;  // while the figure climbs

protected:
    void OnOpen() override;
    PrizeList& Prizes() const { return Child<PrizeList>("Root/Prizes"); }

    virtual Node& Figure() const = 0;
    // What the list shows; the cat's begins with a row that pays nothing.
    virtual RewardTrack Track() const;
    virtual void DressLevel(const RewardTrack::Step& /*level*/, Node& /*row*/) {}
    virtual void PlaceFigure(int level) = 0;  // at once, where the last visit has left it
    virtual void Climb(int level) = 0;        // the figure goes on to that level
    virtual void Teach();                     // one tutorial step a visit, when the figure stands still

private:
    void Play();
    Routine ShowClimb();

    bool isFirstVisit = false;
};

}
