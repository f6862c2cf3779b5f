#include "events/melon/UIPopupSummerWatermelonMainController.h"

#include <algorithm>
#include <string>

#include "common/time/TimeTexts.h"
#include "events/melon/MelonEvents.h"
#include "events/melon/MelonPopups.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/model/BoardTools.h"
#include "game/rewards/FlyObjectManager.h"
#include "platform/animation/Animator.h"
#include "platform/core/Format.h"
#include "platform/time/Timers.h"
#include "platform/time/Tween.h"
#include "platform/widgets/ScrollView.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/guide/GuideSubSystem.h"
#include "ui/widgets/RedDot.h"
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
    BoardWindow::PrivateAwake();
    Child("Root/TurnaroundSkeleton").SetActive(false);
    Child<Slider>(std::string(Chain) + "/Slider").SetMax(static_cast<float>(LevelCount() - 1));
    BindClick("Root/ButtonDelete", [this] { ThrowAway(); });
    BindClick("Root/PictorialButton",
              [this] { UIManager::Instance().OpenHomeWindow(Model().Edition().windows.album); });
    MergeEvent::MERGE_BORAD_SELECTED_GRID.Listen({this, [this](const CellSelection& selection) {
                                                      if (!Board() || selection.board != Board()->BoardId()) return;
                                                      chosenCell = selection.itemId > 0 ? selection.cell : -1;
                                                      CheckCompost();
                                                  }});
    Every(this, "Gift", 0, 1, [this] { ShowGiftButton(); });
    EventEnum::SUMMER_WATERMELON_ILLUSTRATED_UPDATE.Listen(
        {this, &UIPopupSummerWatermelonMainController::ShowAlbumButton});
}

BoardPlace UIPopupSummerWatermelonMainController::BoardInUse() const {
    MergeBoardEnum board = Model().BoardInUse();
    return {board, board == Model().Edition().bigBoard ? "Root/BigBoard" : "Root/SmallBoard"};
}

void UIPopupSummerWatermelonMainController::OnOpen() {
    const MelonEdition& edition = Model().Edition();
    Model().SwitchToBigBoard();  // the game may have ended before the window could show it
    bool isOpened = Model().Storage().isOpenBigBoard;
    Child(isOpened ? "Root/SmallBoard" : "Root/BigBoard").SetActive(false);
    BoardWindow::OnOpen();
    BindHelp(edition.windows.help);
    ShowChain();
    PlaceChain(isOpened, /*seconds=*/0.1f);
    Child(std::string(Chain) + "/LockGroup").SetActive(!isOpened);
    ShowAlbumButton();
    BindClick(edition.giftButton, [this] { Model().OpenGiftPopup(); });
    ShowGiftButton();
    CheckCompost();
}

void UIPopupSummerWatermelonMainController::OnFirstFrame() {
    Model().news.Add({this, &UIPopupSummerWatermelonMainController::Tell});
    const MelonEdition& edition = Model().Edition();
    GuideSubSystem& guide = GuideSubSystem::Instance();
    Node *chain = &Child(Chain), *compost = &Child("Root/ButtonDelete");
    guide.RegisterTarget(edition.lessons.chain.target, chain);
    guide.RegisterTarget(edition.lessons.large.target, chain,
                         {.topLayers = {&Child(std::string(Scroll) + "/Viewport")}});
    guide.RegisterTarget(edition.lessons.compost.target, compost, {.topLayers = {compost}});
    guide.Trigger(edition.lessons.chain.position);
}

void UIPopupSummerWatermelonMainController::CheckLessons() {
    BoardWindow::CheckLessons();
    CheckCompost();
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
    const MelonEdition& edition = Model().Edition();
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

// --- Buttons

void UIPopupSummerWatermelonMainController::ShowAlbumButton() {
    SummerWatermelonModel::Finds finds = Model().GetIllustratedProgress();
    Child<Text>("Root/PictorialButton/Text").SetText(Format("{0}/{1}", finds.made, finds.all));
    Child<RedDot>("Root/PictorialButton/RedPoint").SetOn(finds.isAwardDue);
}

void UIPopupSummerWatermelonMainController::ShowGiftButton() {
    if (!Board()) return;  // the window does not know its event yet
    Node& gift = Child(Model().Edition().giftButton);
    gift.SetActive(Model().GetCurrentPackage() != nullptr);
    if (gift.IsActiveSelf())
        gift.Child<Text>("FreeTag/Text").SetText(CommonUtils::FormatLongToTimeStr(Model().GetPackageLeftTime()));
}

void UIPopupSummerWatermelonMainController::CheckCompost() {
    if (!Board() || IsBusy()) return;
    const MergeManager& merge = MergeManager::Instance();
    MergeBoardEnum board = Board()->BoardId();
    auto mayGo = [&](int cell) {
        MergeItemPtr item = merge.GetBoardItem(cell, board);
        return item && Is(item, MergeItemStatus::open) && Model().CanDeleteItem(item->id);
    };
    bool isStuck = merge.MergeBoardIsFullAndCantMerge(board);
    for (int cell = merge.GetBoardCount(board) - 1; isStuck && chosenCell < 0 && cell >= 0; --cell)
        if (mayGo(cell)) return Board()->SelectFocus(cell);  // which comes back here
    bool canThrow = isStuck && mayGo(chosenCell);
    Child("Root/ButtonDelete").SetActive(canThrow);
    if (canThrow) GuideSubSystem::Instance().Trigger(Model().Edition().lessons.compost.position);
}

void UIPopupSummerWatermelonMainController::ThrowAway() {
    GuideSubSystem::Instance().FinishCurrent(Model().Edition().lessons.compost.target);
    MergeItemPtr item = MergeManager::Instance().GetBoardItem(chosenCell, Board()->BoardId());
    if (!item || !Model().CanDeleteItem(item->id)) return;
    auto discard = [this, cell = chosenCell, id = int{item->id}] {
        Model().DeleteItem(cell, id);
        CheckCompost();
    };
    CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("UI_MergeEvent_Delete_Desc"),
                                          .OKCallback = {this, discard},
                                          .HasCancelButton = true,
                                          .CancelButtonText = Localized("UI_button_cancel")});
}

}
