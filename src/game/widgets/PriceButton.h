#pragma once
#include <string_view>

#include "game/economy/ResData.h"
#include "platform/core/Math.h"
#include "platform/draw/Texture.h"
#include "platform/scene/Component.h"

namespace Game {

// Shows what something costs. Views use <PriceButton name="Buy"/>, or put class="PriceButton" on a node that has a
// picture "Currency" and a text "NumText" somewhere below it. It only shows the price: the model takes the payment.
//
//   Child<PriceButton>("Root/Buy").SetPrice({UserData::Diamond, 40});
//   BindClick("Root/Buy", [this] { Buy(); });
class PriceButton : public Component {
public:
    void SetPrice(const ResData& cost);
    // Shows a text without a picture: the store's price in money, or "Free".
    void SetText(std::string_view text);
    // Greys the button, and lets nobody press it, while the player cannot pay. Only for what no shop sells: any other
    // button leads to the shop.
    void SetAffordable(bool isAffordable);

private:
    Node& Part(std::string_view name) const;

    bool isGrey = false;
    SpritePtr otherFace;  // while it is grey, its own
    Color otherOutline = Color::Hex(0x6E6457);
};

}

extern template const Platform::ComponentType& Platform::TypeOf<Game::PriceButton>();
