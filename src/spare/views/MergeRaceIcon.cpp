#include "spare/views/MergeRaceIcon.h"

#include <utility>

#include "events/racing/rounds/RaceWithPlaces.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"

namespace Game {

void MergeRaceIcon::InitFor(TimedEvent& race, std::string_view view, Callback<> open, Query<int> place) {
    myPlace = std::move(place);
    Bind(race, {.key = {}, .view = std::string(view), .open = std::move(open)});
}

void MergeRaceIcon::OnBound() {
    const SpeedRaceEvents& events = Owner<RaceWithPlaces>().Events();
    Callback<> update{this, &MergeRaceIcon::ScoreUpdate};
    events.scoreUpdate.Listen(update);
    events.join.Listen(update);
    events.award.Listen(update);
}

void MergeRaceIcon::OnTick() {
    bool isShown = GetNode().IsActiveSelf();
    if (std::exchange(wasShown, isShown) != isShown) Owner<RaceWithPlaces>().Events().done.Raise();
}

void MergeRaceIcon::ScoreUpdate() {
    Child<Text>("Root/Text").SetText(Utils::FormatNumber(myPlace()));
}

}
