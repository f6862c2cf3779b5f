#include "events/errands/sweet_machine/UIPopupCandyMainController.h"

#include <algorithm>
#include <string>
#include <utility>

#include "events/errands/sweet_machine/UICandyOpenBoxController.h"
#include "events/errands/sweet_machine/UICandyRewardItem.h"
#include "events/kit/guides/WindowLessons.h"
#include "events/kit/views/EventNotice.h"
#include "events/kit/views/PrizeBox.h"
#include "platform/animation/SkeletonView.h"
#include "platform/core/Format.h"
#include "platform/core/Random.h"
#include "platform/scene/Node.h"
#include "platform/time/Completing.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/audio/AudioManager.h"
#include "services/audio/SoundId.h"

namespace Game {

namespace {

constexpr int kinds = 4;

}

void UIPopupCandyMainController::PrivateAwake() {
    for (int i = 0; i < kinds; ++i)
        cards.push_back(Child(Format("Root/Content/Card{0}", i)).Require<UICandyRewardItem>());
    BindClick("Root/Button", [this] { OnTurn(); });
    BindClick("Root/ButtonGrey", [this] { OnTurn(); });
    BindClick("Root/Count/AddBtn", [this] {
        if (!IsBusy()) AnimCloseWindow(EventNotice::GoToBoard);
    });
    BindClick("Root/ButtonHelp", [this] {
        if (IsBusy()) return;
        UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupCandyHelp);
    });
}

void UIPopupCandyMainController::OnOpen() {
    if (IsBusy()) return;
    for (int i = 0; i < kinds; ++i) cards[static_cast<size_t>(i)]->SetData(CandyModel::GetRewardId(i + 1));
    ShowHearts();
    ShowRound();
    Teach();
}

void UIPopupCandyMainController::ShowHearts() {
    Child<Text>("Root/Count/Text").SetText(Utils::FormatNumber(Model().GetScore()));
    Child("Root/Button").SetActive(Model().CanTurn());
    Child("Root/ButtonGrey").SetActive(!Model().CanTurn());
}

void UIPopupCandyMainController::ShowRound() {
    for (UICandyRewardItem* card : cards) card->SetCandyState();
    Child<Text>("Root/RoundsGroup/RoundsTextCount").SetText(Utils::FormatNumber(Model().GetCurrentRound()));
}

// The cards are explained after the first turn, and where hearts come from at the next visit.
void UIPopupCandyMainController::Teach() {
    if (TeachAt(Child("Root/Button"), CandyPlay)) return;
    if (TeachAt(Child("Root/ButtonHelp"), CandyInfo)) return;
    TeachAt(Child("Root/Count"), CandyEnd, /*isLifted=*/false);
}

// --- A turn

void UIPopupCandyMainController::OnTurn() {
    if (IsBusy()) return;
    std::optional<CandyModel::Turn> turn = Model().LuckyDraw();
    if (!turn) return;
    ShowHearts();
    Start(this, ShowTurn(std::move(*turn)));
}

std::vector<Ref<Node>> UIPopupCandyMainController::PlacesOf(const std::vector<int>& sweets) const {
    std::vector<Ref<Node>> places;
    for (int sweet : sweets) {
        auto card = std::ranges::find(cards, sweet, &UICandyRewardItem::ItemId);
        places.emplace_back(card == cards.end() ? nullptr : &(*card)->NextPlace());
    }
    return places;
}

Routine UIPopupCandyMainController::ShowTurn(CandyModel::Turn turn) {
    constexpr double turning = 1.7, look = 0.5;
    constexpr int colours = 4;
    Busy busy = StayOpen();
    const int colour = Random::Shared().Int(1, colours + 1);
    auto& machine = Child<SkeletonView>("Root/BgGroup/Machine");
    ShowLook(machine.GetNode().Child("All/Ball"), colour);
    machine.Set(0, "work", /*loop=*/false);
    AudioManager::PlaySound(SoundId::CandyMachine);
    co_await Seconds(turning);

    Task<> landed;
    CandyBoxArgs ball{.sweets = turn.sweets, .look = colour, .places = PlacesOf(turn.sweets)};
    ball.landed = Completing(landed);
    UIManager::Open<UICandyOpenBoxController>(std::move(ball));
    machine.Set(0, "idle", /*loop=*/true);
    co_await landed;
    co_await Seconds(look);

    if (turn.prize) {
        Task<> collected;
        turn.prize->Show(Completing(collected));
        co_await collected;
    }
    ShowRound();
    ShowHearts();
    busy.reset();
    if (turn.endsRound && Model().IsRunning())
        UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupCandyRounds);
    else
        Teach();
}

}
