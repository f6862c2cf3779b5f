#include "events/racing/rounds/views/SpeedRaceIcons.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <utility>

#include "platform/animation/Animator.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"

namespace Game {

void ShowRaceBar(const EventIcon& icon, bool isRacing) {
    icon.Child("Root/SliderGroup").SetActive(isRacing);
    auto& time = icon.Child<Animator>("Root/TimeGroup");
    const std::string_view state = isRacing ? "idle" : "alone";
    if (time.CurrentState() != state) time.Play(state);
}

// --- At home

void SpeedRaceHomeIcon::OnBound() {
    const SpeedRaceEvents& events = Owner<RaceWithPlaces>().Events();
    Callback<> update{this, &SpeedRaceHomeIcon::ScoreUpdate};
    events.scoreUpdate.Listen(update);
    events.join.Listen(update);
    events.award.Listen(update);
}

void SpeedRaceHomeIcon::OnTick() {
    Owner<RaceWithPlaces>().TimeCheckRacingEnding();
}

void SpeedRaceHomeIcon::ScoreUpdate() {
    auto standing = Owner<RaceWithPlaces>().Standing();
    Child("Rank").SetActive(standing.has_value());
    Child<Text>("Rank/Text").SetText(standing ? Utils::FormatNumber(standing->rank) : "");
}

// --- On the board

void SpeedRaceBoardIcon::OnBound() {
    const SpeedRaceEvents& events = Owner<RaceWithPlaces>().Events();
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
    if (std::exchange(wasShown, isShown) != isShown) Owner<RaceWithPlaces>().Events().done.Raise();
    if (shown && !Owner<RaceWithPlaces>().Standing()) ScoreUpdate();  // a new run has come
}

void SpeedRaceBoardIcon::OnScoresChanged(const Racers& changed) {
    if (std::ranges::none_of(changed, [](const Racer& racer) { return racer->isMe.Get(); })) ScoreUpdate();
}

void SpeedRaceBoardIcon::ScoreUpdate() {
    auto now = Owner<RaceWithPlaces>().Standing(), before = std::exchange(shown, now);
    Child("Root/RankGroup").SetActive(now.has_value());
    if (!now) return;
    if (before) {
        Animator &picture = Child<Animator>("Root/Anim"), &place = Child<Animator>("Root/RankGroup");
        if (before->rank < now->rank) {
            picture.Play("Flashing");
            place.Play("down");
        } else if (now->score != before->score) {
            picture.Play("Overtake");
        }
        if (now->rank < before->rank) place.Play("up");
    }
    int last = before ? before->rank : 0;
    if (now->rank != last) Child<Text>("Root/RankGroup/Mask/RankText").SetText(Utils::FormatNumber(last));
    Child<Text>("Root/RankGroup/Mask/RankNewText").SetText(Utils::FormatNumber(now->rank));
}

}
