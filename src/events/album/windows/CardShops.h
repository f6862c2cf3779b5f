#pragma once
// The two shops that take stars. The swap shop gives boxes for spare cards of the album in use: it shows first which
// cards will go. The other one sells packs.
#include <vector>

#include "events/album/model/CardCollectionModel.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/RewardData.h"
#include "ui/windows/Window.h"

namespace Game {

struct SwapArgs {
    const Config::CardCollectionExchangePack* box = nullptr;
    CurrencyGroupManager::Expected expected = {};  // the rewards, until they fly
};

// The shelf with the boxes.
class UIPopupCardShopMainBuyController : public Window<> {
    void PrivateAwake() override;
    void OnOpen() override;
    void Refresh();
    void Choose(const Config::CardCollectionExchangePack& box, Node& offer);
};

// The cards that a box will take, and the button that gives them away.
class UIPopupCardShopMainController : public Window<SwapArgs> {
    void PrivateAwake() override;
    void OnOpen() override;
    void OnExchange();

    StarPlan costList;
    bool isAsked = false;
};

// What was in the box.
class UIPopupCardShopRewardController : public Window<SwapArgs> {
public:
    void ClickUIMask() override {}

private:
    void PrivateAwake() override;
    void OnOpen() override;
    void Collect();

    std::vector<RewardData> prizes;
};

// Packs for stars.
class UICardGiftController : public Window<> {
public:
    static void Open();

private:
    void OnOpen() override;
    void Refresh();
    void Buy(const Config::CardCollectionCardPackage& package);

    std::vector<const Config::CardCollectionCardPackage*> packages;  // in the order of the slots
};

}
