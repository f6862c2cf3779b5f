#include "events/ranked/detective/UIDetectiveMainController.h"

#include "events/kit/views/ProgressBar.h"
#include "events/ranked/RankedModel.h"
#include "framework/SceneFsm.h"
#include "game/rewards/RewardRow.h"
#include "platform/animation/SkeletonView.h"
#include "platform/scene/Node.h"
#include "services/localization/LocalizeText.h"

namespace Game {

void UIDetectiveMainController::PlaceFigure(int /*level*/) {
    const RankedModel& event = Owner<RankedModel>();
    Child("Root/Slider/Trough/Fill").Require<ProgressBar>()->Show(event.ToNextLevel());
    const RewardTrack clues = event.Levels();
    const RewardTrack::Step* next = clues.Next(event.Storage().totalScore);
    const bool hasFoundPie = !next;
    Child("Root/Slider/Rewards").SetActive(!hasFoundPie);
    if (hasFoundPie) {
        CenterBar();
        Say("detective_solved");
    }
    if (next) Child<RewardRow>("Root/Slider/Rewards").Show(next->rewards);
    Figure().Child<SkeletonView>("").Set(0, hasFoundPie ? "Happy" : "Idle", /*loop=*/true);
    if (hasFoundPie || isTrailCold) return DropButton();
    const bool isOnBoard = SceneFsm::Current() == StatusType::Game;
    Child("Root/Button").SetActive(!isOnBoard);
    Child("Root/Hint").SetActive(isOnBoard);
}

void UIDetectiveMainController::Say(std::string_view text) {
    Child("Root/ChatBG/Text1").Require<LocalizeText>()->SetTerm(text);
}

// No prize stands beside it any more.
void UIDetectiveMainController::CenterBar() {
    constexpr float center = 20;  // of the bar, which has a bone at its left end
    Node& bar = Child("Root/Slider");
    bar.SetAnchoredPosition({center, bar.AnchoredPosition().y});
}

// The trail takes the place of the button and the hint.
void UIDetectiveMainController::DropButton() {
    constexpr Vec2 lower{0, -110};
    if (!Child("Root/Foot").IsActiveSelf()) return;
    for (const char* part : {"Root/Foot", "Root/Button", "Root/Hint"}) Child(part).SetActive(false);
    for (const char* part : {"Root/Well", "Root/Prizes", "Root/Slider"})
        Child(part).SetAnchoredPosition(Child(part).AnchoredPosition() + lower);
}

void UIDetectiveMainController::Climb(int level) {
    constexpr double joy = 1.5;
    Figure().Child<SkeletonView>("").Set(0, "Happy", /*loop=*/true);
    After(this, joy, [this, level] { PlaceFigure(level); });
}

void UIDetectiveMainController::DressLevel(const RewardTrack::Step& level, Node& row) {
    row.Child("Cold").SetActive(isTrailCold && Prizes().StateOf(level) != PrizeState::Taken);
}

// The window stays, and says what has become of the pie.
void UIDetectiveMainController::OnTimeUp() {
    const RankedModel& event = Owner<RankedModel>();
    if (!event.HasEnded() || event.NextPrize() == 0) return RankedWindow::OnTimeUp();
    isTrailCold = true;
    Prizes().Refresh();
    Say("detective_failed");
    for (const char* part : {"Root/TimeGroup", "Root/ButtonRank", "Root/HelpButton"}) Child(part).SetActive(false);
    DropButton();
}

}
