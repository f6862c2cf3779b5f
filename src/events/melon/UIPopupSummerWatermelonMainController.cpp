#include "events/melon/UIPopupSummerWatermelonMainController.h"

#include <numeric>
#include <string>

#include "game/merge/board/MergeBoard.h"
#include "platform/animation/Animator.h"
#include "platform/animation/SkeletonView.h"
#include "platform/time/Tween.h"
#include "platform/widgets/ScrollView.h"
#include "services/audio/AudioManager.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

constexpr const char* Gate = "Root/Scroll View/Viewport/Content/LockGroup";  // hides the levels of the large board

}

// --- Opening

void UIPopupSummerWatermelonMainController::PrivateAwake() {
    MelonChainWindow::PrivateAwake();
    Child("Root/TurnaroundSkeleton").SetActive(false);
}

BoardPlace UIPopupSummerWatermelonMainController::BoardInUse() const {
    MergeBoardEnum board = Model().BoardInUse();
    return {board, board == Model().BoardsOfEdition().bigBoard ? "Root/BigBoard" : "Root/SmallBoard"};
}

void UIPopupSummerWatermelonMainController::OnOpen() {
    Model().SwitchToBigBoard();  // the game may have ended before the window could show it
    bool isOpened = Model().Storage().isOpenBigBoard;
    Child(isOpened ? "Root/SmallBoard" : "Root/BigBoard").SetActive(false);
    MelonWindow::OnOpen();
    Child(Gate).SetActive(!isOpened);
    ShowChain();
    PlaceChain(isOpened, /*seconds=*/0.1f);
}

void UIPopupSummerWatermelonMainController::OnFirstFrame() {
    MelonWindow::OnFirstFrame();
    Model().news.Add({this, &UIPopupSummerWatermelonMainController::Tell});
    const MelonBoards& edition = Model().BoardsOfEdition();
    GuideSubSystem& guide = GuideSubSystem::Instance();
    Node* seen = &Child(std::string(Scroll) + "/Viewport");  // the chain goes on beyond the window
    guide.RegisterTarget(edition.chain, seen);
    guide.RegisterTarget(edition.large, seen, {.topLayers = {seen}});
    if (IsNewcomer()) guide.Trigger(edition.chain);
}

std::vector<int> UIPopupSummerWatermelonMainController::CompostOrder() const {
    std::vector<int> cells(static_cast<size_t>(MergeManager::Instance().GetBoardCount(Model().BoardInUse())));
    std::iota(cells.rbegin(), cells.rend(), 0);
    return cells;
}

// --- The chain of levels

void UIPopupSummerWatermelonMainController::ShowChain() {
    MelonChainWindow::ShowChain();
    int opening = Model().Config().BigBoardUnlockLevel;
    bool isOpened = !Child(Gate).IsActiveSelf();
    for (int level = 1; level <= LevelCount(); ++level) {
        Node& group = Child(LevelNode(level));
        group.SetActive(level <= opening || isOpened);
        group.Child("BG").SetActive(level == opening && isOpened);
    }
}

void UIPopupSummerWatermelonMainController::PlaceChain(bool isOpened, float seconds) {
    const MelonBoards& edition = Model().BoardsOfEdition();
    Child<ScrollView>(Scroll).settings.horizontal = isOpened;
    Tween::MoveAnchoredX(Child(Chain), isOpened ? edition.chainOpened : edition.chainAtStart, seconds)
        .SetEase(Ease::OutQuad);
}

// The gate opens, leaves grow over the small board, and behind them the large one takes its place.
Routine UIPopupSummerWatermelonMainController::TellMore() {
    if (!Model().IsRunning() || !Model().IsBigBoardUnlocked() || Model().Storage().isOpenBigBoard) co_return;
    constexpr float chainSeconds = 0.5f;
    constexpr double covered = 0.7;
    auto& gate = Child<Animator>(Gate);
    gate.Play("Open");
    co_await Seconds(gate.CurrentLength());
    gate.GetNode().SetActive(false);
    ShowChain();
    AudioManager::PlaySound(SoundId::LargeBoardUnlock);
    PlaceChain(/*isOpened=*/true, chainSeconds);

    auto& leaves = Child<SkeletonView>("Root/TurnaroundSkeleton");
    leaves.GetNode().SetActive(true);
    leaves.Set(0, "animation", /*loop=*/false);
    leaves.Advance(0);
    AudioManager::PlaySound(SoundId::BoardSwitch);
    co_await Seconds(covered);
    Model().SwitchToBigBoard();
    ShowBoard();
    RefreshBasket();
    co_await Seconds(leaves.Duration("animation") - covered);
    leaves.GetNode().SetActive(false);
}

}
