#pragma once
// Turns any button into one that plays a rewarded video. It checks every second whether a video can be had, and hides
// or greys the button while there is none.
//
//   UIAdRewardButton::Create(Child("Root/Watch"), {.placement = ADConstDefine::RV_GET_COIN,
//                                                  .done = {this, &CoinWindow::OnVideo},
//                                                  .paysBonus = true});
//
// Storeys below the ads reach it through RewardedVideos::MakeButton.
#include <optional>
#include <string>

#include "game/economy/RewardedVideos.h"
#include "platform/draw/Texture.h"
#include "platform/scene/Component.h"

namespace Platform {
class Button;
}

namespace Game {

class UIAdRewardButton : public Component {
public:
    using ButtonStyle = RewardedVideos::ButtonStyle;
    using Offer = RewardedVideos::Offer;

    UIAdRewardButton() = default;
    UIAdRewardButton(const UIAdRewardButton&) = delete;

    // Replaces the button's listeners, and any earlier offer. Logs and returns null if the node is no button.
    static UIAdRewardButton* Create(Node& button, Offer offer);
    // The same, unless an interstitial is given. The button then plays that in place of the video, and shows its "Tip".
    static void CreateWithStandIn(Node& button, Offer offer, const std::optional<std::string>& interstitial);
    static void TryRelease(Node& button);

    void OnCheck();  // updates the button now
    void OnCreate() override;

private:
    bool Check() const;
    void SetGreyed(bool greyed);
    void OnClick();

    std::string placement;
    Offer offer;
    Ref<Button> button;
    SpritePtr ownFace;  // while it is grey
    bool isGreyed = false;
};

}
