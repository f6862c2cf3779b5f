#include "ads/buttons/UIAdRewardButton.h"

#include <utility>

#include "ads/buttons/AdPlacementMonitor.h"
#include "ads/rules/AdSubSystem.h"
#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"

namespace Game {

namespace {

AdSubSystem::Payer PayerOf(const RewardedVideos::Offer& offer) {
    return offer.paysBonus ? AdSubSystem::Payer::Placement : AdSubSystem::Payer::Caller;
}

// Returns false while an ad that nobody has asked for is about to appear.
bool AcceptPress(const RewardedVideos::Offer& offer) {
    if (AdSubSystem::Instance().IsPlayingAd()) return false;
    offer.pressed();
    return true;
}

}

UIAdRewardButton* UIAdRewardButton::Create(Node& node, Offer offer) {
    Button* button = node.Get<Button>();
    if (!button) {
        Log::Error("AdReward button not exist in:{0}", node.Name());
        return nullptr;
    }
    UIAdRewardButton* self = node.Require<UIAdRewardButton>();
    self->placement = offer.placement;
    self->offer = std::move(offer);
    self->offer.placement = self->placement;
    self->button = button;
    self->SetGreyed(false);
    button->clicked.RemoveAll();
    button->clicked.Add({self, &UIAdRewardButton::OnClick});

    AdRewardedVideoPlacementMonitor::Release(node);
    AdRewardedVideoPlacementMonitor::Bind(
        node, self->placement, {self, [self] { return self->offer.style == ButtonStyle::Hide || self->Check(); }});
    self->OnCheck();
    return self;
}

void UIAdRewardButton::CreateWithStandIn(Node& node, Offer offer, const std::optional<std::string>& interstitial) {
    node.Child("Tip").SetActive(interstitial.has_value());
    Button* button = node.Get<Button>();
    if (!interstitial || !button) {
        Create(node, std::move(offer));
        return;
    }
    TryRelease(node);
    node.SetActive(true);
    button->clicked.RemoveAll();
    button->clicked.Add({button, [offer, video = std::string(offer.placement), interstitial = *interstitial] {
                             if (!AcceptPress(offer)) return;
                             AdSubSystem::Instance().PlayActiveIn(video, interstitial, PayerOf(offer), offer.done);
                         }});
}

void UIAdRewardButton::TryRelease(Node& node) {
    auto* self = node.Get<UIAdRewardButton>();
    if (!self) return;
    self->SetGreyed(false);
    AdRewardedVideoPlacementMonitor::Release(node);
    self->RemoveNow();
}

void UIAdRewardButton::OnCreate() {
    Every(this, "Check", 1, 1, [this] { OnCheck(); });
}

bool UIAdRewardButton::Check() const {
    return (!offer.check || offer.check()) && AdSubSystem::Instance().CanPlayRV(placement);
}

void UIAdRewardButton::OnCheck() {
    if (!button) return;
    const bool canPlay = Check();
    if (offer.style == ButtonStyle::Hide) GetNode().SetActive(canPlay);
    if (offer.style == ButtonStyle::Disable) SetGreyed(!canPlay);
}

void UIAdRewardButton::SetGreyed(bool greyed) {
    if (!button || std::exchange(isGreyed, greyed) == greyed) return;
    button->SetInteractable(!greyed);
    Image* face = GetNode().Get<Image>();
    if (!face) return;
    if (greyed) ownFace = face->GetSprite();
    if (ownFace) face->SetSprite(greyed ? Assets::FindSprite("button-grey") : ownFace);
}

// The screen's callback may release the button or give it another offer, so the play works with copies.
void UIAdRewardButton::OnClick() {
    const Ref<UIAdRewardButton> self = this;
    const Offer pressed = offer;
    const std::string video = placement;
    if (!AcceptPress(pressed)) return;
    auto& ads = AdSubSystem::Instance();
    if (!ads.CanPlayRV(video)) {
        pressed.done(false);
        return AdSubSystem::TellNoVideo();
    }
    ads.PlayRV(video, PayerOf(pressed), pressed.done);
    if (self) OnCheck();
}

}
