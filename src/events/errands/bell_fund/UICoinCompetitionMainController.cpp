#include "events/errands/bell_fund/UICoinCompetitionMainController.h"

#include <utility>

#include "events/errands/bell_fund/CoinCompetitionModel.h"
#include "events/kit/views/EventNotice.h"
#include "events/kit/views/PrizeList.h"
#include "events/kit/views/ProgressBar.h"
#include "game/rewards/RewardRow.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/time/Tween.h"
#include "services/localization/LocalizeText.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

CoinCompetitionModel& UICoinCompetitionMainController::Fund() const {
    return Owner<CoinCompetitionModel>();
}

void UICoinCompetitionMainController::PrivateAwake() {
    Node* button = BindClick("Root/Button", [this] { OnButton(); });
    GuideSubSystem& guide = GuideSubSystem::Instance();
    guide.RegisterTarget(CoinCompetitionPreview, &GetNode());
    guide.RegisterTarget(CoinCompetitionPlay, button, {.topLayers = {button}});
}

void UICoinCompetitionMainController::OnOpen() {
    auto& prizes = Child<PrizeList>("Root/Prizes");
    prizes.isTaken = {this, [this](int id) { return Fund().IsClaimed(id); }};
    prizes.dress = {this, &UICoinCompetitionMainController::DressPrize};
    prizes.Show(Fund().Track(), Fund().GetScore());
    RaiseBell(0);
    Refresh();
    if (!Fund().IsRunning()) return;
    GuideSubSystem::Instance().Trigger(CoinCompetitionPreview);
    GuideSubSystem::Instance().Trigger(CoinCompetitionPlay);
}

// A run that has begun meanwhile has its own window.
void UICoinCompetitionMainController::OnTimeUp() {
    if (!Fund().HasEnded()) return AnimCloseWindow();
    ShowPrizes();
    Fund().Storage().isShowEndView = true;
    Child("Root/TimeGroup").SetActive(false);
    Child("Root/Button/Text").Require<LocalizeText>()->SetTerm("event_button_bye");
    Say("ui_goldmatch_desc6");
}

void UICoinCompetitionMainController::OnButton() {
    if (Fund().IsCanClaim()) return Fund().Claim({this, &UICoinCompetitionMainController::Refresh});
    if (!Fund().IsRunning()) return AnimCloseWindow();
    AnimCloseWindow(EventNotice::GoToBoard);
}

// --- What it shows

// The time may be up when it runs, as after a claim in the last seconds.
void UICoinCompetitionMainController::Refresh() {
    Fund().IsRunning() ? ShowPrizes() : OnTimeUp();
}

void UICoinCompetitionMainController::ShowPrizes() {
    constexpr float seconds = 0.5f;
    const RewardTrack::Step* next = Fund().GetCurrentReward();
    auto& prizes = Child<PrizeList>("Root/Prizes");
    prizes.MoveTo(Fund().GetScore());
    prizes.Refresh();
    prizes.ScrollTo(next ? next->id : Fund().Track().Steps().back().id, seconds);
    RaiseBell(seconds);
    const bool isUncovering = UncoverLastPrize();
    Child("Root/Slider").SetActive(next != nullptr);
    if (!next) {
        Fund().Storage().isShowEndView = true;
        EnlargeTower();
        Child<Animator>("Root/Tower/Shaft/Bell/Swing").Play("ring");
        return Say("ui_goldmatch_desc5");
    }
    ShowWayTo(isUncovering && next != Fund().Track().Steps().data() ? *(next - 1) : *next);
    Child("Root/Button/Text")
        .Require<LocalizeText>()
        ->SetTerm(Fund().IsCanClaim() ? "UI_button_claim" : "ui_goldmatch_button1");
    Say(Fund().IsExtra(*next) ? "ui_goldmatch_desc4" : "ui_goldmatch_desc3");
}

void UICoinCompetitionMainController::ShowWayTo(const RewardTrack::Step& prize) {
    Child("Root/Slider/Fill").Require<ProgressBar>()->MoveTo(Fund().WayTo(prize));
    Child<RewardRow>("Root/Slider/Rewards").Show(prize.rewards);
}

// Fills the room that the bar and the button leave.
void UICoinCompetitionMainController::EnlargeTower() {
    Child("Root/Button").SetActive(false);
    Child("Root/Foot").SetActive(false);
    constexpr float largeScale = 1.05f, tower = -414, prizes = -841, speech = 134;
    Child("Root/Tower").SetLocalScale(largeScale);
    for (const auto& [name, y] : {std::pair{"Root/Tower", tower},
                                  {"Root/Well", prizes},
                                  {"Root/Prizes", prizes},
                                  {"Root/Host", speech},
                                  {"Root/Text", speech}})
        Child(name).SetAnchoredPosition({Child(name).AnchoredPosition().x, y});
}

void UICoinCompetitionMainController::DressPrize(const RewardTrack::Step& prize, Node& row) const {
    const RewardTrack::Step* next = Fund().GetCurrentReward();
    row.Child("Next").SetActive(next && next->id == prize.id);
}

// The extra prize stays locked until all others are claimed. The player sees it open once, and then the way to it.
bool UICoinCompetitionMainController::UncoverLastPrize() {
    constexpr double pause = 1.5, opening = 0.5;
    const RewardTrack::Step& last = Fund().Track().Steps().back();
    Node* row = Child<PrizeList>("Root/Prizes").RowOf(last.id);
    if (!row) return false;
    Saved<bool>& isSeen = Fund().Storage().isPlayEntendAppear;
    const RewardTrack::Step* next = Fund().GetCurrentReward();
    const bool isExtra = CoinCompetitionModel::IsExtra(last), isOpen = !isExtra || !next || next->id == last.id;
    const bool wasSeen = isSeen || !isExtra;
    auto& lock = row->Child<Animator>("");
    lock.Play(isOpen && wasSeen ? "appear" : "normal", isOpen && wasSeen ? 1 : 0);
    if (!isOpen || wasSeen) return false;
    isSeen = true;
    After(
        &lock, pause, [&lock] { lock.Play("appear"); }, ClockKind::Real);
    if (next)
        After(
            this, pause + opening, [this, next = *next] { ShowWayTo(next); }, ClockKind::Real);
    return next != nullptr;
}

// Its height in the tower tells how far the fund is.
void UICoinCompetitionMainController::RaiseBell(float seconds) {
    constexpr float top = 230;
    Node& bell = Child("Root/Tower/Shaft/Bell");
    Tween::KillOf(&bell);
    Tween::MoveAnchoredY(bell, top * Fund().Track().ShareOfTrack(Fund().GetScore()), seconds);
}

void UICoinCompetitionMainController::Say(std::string_view key) {
    Child("Root/Text").Require<LocalizeText>()->SetTerm(key);
}

}
