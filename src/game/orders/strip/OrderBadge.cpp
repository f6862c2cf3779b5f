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
    isKnown = false;
    Refresh(order);
}

void OrderValueBadge::Refresh(const StorageOrderItem& order) {
    bool isOpen = IsOpen();
    if (isOpen && !isKnown) {
        ResData gain = ValueOf(order);
        value = gain.count;
        if (value > 0) Child<Image>("Icon").SetSprite(UserData::GetResourceIcon(gain.id));
        Child<Text>("Text").SetText(Utils::FormatNumber(value));
        Child("Arrow").SetActive(SlotOf(order) == SlotType::WeekReward);
    }
    isKnown = isOpen;
    GetNode().SetActive(isOpen && value > 0);
}

Node& OrderValueBadge::FlightStart() {
    return Child("Icon");
}

}
