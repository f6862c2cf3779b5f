#include "events/melon/UIPopupSummerWatermelonMainController.h"

#include <algorithm>
#include <numeric>
#include <string>

#include "events/melon/MelonPopups.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/model/BoardTools.h"
#include "game/rewards/FlyObjectManager.h"
#include "platform/animation/Animator.h"
#include "platform/core/Format.h"
#include "platform/time/Tween.h"
#include "platform/widgets/ScrollView.h"
#include "platform/widgets/Slider.h"
#include "services/audio/AudioManager.h"
#include "ui/guide/GuideSubSystem.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

constexpr const char *Scroll = "Root/Scroll View", *Chain = "Root/Scroll View/Viewport/Content";

std::string LevelNode(int level) {
    return Format("{0}/IconGroup/{1}", Chain, level);
}

}

// --- Opening

void UIPopupSummerWatermelonMainController::PrivateAwake() {
    MelonWindow::PrivateAwake();
    Child("Root/TurnaroundSkeleton").SetActive(false);
    Child<Slider>(std::string(Chain) + "/Slider").SetMax(static_cast<float>(LevelCount() - 1));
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
    ShowChain();
    PlaceChain(isOpened, /*seconds=*/0.1f);
    Child(std::string(Chain) + "/LockGroup").SetActive(!isOpened);
}

void UIPopupSummerWatermelonMainController::OnFirstFrame() {
    MelonWindow::OnFirstFrame();
    Model().news.Add({this, &UIPopupSummerWatermelonMainController::Tell});
    const MelonBoards& edition = Model().BoardsOfEdition();
    GuideSubSystem& guide = GuideSubSystem::Instance();
    Node* chain = &Child(Chain);
    guide.RegisterTarget(edition.chain.target, chain);
    guide.RegisterTarget(edition.large.target, chain, {.topLayers = {&Child(std::string(Scroll) + "/Viewport")}});
    guide.Trigger(edition.chain.position);
}

std::vector<int> UIPopupSummerWatermelonMainController::CompostOrder() const {
    std::vector<int> cells(static_cast<size_t>(MergeManager::Instance().GetBoardCount(Model().BoardInUse())));
    std::iota(cells.rbegin(), cells.rend(), 0);
    return cells;
}

// --- The chain of levels

int UIPopupSummerWatermelonMainController::LevelCount() const {
    int count = 0;
    while (FindObj(LevelNode(count + 1))) ++count;
    return count;
}

void UIPopupSummerWatermelonMainController::ShowChain() {
    int grown = Model().Storage().maxUnlockLevel, opening = Model().Config().BigBoardUnlockLevel;
    bool isOpened = Model().Storage().isOpenBigBoard;
    Child<Slider>(std::string(Chain) + "/Slider").SetValue(static_cast<float>(std::max(grown - 1, 0)));
    for (int level = 1; level <= LevelCount(); ++level) {
        Node& group = Child(LevelNode(level));
        group.SetActive(level <= opening || isOpened);
        group.Child("Icon").SetActive(level <= grown);
        group.Child("BG").SetActive(level == opening && isOpened);
    }
}

void UIPopupSummerWatermelonMainController::PlaceChain(bool isOpened, float seconds) {
    const MelonBoards& edition = Model().BoardsOfEdition();
    Child<ScrollView>(Scroll).settings.horizontal = isOpened;
    Tween::MoveAnchoredX(Child(Chain), isOpened ? edition.chainOpened : edition.chainAtStart, seconds)
        .SetEase(Ease::OutQuad);
}

Routine UIPopupSummerWatermelonMainController::GrowChain(int level) {
    constexpr float seconds = 0.5f;
    Tween::Value(Child<Slider>(std::string(Chain) + "/Slider"), static_cast<float>(level - 1), seconds)
        .SetEase(Ease::Linear);
    co_await Seconds(seconds);
    ShowChain();
    if (Node* icon = FindObj(LevelNode(level) + "/Icon"))
        FlyObjectManager::Instance().PlayHintStarsEffect(icon->Position());
}

// --- The news

void UIPopupSummerWatermelonMainController::Tell(const MelonNews& found) {
    untold.push_back(found);
    if (telling.IsRunning()) return;
    SetBusy(true);
    telling = Start(this, TellNews());
}

Routine UIPopupSummerWatermelonMainController::TellNews() {
    constexpr int firstOwnWindow = 4;
    constexpr double mergeSeconds = 0.3, beforeSmallPrize = 1;
    co_await Seconds(mergeSeconds);
    while (!untold.empty()) {
        MelonNews found = std::move(untold.front());
        untold.pop_front();
        if (found.newLevel > 0) co_await GrowChain(found.newLevel);
        if (found.newLevel >= firstOwnWindow) {
            Ref<UIWindow> window = UIManager::OpenAt<UISummerWatermelonRewardController>(
                Model().Edition().windows.newLevel, {.rewards = {{found.itemId, 1}}, .then = {}});
            while (window && window->IsWindowOpened()) co_await NextFrame();
        }
        if (found.prize) {
            if (found.newLevel == 0) co_await Seconds(beforeSmallPrize);
            isPrizeSeen = false;
            found.prize->Show({this, [this] { isPrizeSeen = true; }});
            while (!isPrizeSeen) co_await NextFrame();
        }
        if (Model().IsBigBoardUnlocked() && !Model().Storage().isOpenBigBoard) co_await OpenLargeBoard();
    }
    SetBusy(false);
    RefreshBasket();
    CheckLessons();
}

// The gate opens, leaves grow over the small board, and behind them the large one takes its place.
Routine UIPopupSummerWatermelonMainController::OpenLargeBoard() {
    constexpr float chainSeconds = 0.5f;
    constexpr double covered = 0.7;
    auto& gate = Child<Animator>(std::string(Chain) + "/LockGroup");
    gate.Play("Open");
    co_await Seconds(gate.CurrentLength());
    gate.GetNode().SetActive(false);
    AudioManager::PlaySound(SoundId::LargeBoardUnlock);
    PlaceChain(/*isOpened=*/true, chainSeconds);

    auto& leaves = Child("Root/TurnaroundSkeleton");
    leaves.SetActive(true);
    AudioManager::PlaySound(SoundId::BoardSwitch);
    auto* growing = leaves.Get<Animator>();
    if (growing) growing->Play("animation");
    co_await Seconds(covered);
    chosenCell = -1;
    Model().SwitchToBigBoard();
    ShowBoard();
    ShowChain();
    if (growing) co_await Seconds(growing->CurrentLength() - covered);
    leaves.SetActive(false);
}

}
