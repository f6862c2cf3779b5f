#include "events/racing/rounds/views/SpeedRaceWindow.h"

#include <algorithm>
#include <string>

#include "events/kit/ranks/RankButton.h"
#include "events/kit/views/DropPanel.h"
#include "events/racing/rounds/SpeedRaceModel.h"
#include "events/racing/rounds/views/SpeedRaceRow.h"
#include "game/rewards/tips/RewardTipController.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

void SpeedRaceWindow::PrivateAwake() {
    Node& help = Child("Root/Help");
    help.Require<DropPanel>()->Bind({.area = &help.Child("Image")});
    BindClick("Root/HelpButton", [&help] { help.SetActive(true); });
}

void SpeedRaceWindow::OnOpen() {
    SpeedRaceModel& race = Owner<SpeedRaceModel>();
    if (!race.CurRacing()) return;
    if (playerItems.empty()) {
        Child<Text>("Root/Integral/Text").SetText(Utils::FormatNumber(race.CurRacing()->Collect));
        Child<Text>("Root/RoundsTextCount").SetText(Utils::FormatNumber(race.Storage().runRounds.Get()));
        InitPlayer();
        BindPrizes();
        race.Edition().events.scoreUpdate.Listen(Callback<const Racers&>{this, &SpeedRaceWindow::ScoreUpdate});
        Child("Root/ButtonRank").Require<RankButton>()->Init(race.LeaderBoard().Current());
    }
    if (race.Storage().isDone)
        DoEndAnim();
    else
        BeginTutorial();
}

void SpeedRaceWindow::InitPlayer() {
    SpeedRaceModel& race = Owner<SpeedRaceModel>();
    for (int seat = 0; seat <= RaceRules{}.robots; ++seat) {
        Racer racer = race.Race().InSeat(seat);
        SpeedRaceRow* row = racer ? AttachRow(Child(Format("Root/MiddleGruop/{0}", seat))) : nullptr;
        if (row) row->Init(race, racer);
        playerItems.emplace_back(row);
    }
}

// A view may show the chests of the paid places. A tap on one lists its prize.
void SpeedRaceWindow::BindPrizes() {
    for (int rank : {0, 1, 2}) {
        std::string path = Format("Root/Prize{0}", rank + 1);
        Node* chest = FindObj(path);
        if (!chest) continue;
        chest->SetActive(rank < Owner<SpeedRaceModel>().CurRacing()->RewardRank);
        RewardTipController::RegisterTips(*chest);
        BindClick(path, [this, rank](Node& button) { ShowSpeedRacePrize(Owner<SpeedRaceModel>(), rank, button); });
    }
}

void SpeedRaceWindow::BeginTutorial() {
    const SpeedRaceEdition::Tutorial& steps = Owner<SpeedRaceModel>().Edition().tutorial;
    GuideSubSystem& guide = GuideSubSystem::Instance();
    Node* finish = FindObj("Root/Prize1");
    guide.RegisterTarget(steps.self, &Child("Root/MiddleGruop/0"));
    guide.RegisterTarget(steps.end, finish ? finish : &GetNode());
    guide.Trigger(steps.self);
}

void SpeedRaceWindow::ScoreUpdate(const Racers& changed) {
    if (Owner<SpeedRaceModel>().Storage().isDone) return DoEndAnim();
    for (const Racer& racer : changed) Refresh(racer);
}

void SpeedRaceWindow::Refresh(const Racer& racer) {
    auto seat = static_cast<size_t>(racer->seat.Get());
    if (seat < playerItems.size() && playerItems[seat]) playerItems[seat]->DoRefreshAnim();
}

void SpeedRaceWindow::DoEndAnim() {
    constexpr double flight = 1, firstFlag = 0.5, furtherFlag = 0.2;
    SpeedRaceModel& race = Owner<SpeedRaceModel>();
    const auto& racers = race.Storage().playerList;
    auto finished = std::ranges::count_if(racers, [](const Racer& racer) { return racer->isDone.Get(); });
    double flags = finished == 0 ? 0 : firstFlag + furtherFlag * static_cast<double>(finished - 1);
    if (!race.BeginEnding(flight + flags)) return;
    for (const Racer& racer : racers) Refresh(racer);
}

void SpeedRaceWindow::OnTimeUp() {
    if (args.isCanClose)
        AnimCloseWindow();
    else
        Child("Root/TimeGroup").SetActive(false);
}

void SpeedRaceWindow::OnCloseWindow(bool /*destroy*/) {
    for (const Ref<SpeedRaceRow>& row : playerItems)
        if (row) row->RememberWhatIsShown();
}

}
