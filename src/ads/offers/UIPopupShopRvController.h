#pragma once
// Offers a small gift for a video to a player who has left the shop without taking anything.
#include <optional>
#include <string>

#include "game/economy/ResData.h"
#include "ui/windows/Window.h"

namespace Game {

struct ShopRvArgs {
    ResList gift;
    std::optional<std::string> interstitial;  // the placement that stands in for the video
};

class UIPopupShopRvController : public Window<ShopRvArgs> {
    void OnOpen() override;
    void OnCloseWindow(bool destroy) override;
};

}
