#pragma once
// One racer in the main window: name, head, score, a rosette for a paid place and a flag at the finish. An edition
// derives from it to move its own figure.
#include <string_view>

#include "events/kit/robots/RobotRace.h"
#include "platform/scene/Component.h"
#include "platform/time/Task.h"

namespace Game {

class SpeedRaceModel;

class SpeedRaceRow : public Component {
public:
    // Shows the racer as the window last showed them, and half a second later moves them to their score.
    void Init(SpeedRaceModel& model, const Racer& racer);
    // Moves the racer to their score. While they move, the call does nothing: they go on by themselves when they
    // arrive.
    Task<> DoRefreshAnim(float duration = 1);
    bool IsMove() const { return isMove; }
    void RememberWhatIsShown() const;  // for the next opening of the window

protected:
    virtual void OnInit() {}
    virtual float ProgressOf(int score) const;  // where the figure stands at that score, from 0 to 1
    virtual void ShowScore(int score) = 0;
    virtual void ShowProgress(float share) = 0;  // from 0 to 1
    virtual void ShowMoving(bool isMoving) = 0;
    virtual void ShowMedal();
    virtual void ShowFinish(std::string_view animation);

    SpeedRaceModel& Model() const { return *race.Get(); }
    bool IsPaid() const;                    // the place that is shown
    void ShowOnlyPlace(Node& group) const;  // of its children 1, 2 and 3
    void BindRewardTip(std::string_view button);

private:
    int RankNow() const;
    void Show(int from, float part);  // that part of the way from an earlier score to shownScore
    void Arrive();
    void RankUpdate();

    Ref<SpeedRaceModel> race;
    Racer player;
    int target = 1, paidPlaces = 0;
    int shownRank = -1, shownScore = 0;
    bool isMove = false;
};

// Lists beside the button what that rank wins.
void ShowSpeedRacePrize(const SpeedRaceModel& race, int rank, const Node& button);

}
