#include "events/ranked/RankedWindow.h"

#include <utility>

#include "events/kit/guides/WindowLessons.h"
#include "events/kit/model/PaidPrize.h"
#include "events/kit/ranks/RankButton.h"
#include "events/kit/views/EventNotice.h"
#include "events/ranked/RankedModel.h"
#include "platform/scene/Node.h"
#include "platform/time/Completing.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

void RankedWindow::PrivateAwake() {
    BindClick("Root/Button", [this] { Play(); });
    if (FindObj("Root/HelpButton"))
        BindClick("Root/HelpButton",
                  [this] { UIManager::Instance().OpenHomeWindow(Owner<RankedModel>().Edition().windows.help); });
}

void RankedWindow::OnOpen() {
    const RankedModel& event = Owner<RankedModel>();
    isFirstVisit = !event.Storage().isShowStartView;
    Child("Root/ButtonRank").Require<RankButton>()->Init(event.Board());

    Prizes().dress = {this, [this](const RewardTrack::Step& level, Node& row) { DressLevel(level, row); }};
    Prizes().reached = {this, [this](const RewardTrack::Step& level) { Climb(level.id); }};
    Prizes().Show(Track(), event.Storage().lastScore);
    PlaceFigure(event.Levels().Reached(event.Storage().lastScore));
    Start(this, ShowClimb());
}

void RankedWindow::Teach() {
    const RankedModel& event = Owner<RankedModel>();
    if (event.MyRank() > 0) TeachAt(Child("Root/ButtonRank"), event.Edition().lessons.ranksInWindow);
}

void RankedWindow::Play() {
    const auto firstPlay = Owner<RankedModel>().Edition().analytics.firstPlay;
    if (std::exchange(isFirstVisit, false) && firstPlay) GameBIManager::Instance().SendGameEvent(*firstPlay);
    AnimCloseWindow(&EventNotice::GoToBoard);
}

RewardTrack RankedWindow::Track() const {
    return Owner<RankedModel>().Levels();
}

// The levels are paid before the figure sets out, so that nothing depends on its arrival. A level that new sheets have
// made cheaper needs no new score.
Routine RankedWindow::ShowClimb() {
    RankedModel& event = Owner<RankedModel>();
    event.Storage().isShowStartView = true;
    const int total = event.Storage().totalScore;
    const bool hasNews = total != event.Storage().lastScore || event.UncollectedPrizes() > 0;
    if (hasNews) {
        const Busy busy = StayOpen();
        const PaidPrize prize(event.Collect(), event.Info().endReason);
        Task<> arrived;
        Prizes().MoveTo(total, Completing(arrived));
        co_await arrived;
        prize.FlyFrom(Figure().Position());
    }
    if (!hasNews || event.IsRunning()) Teach();
}

}
