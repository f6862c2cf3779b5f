#pragma once
#include <optional>

#include "events/kit/model/PaidPrize.h"
#include "events/kit/model/RewardTrack.h"
#include "events/kit/views/EventNotice.h"
#include "events/kit/views/PrizeList.h"

namespace Game {

class FishNode;

// The tank, who moves in next, and everybody's place on a track. When it opens, it lets in whomever the shells are
// enough for, one after the other. The player may leave after the first; the others come the next time.
class UIFishCultureMainController : public EventWindow<> {
public:
    using EventWindow::IsBusy;  // while the first fish moves in

private:
    void PrivateAwake() override;
    void OnOpen() override;
    void OnCloseWindow(bool destroy) override;

    FishNode& Tank() const;
    PrizeList& Prizes() const { return Child<PrizeList>("Root/LevelGroup/Prizes"); }
    void ShowNext();
    void ShowBought();
    void DressFish(const RewardTrack::Step& fish, Node& row);
    void BuyNext();

    std::optional<PaidPrize> untold;  // the rent of the fish that is moving in
};

// Announces the aquarium. When the tank is full, it is the help.
class UIPopupFishCulturePreviewController : public EventNotice {
    void OnOpen() override;
};

// Offers the next fish for its price.
class UIPopupFishCultureShopBuyController : public EventNotice {
    void OnOpen() override;
    void OnButton() override;
};

}
