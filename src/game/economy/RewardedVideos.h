#pragma once
#include <string_view>

#include "ads/groups/ADConstDefine.h"
#include "framework/Game.h"
#include "framework/Replaceable.h"
#include "platform/core/Callback.h"

namespace Platform {
class Node;
}

namespace Game {

// What a player can get for watching a video. Without advertising there are no videos, and their buttons stay away.
class RewardedVideos : public Replaceable<RewardedVideos> {
public:
    virtual bool CanPlayRV(std::string_view /*placement*/) const { return false; }
    // Like CanPlayRV, but it does not matter whether a video is loaded right now.
    virtual bool CanPlayRVFilterFill(std::string_view /*placement*/) const { return false; }
    virtual int GetRvLeftCount(std::string_view /*placement*/) const { return 0; }  // today
    virtual int GetRvSpeedUpFactor() const { return 1; }

    // While no video can be had, the button...
    enum class ButtonStyle : int { Hide, Disable, Normal };
    struct Offer {
        std::string_view placement;
        ButtonStyle style = ButtonStyle::Hide;
        Callback<bool /*watched*/> done;  // grants what was promised
        Query<bool> check;                // whether the button is wanted at all now
        Callback<> pressed;               // before the video
    };
    virtual void MakeButton(Node& button, Offer offer);
};

}
