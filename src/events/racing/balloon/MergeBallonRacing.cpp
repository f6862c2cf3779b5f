#include "events/racing/balloon/MergeBallonRacing.h"

#include <string>
#include <utility>

#include "events/racing/balloon/CarRacingModel.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"

namespace Game {

void MergeBallonRacing::Init() {
    SpeedRaceModel* race = &CarRacingModel::Instance();
    Bind(*race, {.key = {}, .view = std::string(View), .open = {race, &SpeedRaceModel::TryOpenMain}});
}

void MergeBallonRacing::OnBound() {
    const SpeedRaceEvents& events = Owner<SpeedRaceModel>().Edition().events;
    Callback<> update{this, &MergeBallonRacing::ScoreUpdate};
    events.scoreUpdate.Listen(update);
    events.join.Listen(update);
    events.award.Listen(update);
}

void MergeBallonRacing::OnTick() {
    bool isShown = GetNode().IsActiveSelf();
    if (std::exchange(_lastShowState, isShown) != isShown) Owner<SpeedRaceModel>().Edition().events.done.Raise();
}

void MergeBallonRacing::ScoreUpdate() {
    const SpeedRaceModel& race = Owner<SpeedRaceModel>();
    Child<Text>("Root/Text").SetText(Utils::FormatNumber(race.IsBetweenRaces() ? 0 : race.Race().MyRank() + 1));
}

}
