#include "events/racing/rounds/views/SpeedRaceIcons.h"

#include <algorithm>
#include <string>
#include <utility>

#include "events/racing/rounds/SpeedRaceModel.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"

namespace Game {

// --- At home

void SpeedRaceHomeIcon::OnBound() {
    const SpeedRaceEdition::Events& events = Owner<SpeedRaceModel>().Edition().events;
    Callback<> update{this, &SpeedRaceHomeIcon::ScoreUpdate};
    events.scoreUpdate.Listen(update);
    events.join.Listen(update);
    events.award.Listen(update);
}

void SpeedRaceHomeIcon::OnTick() {
    Owner<SpeedRaceModel>().TimeCheckRacingEnding();
}

void SpeedRaceHomeIcon::ScoreUpdate() {
    const SpeedRaceModel& race = Owner<SpeedRaceModel>();
    Child("Rank").SetActive(!race.IsBetweenRaces());
    Child<Text>("Rank/Text").SetText(race.IsBetweenRaces() ? "" : std::to_string(race.Race().MyRank() + 1));
}

// --- On the board

void SpeedRaceBoardIcon::OnBound() {
    const SpeedRaceEdition::Events& events = Owner<SpeedRaceModel>().Edition().events;
    Callback<> update{this, &SpeedRaceBoardIcon::ScoreUpdate};
    events.scoreUpdate.Listen(Callback<const Racers&>{this, &SpeedRaceBoardIcon::OnScoresChanged});
    events.join.Listen(update);
    events.award.Listen(update);
    events.scoreArrived.Listen(update);
    isBound = true;
    ScoreUpdate();
}

void SpeedRaceBoardIcon::OnShow() {
    EventIcon::OnShow();
    if (isBound) ScoreUpdate();
}

void SpeedRaceBoardIcon::OnTick() {
    bool isShown = GetNode().IsActiveSelf();
    if (std::exchange(_lastShowState, isShown) != isShown) Owner<SpeedRaceModel>().Edition().events.done.Raise();
    if (_recordIndex >= 0 && Owner<SpeedRaceModel>().IsBetweenRaces()) ScoreUpdate();  // a new run has come
}

void SpeedRaceBoardIcon::OnScoresChanged(const Racers& changed) {
    if (std::ranges::none_of(changed, [](const Racer& racer) { return racer->isMe.Get(); })) ScoreUpdate();
}

void SpeedRaceBoardIcon::ScoreUpdate() {
    const SpeedRaceModel& race = Owner<SpeedRaceModel>();
    bool hasPlace = !race.IsBetweenRaces() && race.Race().Me();
    Child("Root/RankGroup").SetActive(hasPlace);
    if (hasPlace) return AnimationUpdate();
    _recordIndex = -1;
    _recordScore = 0;
}

void SpeedRaceBoardIcon::AnimationUpdate() {
    RobotRace race = Owner<SpeedRaceModel>().Race();
    int index = race.MyRank(), score = race.Me()->curScore;
    if (_recordIndex >= 0) {
        Animator &picture = Child<Animator>("Root/Anim"), &place = Child<Animator>("Root/RankGroup");
        if (_recordIndex < index) {
            picture.Play("Flashing");
            place.Play("down");
        } else if (score != _recordScore) {
            picture.Play("Overtake");
        }
        if (index < _recordIndex) place.Play("up");
    }
    if (index != _recordIndex) Child<Text>("Root/RankGroup/Mask/RankText").SetText(std::to_string(_recordIndex + 1));
    Child<Text>("Root/RankGroup/Mask/RankNewText").SetText(std::to_string(index + 1));
    _recordIndex = index;
    _recordScore = score;
}

}
