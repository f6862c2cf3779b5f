#include "events/offers/link/UIGiftBagLinkController.h"

#include <algorithm>
#include <utility>

#include "common/events/EventEnum.h"
#include "common/view/ScreenShape.h"
#include "events/kit/model/EventPopUps.h"
#include "events/offers/link/GiftBagLinkChain.h"
#include "events/offers/link/UIGiftBagLinkItem.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "platform/core/Format.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"

namespace Game {

namespace {

constexpr const char* CardsPath = "Root/MiddleGroup/Content";

}

UIGiftBagLinkController* UIGiftBagLinkController::Open(const GiftBagLinkChain& chain) {
    return chain.IsOnOffer() ? UIManager::OpenAt<UIGiftBagLinkController>(chain.Edition().window) : nullptr;
}

bool UIGiftBagLinkController::CanShowUI(const GiftBagLinkChain& chain) {
    return PopUpDaily(chain.Edition().coolTimeKey, chain.Edition().window, [&chain] { return Open(chain) != nullptr; });
}

// --- The window

void UIGiftBagLinkController::PrivateAwake() {
    ScreenShape::StayBelowCounters(GetNode());
    for (int k = 1; k <= GiftBagLinkUtils::StepsInSight; ++k) {
        Node& card = Child(CardsPath).Child(Format("RewardItem{0}", k));
        cards.emplace_back(card.Require<UIGiftBagLinkItem>());
        orgLocalPosition.push_back(card.LocalPosition());
    }
    EventEnum::REWARD_POPUP.Listen({this, &UIGiftBagLinkController::RewardPopup});
    EventEnum::NOTICE_POPUP.Listen({this, &UIGiftBagLinkController::RewardPopup});
}

void UIGiftBagLinkController::OnOpen() {
    if (!std::exchange(isBound, true)) BindChain();
    if (!unlocking.IsRunning()) ShowCards();
    RewardPopup();
}

void UIGiftBagLinkController::BindChain() {
    GiftBagLinkChain& chain = Chain();
    chain.UpdateActivityState();  // chooses the group if the run has none yet
    for (const auto& card : cards) card->Bind(chain);
    chain.Edition().getReward.Listen({this, &UIGiftBagLinkController::OnRewardTaken});
    chain.Edition().purchaseRefresh.Listen({this, &UIGiftBagLinkController::PurchaseRefresh});
}

void UIGiftBagLinkController::OnCloseWindow(bool) {
    CurrencyGroupManager::Instance().RecoverCanvasSortOrder();
}

GiftBagLinkChain& UIGiftBagLinkController::Chain() const {
    return Owner<GiftBagLinkChain>();
}

Node& UIGiftBagLinkController::Connector() const {
    return Child(CardsPath).Child("BGGroup");
}

// Keeps the currency bar directly above this window.
void UIGiftBagLinkController::RewardPopup() {
    if (IsWindowOpened()) CurrencyGroupManager::Instance().SetCanvasSortOrder(GetCanvas()->Order() + 1);
}

// --- The cards

void UIGiftBagLinkController::ShowCards() {
    for (size_t place = 0; place < cards.size(); ++place) ShowCard(place);
    ShowConnector();
}

void UIGiftBagLinkController::ShowCard(size_t place) {
    int index = Chain().GetCurIndex() + static_cast<int>(place);
    Node& card = cards[place]->GetNode();
    card.SetActive(false);  // showing it again restarts its animations
    card.SetLocalPosition(orgLocalPosition[place]);
    const ChainStep* pack = Chain().StepAt(index);
    if (!pack) return;
    card.SetActive(true);
    cards[place]->UpdateData(*pack, index);
}

// An arrow leads to each card after the first.
void UIGiftBagLinkController::ShowConnector() {
    for (size_t place = 1; place < cards.size(); ++place)
        Connector().Child(Format("Arrow{0}", place)).SetActive(cards[place]->GetNode().IsActive());
    Connector().SetLastSibling();
}

// --- Taking a step

void UIGiftBagLinkController::OnRewardTaken(UIGiftBagLinkItem* card) {
    if (IsClosing() || !card || unlocking.IsRunning()) return;
    takenCard = card;
    Chain().GiftBagLinkGetReward(card->Index(), card->Step());
}

void UIGiftBagLinkController::PurchaseRefresh(int index, int) {
    if (unlocking.IsRunning()) return;
    if (!Chain().HasPacks()) return CloseAtChainEnd();
    if (takenCard && takenCard->Index() == index)
        unlocking = Start(this, UnLockNext());
    else if (cards.front()->Index() != Chain().GetCurIndex())
        ShowCards();  // a payment from before this window has arrived
}

Routine UIGiftBagLinkController::UnLockNext() {
    constexpr float leaveSeconds = 1, moveSeconds = 0.2f, restSeconds = 0.5f;
    const int next = takenCard->Index() + 1;
    Connector().SetFirstSibling();
    Start(cards.front().Get(), cards.front()->CompleteAnim());
    std::ranges::rotate(cards, cards.begin() + 1);
    co_await Seconds(leaveSeconds);

    const size_t last = cards.size() - 1;
    for (size_t place = 0; place < last; ++place) {
        UIGiftBagLinkItem* card = cards[place].Get();
        if (!card->GetNode().IsActive()) continue;
        Tween move = Tween::MoveLocal(card->GetNode(), orgLocalPosition[place], moveSeconds);
        if (place == 0) {
            move.OnEnd({card, &UIGiftBagLinkItem::UnLockAnim});
            Start(card, card->ChangeAnim());
        }
        co_await Seconds(moveSeconds);
    }
    cards.front()->UpdateStatus(true);
    co_await Seconds(restSeconds);

    takenCard = nullptr;
    if (!Chain().HasPacks()) {
        CloseAtChainEnd();
    } else if (Chain().GetCurIndex() != next) {
        ShowCards();  // another payment has arrived meanwhile
    } else {
        for (size_t place = 0; place < last; ++place) cards[place]->UpdateIndex(next + static_cast<int>(place));
        ShowCard(last);
        ShowConnector();
    }
}

void UIGiftBagLinkController::CloseAtChainEnd() {
    Chain().Edition().openRefresh.Post();
    CloseNow();
}

}
