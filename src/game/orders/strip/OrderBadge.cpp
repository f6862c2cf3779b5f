#include "game/orders/strip/OrderBadge.h"

#include "game/economy/UserData.h"
#include "game/orders/strip/BaseOrderArea.h"
#include "platform/scene/StandIn.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"

namespace Game {

BaseOrderArea& OrderBadge::Card() const {
    auto* card = GetNode().GetInParents<BaseOrderArea>();
    return card ? *card : StandIn<BaseOrderArea>();
}

void OrderBadge::InitAgain() {
    if (OrderPtr order = Card().Order()) Init(*order);
}

void OrderValueBadge::Init(const StorageOrderItem& order) {
    Child("Arrow").SetActive(SlotOf(order) == SlotType::WeekReward);
    Refresh(order);
}

void OrderValueBadge::Refresh(const StorageOrderItem& order) {
    const bool isOpen = IsOpen();
    const ResData gain = isOpen ? ValueOf(order) : shown;
    if (gain != shown) {
        shown = gain;
        if (gain.count > 0) Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(gain.id));
        Child<Text>("Text").SetText(Utils::FormatNumber(gain.count));
    }
    GetNode().SetActive(isOpen && gain.count > 0);
}

Node& OrderValueBadge::FlightStart() {
    return Child("Icon");
}

}
