#include "events/hunts/pond/UIFishPondCleanupMainController.h"

#include <string>

#include "common/events/EventEnum.h"
#include "events/hunts/pond/FishPondCleanupBoardItem.h"
#include "events/hunts/pond/PondWindows.h"
#include "events/kit/views/EventHost.h"
#include "framework/Presence.h"
#include "game/economy/BuyResourceManager.h"
#include "game/economy/UserData.h"
#include "game/merge/popups/MergeInfoView.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/Prize.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "store/window/UIStoreController.h"

namespace Game {

namespace {

// They all leave, also when the window closes meanwhile.
void FlyPrizes(const std::vector<PaidPrize>& prizes, Vec3 place) {
    constexpr double gap = 0.15;
    for (double delay = 0; const PaidPrize& prize : prizes) {
        After(Presence::Owner(), delay, [prize, place] { prize.FlyFrom(place); });
        delay += gap;
    }
}

}

// --- Coming and going

void UIFishPondCleanupMainController::PrivateAwake() {
    BindHelp(UINameConst::UIPopupFishPondCleanupHelp);
    BindClick("Root/ButtonGroup/ShowButton", [this] { OnBtnShow(); });
    BindClick("Root/ButtonGroup/StartButton", [this] { OnBtnStart(); });
    BindClick("Root/ButtonGroup/PlayButton", [this] { AnimCloseWindow(EventNotice::GoToBoard); });
    for (int cell = 0; cell < PondLines::Cells; ++cell)
        BindClick(Format("Root/Grid/{0}", cell + 1), [this, cell] { OnItemClick(cell); });
    BindClick("Root/Coupons", [] { UIStoreController::OpenUI("", ShowArea::Gem); });
    EventEnum::AddRes.Listen({this, [this] { RefreshCoupons(); }});
    EventEnum::FishPond_CLEANUP_PURCHASE_REFRESH.Listen({this, [this] { UpdateCells(); }});
    FlyObjectManager::Instance().AddTarget(
        {this, [this](int id) { return id == UserData::Fishpond_token ? &Child("Root/Coupons") : nullptr; }});
}

void UIFishPondCleanupMainController::OnOpen() {
    if (!Pond().GetBoard()) Pond().StartActivity();
    InitBoard();
    EventHost::Say(*this, HostLine::Hello);
}

void UIFishPondCleanupMainController::OnTimeUp() {
    UIManager::Instance().CloseWindow(UINameConst::UIPopupFishPondCleanupSubmit, CloseMode::Destroy);
    AnimCloseWindow();
}

FishPondCleanupBoardItem& UIFishPondCleanupMainController::Cell(int cell) const {
    return *Child(Format("Root/Grid/{0}", cell + 1)).Require<FishPondCleanupBoardItem>();
}

// --- What it shows

void UIFishPondCleanupMainController::InitBoard() {
    isLeaving = false;
    if (!Pond().GetBoard()) return;
    for (int cell = 0; cell < PondLines::Cells; ++cell) Cell(cell).SetData(Pond(), cell);
    RefreshCoupons();
    UpdateStatus();
}

// Another run may have taken the place of this one during an animation. Its ponds are not there yet.
void UIFishPondCleanupMainController::UpdateStatus() {
    const StorageFishPondCleanupBoard* board = Pond().GetBoard();
    if (!board) return;
    const bool isInPlay = board->isReveal && board->isStart;
    if (const FishPondCleanupConfig* pond = Pond().Pond()) {
        auto show = [this](const char* slot, const Config::Ints& ids, const Config::Ints& counts) {
            Child(slot).SetActive(!ids.empty());
            if (ids.empty()) return;
            ShowPrize(Child(slot), {ids.front(), counts.front()}, {.info = PrizeInfo::Nothing, .alwaysCounts = true});
        };
        show("Root/RewardGroup/1", pond->RowReward, pond->RowRewardCount);
        show("Root/RewardGroup/2", pond->DiagonalsReward, pond->DiagonalsRewardCount);
        show("Root/RewardGroup/3", pond->FullReward, pond->FullRewardCount);
        show("Root/Slider", pond->FullReward, pond->FullRewardCount);
        Child<Text>("Root/ButtonGroup/StartButton/Num").SetText(Utils::FormatNumber(pond->Price()));
    }
    const int pond = Pond().GetCleanupLevel() + 1, ponds = Pond().CountPonds();
    Child<Text>("Root/ActivityNumber/Text").SetText(Format("{0:N0}/{1:N0}", pond, ponds));
    Child("Root/Label").SetActive(pond >= ponds);
    ShowProgress(Pond().CountTidy());

    Child("Root/Slider").SetActive(isInPlay);
    Child("Root/WeedText").SetActive(!board->isReveal);
    Child("Root/DiamondText").SetActive(board->isReveal && !board->isStart);
    Child("Root/RewardGroup").SetActive(isInPlay);
    Child("Root/ButtonGroup/ShowButton").SetActive(!board->isReveal);
    Child("Root/ButtonGroup/StartButton").SetActive(board->isReveal && !board->isStart);
    Child("Root/ButtonGroup/PlayButton").SetActive(isInPlay);
}

void UIFishPondCleanupMainController::ShowProgress(int tidy) {
    constexpr float seconds = 0.3f;
    auto& bar = Child<Slider>("Root/Slider");
    Tween::KillOf(&bar.GetNode());
    Tween::Value(bar, static_cast<float>(tidy), seconds).SetTarget(&bar.GetNode());
    Child<Text>("Root/Slider/Text").SetText(Format("{0}%", tidy * 100 / PondLines::Cells));
}

void UIFishPondCleanupMainController::UpdateCells() {
    for (int cell = 0; cell < PondLines::Cells; ++cell) Cell(cell).UpdateStatus();
}

void UIFishPondCleanupMainController::RefreshCoupons() {
    Child<Text>("Root/Coupons/Text")
        .SetText(Utils::FormatNumber(UserData::Instance().GetRes(UserData::Fishpond_token)));
}

// --- Opening a pond

void UIFishPondCleanupMainController::OnBtnShow() {
    Pond().RevealBoard();
    Child("Root/ButtonGroup/ShowButton").SetActive(false);
    Start(this, AniRevealBoard());
}

// A square that grows from the upper left corner.
Routine UIFishPondCleanupMainController::AniRevealBoard() {
    constexpr double pause = 0.1, fogLifts = 0.35;
    for (int step = 0; step < PondLines::Side; ++step) {
        for (int i = 0; i <= step; ++i) {
            Start(this, Cell(step * PondLines::Side + i).LiftFog());
            if (i < step) Start(this, Cell(i * PondLines::Side + step).LiftFog());
        }
        co_await Seconds(pause);
    }
    co_await Seconds(fogLifts);
    UpdateStatus();
}

void UIFishPondCleanupMainController::OnBtnStart() {
    if (!Pond().UnlockLevel()) {
        BuyResourceManager::Instance().TryShowBuyResource(UserData::Diamond, "", "", "");
        return;
    }
    UpdateStatus();
    UpdateCells();
}

// --- A tap on a cell

// Whoever collects lilies and has too few can buy some. Others are told what the pad asks for.
void UIFishPondCleanupMainController::OnItemClick(int cell) {
    if (isLeaving) return;
    if (!Pond().IsOpen(cell)) return;
    const bool isHave = Pond().IsHave(Pond().ItemOf(cell));
    if (!isHave && !Pond().CanPayWithLilies(cell)) {
        const bool takesLilies =
            Pond().GetFishTokenCount(cell) > 0 && UserData::Instance().CanAfford(UserData::Fishpond_token, 1);
        EventHost::Say(*this, takesLilies ? HostLine::None : HostLine::Gone);
        if (takesLilies) return UIStoreController::OpenUI("", ShowArea::Gem);
        MergeInfoView::Instance().OpenMergeInfo(Pond().ItemOf(cell), {.isShowGetResource = false});
        return;
    }
    auto give = [this, cell, isUseToken = !isHave] { TurnIn(cell, isUseToken); };
    UIManager::Open<UIPopupFishPondCleanupSubmitController>(
        {.cell = cell, .isUseToken = !isHave, .give = {this, give}});
}

void UIFishPondCleanupMainController::TurnIn(int cell, bool isUseToken) {
    const int tidy = Pond().CountTidy() + 1;
    std::optional<PondTurnIn> result = Pond().TurnIn(cell, isUseToken);
    if (!result) return UpdateCells();  // the item has left the board meanwhile
    FlyPrizes(result->prizes, Cell(cell).GetNode().Position());
    EventHost::Say(*this, HostLine::Found);
    RefreshCoupons();
    ShowProgress(tidy);
    Start(this, ShowTurnIn(cell, result->lines));
    if (!result->isPondTidy) return;
    isLeaving = true;
    Start(this, FinishLevel());
}

Routine UIFishPondCleanupMainController::ShowTurnIn(int cell, std::vector<std::vector<int>> lines) {
    co_await Cell(cell).PlayAni("Icon_disappear");
    if (lines.empty()) lines.push_back({cell});
    for (const std::vector<int>& line : lines)
        for (int tidy : line) {
            Cell(tidy).ShowTidy();
            Start(this, Cell(tidy).PlayAni("Finish_appear"));
        }
    if (!isLeaving) UpdateCells();  // one item may have served several cells
}

// The record stands at the next pond already.
Routine UIFishPondCleanupMainController::FinishLevel() {
    constexpr double linesShow = 1.5, speech = 4;
    co_await Seconds(linesShow);
    Child("Root/Finish").SetActive(true);
    co_await Seconds(speech);
    Child("Root/Finish").SetActive(false);
    if (Pond().IsActivityFinish())
        AnimCloseWindow();
    else
        InitBoard();
}

}
