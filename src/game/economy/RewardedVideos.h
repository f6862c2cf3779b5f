#pragma once
#include <string>
#include <string_view>

#include "framework/Game.h"
#include "framework/Replaceable.h"
#include "liveops/groups/ADConstDefine.h"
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
    virtual bool IsPlayingAd() const { return false; }
    virtual int GetRvSpeedUpFactor() const { return 1; }

    // While no video can be had, the button...
    enum class ButtonStyle : int { Hide, Disable, Normal };
    struct Offer {
        std::string_view placement;
        ButtonStyle style = ButtonStyle::Hide;
        Callback<bool /*watched*/> done;  // grants what was promised
        Query<bool> check;                // whether the button is wanted at all now
        Callback<> pressed;               // before the video
        bool paysBonus = false;           // the button itself grants the placement's bonus, before `done`
    };
    virtual void MakeButton(Node& button, Offer offer);
    virtual void RefreshButton(Node& /*button*/) {}  // asks `check` now; the button does so once a second
    virtual void RemoveButton(Node& /*button*/) {}   // undoes MakeButton and BindMonitor, for a view that is reused

    // ---- For windows that run a button of their own

    enum class Payer { Caller, Placement };  // who grants the reward
    virtual void PlayRV(std::string_view /*placement*/, Payer, Callback<bool /*watched*/> done) { done(false); }
    // Reports to analytics that the placement is on offer, for as long as the button is shown.
    virtual void BindMonitor(Node& /*button*/, std::string_view /*placement*/) {}
    virtual void ADPlayRecord(std::string_view /*placement*/) {}  // counts a view although no video was played

    // An interstitial may stand in for the video. Playing it records the click, and a success counts as a view.
    virtual bool CanUseActiveIn(std::string_view /*placement*/) const { return false; }
    virtual void PlayActiveIn(std::string_view /*placement*/, Payer, Callback<bool /*shown*/> done) { done(false); }

    // A reward may take several views.
    virtual int GetViewsLeft(std::string_view /*placement*/) const { return 1; }
    virtual std::string GetRvText(std::string_view placement) const;  // "Watch", or "1/3"
};

}
