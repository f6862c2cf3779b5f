#pragma once
#include <vector>

#include "events/offers/kit/OfferWindow.h"
#include "platform/core/Math.h"
#include "platform/time/Routine.h"

namespace Game {

class GiftBagLinkChain;
class UIGiftBagLinkItem;

// The window of either pack chain. It shows the current step and the six after it. When the player has collected a
// step, its card leaves, the others move up one place, and it comes back as the last.
class UIGiftBagLinkController : public OfferWindow<> {
public:
    // Returns null while the chain has nothing on offer.
    static UIGiftBagLinkController* Open(const GiftBagLinkChain& chain);
    // Opens the window once a day, for the pop-up queue.
    static bool CanShowUI(const GiftBagLinkChain& chain);

private:
    void PrivateAwake() override;
    void OnOpen() override;
    void UpdateCanvasSortOrder() override { RewardPopup(); }
    void OnCloseWindow(bool destroy) override;

    GiftBagLinkChain& Chain() const;
    Node& Connector() const;
    void BindChain();
    void ShowCards();
    void ShowCard(size_t place);
    void ShowConnector();
    void RewardPopup();

    // --- Taking a step

    void OnRewardTaken(UIGiftBagLinkItem* card);
    void PurchaseRefresh(int index, int packId);
    Routine UnLockNext();
    void CloseAtChainEnd();

    std::vector<Ref<UIGiftBagLinkItem>> cards;  // the first shows the current step
    std::vector<Vec3> orgLocalPosition;         // of each place
    Ref<UIGiftBagLinkItem> takenCard;
    RoutineHandle unlocking;
    bool isBound = false;
};

}
