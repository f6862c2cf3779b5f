#pragma once
#include <functional>
#include <string_view>

#include "ads/groups/ADConstDefine.h"
#include "framework/Game.h"
#include "framework/Replaceable.h"

namespace Platform {
class Node;
}

namespace Game {

// What a player can get for watching a video. Without advertising there are no videos, and their buttons stay away.
class RewardedVideos : public Replaceable<RewardedVideos> {
public:
    virtual bool CanPlayRV(std::string_view /*placement*/) const { return false; }
    virtual int GetRvSpeedUpFactor() const { return 1; }

    // While no video can be had, the button...
    enum class ButtonStyle : int { Hide, Disable, Normal };
    struct Offer {
        std::string_view placement;
        ButtonStyle style = ButtonStyle::Hide;
        std::function<void(bool watched)> done;  // grants what was promised
        std::function<bool()> check;             // whether the button is wanted at all now
        std::function<void()> pressed;           // before the video
    };
    virtual void MakeButton(Node& button, Offer offer);
};

}
