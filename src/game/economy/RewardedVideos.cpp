#include "game/economy/RewardedVideos.h"

#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"

namespace Game {

void RewardedVideos::MakeButton(Node& button, Offer offer) {
    if (offer.style == ButtonStyle::Hide) button.SetActive(false);
    if (offer.style == ButtonStyle::Disable) button.Get<Button>()->SetInteractable(false);
}

}
