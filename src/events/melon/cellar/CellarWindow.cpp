#include "events/melon/cellar/CellarWindow.h"

#include <algorithm>
#include <numeric>
#include <string>
#include <utility>

#include "events/kit/views/EventIcon.h"
#include "events/melon/MelonEvents.h"
#include "framework/Presence.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/model/BoardTools.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/tips/RewardTipController.h"
#include "platform/core/Format.h"
#include "platform/time/Completing.h"
#include "platform/time/Timers.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

constexpr int CellSize = 100;
constexpr const char *Bar = "Root/Slider", *BarText = "Root/Slider/Text",
                     *Glow = "Root/Slider/Fill Area/Fill/VFX_Slider", *Prize = "Root/Reward", *Dust = "Root/FX_Smokes",
                     *DepthText = "Root/TargetGroup/NumText";

std::string Metres(int64_t depth) {
    return Format("{0}m", depth);
}

}

// --- Opening

void UIPopupSummerWatermelonCellarController::PrivateAwake() {
    MelonWindow::PrivateAwake();
    Child(Glow).SetActive(false);
    BindClick(Prize, [this] { ShowNextPrize(); });
    BindClick("Root/LV/TipsBtn", [this] { UIManager::Instance().OpenHomeWindow(Event().Edition().windows.prizes); });
    FlyObjectManager::Instance().AddTarget({this, [this](int id) -> Node* {
                                                return Board() && id == Model().Cellar().hoe
                                                           ? &Child("Root/IconNumGroup")
                                                           : nullptr;
                                            }});
    EventEnum::SUMMER_WATERMELON_HOE_UPDATE.Listen({this, &UIPopupSummerWatermelonCellarController::ShowHoes});
}

void UIPopupSummerWatermelonCellarController::OnOpen() {
    MelonWindow::OnOpen();
    ShowLevel();
    ShowHoes();
    PlaceBoard();
}

void UIPopupSummerWatermelonCellarController::OnFirstFrame() {
    constexpr double soon = 0.2;
    MelonWindow::OnFirstFrame();
    Model().news.Add({this, &UIPopupSummerWatermelonCellarController::Hear});
    Model().found.Add({this, &UIPopupSummerWatermelonCellarController::FlyToAlbum});
    Every(this, "Story", soon, soon, [this] { GoOn(); });
    GuideSubSystem& guide = GuideSubSystem::Instance();
    Node* prize = &Child(Prize);
    guide.RegisterTarget(Model().Cellar().level, &Child(Bar));
    guide.RegisterTarget(Model().Cellar().prize, prize, {.topLayers = {prize}});
    RewardTipController::RegisterTips(*prize);
    // Whoever has won a prize alone, while another lesson had its turn, knows the marbles.
    if (Model().GetLevel() == 1) guide.Trigger(Model().Cellar().level);
}

std::vector<int> UIPopupSummerWatermelonCellarController::CompostOrder() const {
    std::vector<int> cells(static_cast<size_t>(MergeManager::Instance().GetBoardCount(Model().BoardInUse())));
    std::iota(cells.begin(), cells.end(), 0);
    return cells;
}

// Whoever leaves before the reward window comes still sees what they have won.
void UIPopupSummerWatermelonCellarController::OnCloseWindow(bool destroy) {
    MelonWindow::OnCloseWindow(destroy);
    if (untold && Presence::IsThere()) std::exchange(untold, {})->FlyFrom(Child(Prize).Position());
}

// --- What the window shows

void UIPopupSummerWatermelonCellarController::ShowLevel() {
    if (!Model().IsRunning()) return;  // a closing window keeps its last bar
    const CellarStageReward* stage = Model().GetCurrentLevelConfig();
    shownLevel = Model().GetLevel();
    shownExp = Model().GetExp();
    Child<Text>("Root/LV/TipsBtn/Text").SetText(Utils::FormatNumber(shownLevel));
    const bool isFull = !stage || shownExp >= stage->Exp;  // other sheets may have fewer levels
    Child<Slider>(Bar).SetValue(isFull ? 1 : Model().GetCurrentLevelProgress());
    Child<Text>(BarText).SetText(isFull ? Localized("UI_MergeEventRelics_Main_ProgressMax")
                                        : Format("{0:N0}/{1:N0}", shownExp, int{stage->Exp}));
    Child("Root/Reward/Prize/Won").SetActive(isFull);
}

void UIPopupSummerWatermelonCellarController::ShowHoes() {
    if (Board()) Child<Text>("Root/IconNumGroup/Layout/IconNumText").SetText(Utils::FormatNumber(Model().GetHoe()));
}

// At first the upper end of the board is in sight.
float UIPopupSummerWatermelonCellarController::BoardHeight(int rowsOpened) const {
    int rows = MergeManager::Instance().GetBoardHeight(Model().BoardInUse());
    return static_cast<float>(CellSize) *
           (static_cast<float>(rowsOpened) - static_cast<float>(rows - MelonCellarModel::RowsInSight) / 2);
}

void UIPopupSummerWatermelonCellarController::PlaceBoard() {
    shownRows = Model().RowsOpened();
    Child(BoardNode).SetLocalPosition({0, BoardHeight(shownRows), 0});
    Child<Text>(DepthText).SetText(Metres(Model().Depth()));
    Child(Dust).SetActive(false);
}

void UIPopupSummerWatermelonCellarController::ShowNextPrize() {
    constexpr double toPeek = 1.5;
    if (const CellarStageReward* stage = Model().GetCurrentLevelConfig())
        RewardTipController::ShowAbove(Child(Prize), ResData::FromLists(stage->RewardId, stage->RewardNum));
    After(this, toPeek, [this] { CheckLessons(); });
}

// Something new for the album shows where it is kept.
void UIPopupSummerWatermelonCellarController::FlyToAlbum(int cell, int itemId) {
    constexpr float landing = 0.5f;
    static constexpr IconFlight flight{.delay = 0.3f, .time = 0.6f, .showEffect = true, .destScale = 1};
    if (!Board()) return;
    After(this, landing, [this, cell, itemId] {
        Node* album = &Child("Root/PictorialButton");
        FlyObjectManager::Instance().FlyObject(itemId, Board()->IndexToPosition(cell), album->Position(), flight,
                                               {album, [album] { FlyObjectManager::Instance().PlayArrival(album); }});
    });
}

// --- The story

void UIPopupSummerWatermelonCellarController::Hear(const MarbleNews& spent) {
    constexpr float between = 0.1f;
    AudioManager::PlaySound(SoundId::CollectPoints);
    Node* badge = &Child("Root/LV");
    float delay = 0;
    for (int left = spent.icon > 0 ? spent.count : 0; left > 0; left -= EventIcon::ShareOfCopy(spent.count)) {
        FlyObjectManager::Instance().FlyObject(
            spent.icon, spent.from, badge->Position(),
            {.delay = delay, .time = 0.7f, .showEffect = true, .ease = Ease::InQuart},
            {badge, [badge] { FlyObjectManager::Instance().PlayArrival(badge); }});
        delay += between;
    }
    areMarblesUnderWay = true;
    if (untold && spent.prize)
        untold->Add(*spent.prize);
    else if (spent.prize)
        untold = spent.prize;
    GoOn();
}

bool UIPopupSummerWatermelonCellarController::IsAtRest() const {
    return IsInFront() && !IsClosing() && !Board()->IsDigging() && !Board()->IsHolding();
}

bool UIPopupSummerWatermelonCellarController::IsOpeningDue() const {
    return IsAtRest() && (shownRows != Model().RowsOpened() || Model().IsCanMoveBoard());
}

void UIPopupSummerWatermelonCellarController::GoOn() {
    if (!Board() || telling.IsRunning()) return;
    if (areMarblesUnderWay || untold || IsOpeningDue())
        telling = Start(this, Tell());
    else if (IsAtRest() && std::exchange(areLessonsDue, false))
        CheckLessons();
}

Routine UIPopupSummerWatermelonCellarController::Tell() {
    while (areMarblesUnderWay || untold || IsOpeningDue())
        if (areMarblesUnderWay)
            co_await TellMarbles();
        else if (untold)
            co_await TellPrize();
        else
            co_await OpenRows();
    areLessonsDue = true;
}

// Marbles that were tapped one after another fill the bar together, but no further than to the next prize.
Routine UIPopupSummerWatermelonCellarController::TellMarbles() {
    constexpr double flight = 0.8, fullBar = 0.5;
    co_await Seconds(flight);
    areMarblesUnderWay = false;
    const CellarStageReward* stage = Model().Sheets().FindStage(shownLevel);
    const int64_t need = stage ? int{stage->Exp} : 0, exp = Model().GetExp();
    const bool isFull = exp >= need || Model().GetLevel() != shownLevel;
    const int64_t goal = isFull ? need : exp;
    if (shownExp < goal) {  // the last level stays full
        co_await FillBar(goal, need);
        if (isFull) co_await Seconds(fullBar);  // it can be seen
    }
    if (isFull) ShowLevel();
}

Routine UIPopupSummerWatermelonCellarController::FillBar(int64_t exp, int64_t need) {
    constexpr float seconds = 0.8f;
    auto write = [this, need](int64_t count) { Child<Text>(BarText).SetText(Format("{0:N0}/{1:N0}", count, need)); };
    Child(Glow).SetActive(true);
    Tween::Value(Child<Slider>(Bar), static_cast<float>(exp) / static_cast<float>(need), seconds)
        .SetEase(Ease::OutQuad);
    const Tween count = Tween::Int(std::exchange(shownExp, exp), exp, seconds, {this, write}).SetEase(Ease::OutQuad);
    while (count.IsRunning()) co_await NextFrame();
    Child(Glow).SetActive(false);
}

// The reward window waits for marbles that follow, and for the finger.
Routine UIPopupSummerWatermelonCellarController::TellPrize() {
    if (!IsAtRest()) {
        co_await NextFrame();
        co_return;
    }
    Task<> landed;
    std::exchange(untold, {})->Show(Completing(landed));
    co_await landed;
}

// The upper rows go, and what lay in them flies to the basket, the highest row first. The cellar rises until the new
// rows are in sight.
Routine UIPopupSummerWatermelonCellarController::OpenRows() {
    constexpr float seconds = 2, betweenRows = 0.6f;
    constexpr double beforeOpening = 0.5;
    const Busy busy = StayOpen();
    AudioManager::PlaySound(SoundId::BoardScroll);
    co_await Seconds(beforeOpening);
    if (shownRows == Model().RowsOpened() && Model().IsCanMoveBoard()) {
        const std::vector<CellItem> gone = Model().MoveBoard();
        const int width = MergeManager::Instance().GetBoardWidth(Model().BoardInUse());
        for (const CellItem& item : gone)
            FlyToBasket(
                item.itemId, Board()->IndexToPosition(item.cell),
                [] { AudioManager::PlaySound(SoundId::LandBesideBoard); },
                item.cell / width < gone.back().cell / width ? betweenRows : 0);
    }
    int from = Model().Depth() - CellSize * (Model().RowsOpened() - shownRows);
    shownRows = Model().RowsOpened();
    Child(Dust).SetActive(true);
    Tween::MoveLocalY(Child(BoardNode), BoardHeight(shownRows), seconds);
    Tween::Int(from, Model().Depth(), seconds,
               {this, [this](int64_t depth) { Child<Text>(DepthText).SetText(Metres(depth)); }})
        .SetEase(Ease::OutQuad);
    co_await Seconds(seconds);
    Child(Dust).SetActive(false);
}

}
