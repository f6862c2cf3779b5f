#include "game/widgets/PriceButton.h"

#include <utility>

#include "game/economy/UserData.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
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

void PriceButton::SetAffordable(bool isAffordable) {
    Child<Button>("").SetInteractable(isAffordable);
    if (std::exchange(isGrey, !isAffordable) == !isAffordable) return;
    Image& face = Child<Image>("");
    const SpritePtr next = otherFace ? otherFace : Assets::FindSprite("button-grey");
    otherFace = face.GetSprite();
    face.SetSprite(next);
    Text& label = Part("NumText").Child<Text>("");
    TextStyle style = label.Style();
    std::swap(style.outline, otherOutline);
    label.SetStyle(style);
}

Node& PriceButton::Part(std::string_view name) const {
    Node* found = GetNode().FindDeep(name);
    return found ? *found : Child(name);
}

}

template const Platform::ComponentType& Platform::TypeOf<Game::PriceButton>();
