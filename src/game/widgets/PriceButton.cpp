#include "game/widgets/PriceButton.h"

#include "game/economy/UserData.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"

namespace Game {

void PriceButton::SetPrice(const ResData& cost) {
    Part("Currency").SetActive(true);
    Part("Currency").Child<Image>("").SetSprite(UserData::GetResourceIcon(cost.id));
    Part("NumText").Child<Text>("").SetText(ResData::GetValueTextFormat(cost));
}

void PriceButton::SetText(std::string_view text) {
    Part("Currency").SetActive(false);
    Part("NumText").Child<Text>("").SetText(text);
}

Node& PriceButton::Part(std::string_view name) const {
    Node* found = GetNode().FindDeep(name);
    return found ? *found : Child(name);
}

}

template const Platform::ComponentType& Platform::TypeOf<Game::PriceButton>();
