#include "events/errands/wishing_walk/StarViews.h"

#include <utility>

#include "common/events/EventEnum.h"
#include "events/errands/wishing_walk/StarJourneyModel.h"
#include "game/economy/UserData.h"
#include "game/merge/screen/MergeMainController.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/views/Views.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"

namespace Game {

namespace {

constexpr const char* Place = "Root/BottomGroup/Bttns";  // it moves with the board

const Game_Journey* FindIcon() {
    const Node* icon = ActivityDynamicEntryManager::Instance().FindCreatedEntry("Dc_GameStarJourney");
    return icon && icon->IsActive() ? icon->Get<Game_Journey>() : nullptr;
}

}

// --- On an order

void StarBadge::OnCreate() {
    EventEnum::STAR_JOURNEY_UPDATE.Listen({this, &StarBadge::InitAgain});
}

bool StarBadge::IsOpen() const {
    return StarJourneyModel::Instance().IsCanShowActivity();
}

ResData StarBadge::ValueOf(const StorageOrderItem& order) const {
    return {UserData::StarJourney, StarJourneyModel::Instance().StarsOf(order)};
}

// --- On the strip

void Game_Journey::OnBound() {
    EventEnum::STAR_JOURNEY_UPDATE.Listen({this, &Game_Journey::UpdateUI});
}

void Game_Journey::OnRefresh() {
    auto& animator = Child<Animator>("");
    const std::string_view wanted = IsGateOpen() ? "appear" : "normal";
    // It is at rest after a trip home, and when a star that landed has shaken it.
    if (const std::string& now = animator.CurrentState(); now != wanted && now != "shake") animator.Play(wanted);
}

Progress Game_Journey::LandedStars() {
    return {CurrencyGroupManager::Instance().GetShown(UserData::StarJourney),
            StarJourneyModel::Instance().GetNeedTotalStar()};
}

bool Game_Journey::IsGateOpen() {
    const Progress landed = LandedStars();
    return StarJourneyModel::Instance().CanShowGetReward() && landed.have >= landed.need;
}

Vec2 Game_Journey::ConvertToScreenSpace(const Node& view) {
    return WorldToScreen(view.Position());
}

bool Game_Journey::IsShowInScene() const {
    const float x = ConvertToScreenSpace(GetNode()).x, half = GetNode().Size().x * Screen::PixelsPerUnit() / 2;
    return x >= -half && x <= static_cast<float>(Screen::Width()) + half;
}

// --- Beside it

Node* MergeStarJourney::Find() {
    if (const Game_Journey* icon = FindIcon(); icon && icon->IsShowInScene()) return &icon->GetNode();
    const MergeMainController* screen = MergeMainController::Get();
    Node* view = screen ? screen->GetNode().Find(std::string(Place) + "/StarJourney") : nullptr;
    return view && view->IsActive() ? view : nullptr;
}

void MergeStarJourney::Refresh() {
    const MergeMainController* screen = MergeMainController::Get();
    Node* place = screen ? screen->GetNode().Find(Place) : nullptr;
    if (!place) return;
    const Game_Journey* icon = FindIcon();
    const bool isOpen = StarJourneyModel::Instance().IsCanShowActivity();
    const bool isNeeded = isOpen && icon && !icon->IsShowInScene();
    Node* view = place->Find("StarJourney");
    if (!view && isNeeded) {
        view = Views::Create(View, place);
        if (!view) return;
        view->SetName("StarJourney");
        view->Require<MergeStarJourney>();
    }
    if (!view) return;
    // It stays a second longer, since a star may be on its way to it when the orders scroll back.
    const bool wasNeeded = std::exchange(view->Require<MergeStarJourney>()->isNeeded, isNeeded);
    const bool isShown = isNeeded || (wasNeeded && isOpen);
    if (view->IsActiveSelf() == isShown) return;
    view->SetActive(isShown);
    if (isShown) view->Require<MergeStarJourney>()->UpdateStarJourney();
}

void MergeStarJourney::OnCreate() {
    Child<Animator>("Root").resumes = true;
    Child<Button>("").clicked.Add(&StarJourneyModel::OpenStarJourneyPanel);
    EventEnum::STAR_JOURNEY_UPDATE.Listen({this, &MergeStarJourney::UpdateStarJourney});
}

void MergeStarJourney::UpdateStarJourney() {
    const Progress progress = Game_Journey::LandedStars();
    bool isFull = progress.have >= progress.need;
    Child<Image>("Root/BG2").SetFillAmount(static_cast<float>(progress.have) / static_cast<float>(progress.need));
    Child<Text>("Root/Text").SetText(progress.Text());
    Child("Root/FX_bg_01").SetActive(isFull);
    Child<Animator>("Root").Play(isFull ? "Hint" : "Normal");
}

}
