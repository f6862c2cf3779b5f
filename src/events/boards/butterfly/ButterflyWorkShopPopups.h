#pragma once
// The small windows of Butterfly House that do more than close.
#include <string_view>

#include "events/kit/views/EventNotice.h"

namespace Game {

// Invites the player into the garden. Nothing opens it in play: the home icon's lesson does that job.
class UIPopupButterflyWorkShopStartController : public EventNotice {
    void OnOpen() override;
    void OnButton() override;
};

struct ButterflyRewardArgs {
    int itemId = 0;
    Callback<> closed;
};

// Shows one item with its name. Nothing opens it in play.
class UIPopupButterflyWorkShopRewardController : public EventWindow<ButterflyRewardArgs> {
public:
    static constexpr std::string_view Path = "Activity/ButterflyWorkShop/UIPopupButterflyWorkShopReward";

private:
    void PrivateAwake() override;
    void OnOpen() override;
    void OnCloseClicked() override { AnimCloseWindow(args.closed); }
};

}
