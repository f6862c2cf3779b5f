#include "game/economy/RewardedVideos.h"

#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

void RewardedVideos::MakeButton(Node& button, Offer offer) {
    if (offer.style == ButtonStyle::Hide) button.SetActive(false);
    if (offer.style == ButtonStyle::Disable) button.Child<Button>("").SetInteractable(false);
}

std::string RewardedVideos::GetRvText(std::string_view) const {
    return Localized("UI_button_watch");
}

}
