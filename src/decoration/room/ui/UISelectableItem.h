#pragma once
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/draw/Texture.h"
#include "platform/scene/Component.h"

namespace Game {

// One slot of the choice bar.
class UISelectableItem : public Component {
public:
    struct Badges {
        bool plain = false, premium = false, price = false;
    };
    enum class Price { Hidden, Video };  // A video price takes the place of the tick.

    Callback<> clicked;
    void SetSelected(bool selected, Price price = Price::Hidden);
    void ShowBadge(Badges badges);
    void SetIcon(SpritePtr icon);
    void SetNew(bool isNew);
    void updateStatus(bool newTag);  // lets a new style announce itself

    void OnCreate() override;

private:
    bool showPriceBadge = false;
};

}
