#include "events/ranked/cat/UICatSwimmingMainController.h"

#include <string>

#include "events/kit/guides/WindowLessons.h"
#include "events/ranked/cat/CatSwimmingModel.h"
#include "platform/animation/SkeletonView.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"

namespace Game {

namespace {

bool IsOnTheRight(int level) {
    return level % 2 != 0;
}

// The cat scrolls along with the rows, so a pad has its place even while its row does not exist.
Vec2 PadOf(int level) {
    constexpr float pitch = 300, height = 150, left = -130, right = 150;
    return {IsOnTheRight(level) ? right : left, height + pitch * static_cast<float>(level)};
}

}

Node& UICatSwimmingMainController::Figure() const {
    return Child("Root/Prizes/Viewport/Content/Monkey");
}

// The cat begins on a pad that pays nothing.
RewardTrack UICatSwimmingMainController::Track() const {
    const RewardTrack levels = RankedWindow::Track();
    RewardTrack pads;
    pads.Add({.id = 0, .score = 0});  // below the first level, even if that takes nothing either
    for (const RewardTrack::Step& level : levels.Steps()) pads.Add(level);
    return pads;
}

void UICatSwimmingMainController::DressLevel(const RewardTrack::Step& level, Node& row) {
    for (bool right : {false, true}) row.Child(right ? "Right" : "Left").SetActive(right == IsOnTheRight(level.id));
    Node& side = row.Child(IsOnTheRight(level.id) ? "Right" : "Left");
    side.Child<PrizeRow>("").Show(level.rewards, Prizes().StateOf(level));
    side.Child("Rewards").SetActive(Prizes().StateOf(level) != PrizeState::Taken);
    side.Child("Raft").SetActive(!level.rewards.empty());
    side.Child<Text>("Locked/Number").SetText(Utils::FormatNumber(level.id));
    // The cat and the rope lie in front of rows that have just been made.
    Figure().SetLastSibling();
    Prizes().Child("Viewport/Content/Bar").SetLastSibling();
}

void UICatSwimmingMainController::PlaceFigure(int level) {
    Figure().SetAnchoredPosition(PadOf(level));
}

void UICatSwimmingMainController::Climb(int level) {
    constexpr float seconds = 0.5f;
    Tween::MoveAnchored(Figure(), PadOf(level), seconds);
    auto& figure = Figure().Child<SkeletonView>("");
    figure.Set(0, "up", /*loop=*/false)->completed.Add({&figure, [&figure](SkeletonEntry&) {
                                                            figure.Set(0, "idle", /*loop=*/true);
                                                        }});
}

// The prizes fly when the cat has arrived, so nobody leaves before.
void UICatSwimmingMainController::OnBusy(bool isBusy) {
    for (const char* way : {"Root/Button", "Root/CloseButton"}) Child(way).SetActive(!isBusy);
}

// The first lesson leads on to the play button.
void UICatSwimmingMainController::Teach() {
    Node& play = Child("Root/Button");
    GuideSubSystem::Instance().RegisterTarget(CatSwimmingPlay, &play, {.topLayers = {&play}});
    if (TeachAt(GetNode(), CatSwimmingPreview, /*isLifted=*/false)) return ShowStream();
    if (!TeachAt(Child("Root/HelpButton"), CatSwimmingDes) && !TeachAt(play, CatSwimmingPlay)) RankedWindow::Teach();
}

// Looks at the last prize and comes down to the cat, while the lesson speaks.
void UICatSwimmingMainController::ShowStream() {
    constexpr double untilDown = 1, untilDone = 5.5;
    constexpr float seconds = 4;
    const RewardTrack track = Track();
    if (track.Steps().empty()) return;
    Prizes().ScrollTo(track.Steps().back().id);
    After(this, untilDown, [this, first = track.Steps().front().id] { Prizes().ScrollTo(first, seconds); });
    After(this, untilDone, [] { GuideSubSystem::Instance().FinishCurrent(CatSwimmingPreview); });
}

}
