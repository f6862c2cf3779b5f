#pragma once
#include "framework/Game.h"
#include "platform/scene/Component.h"

namespace Game {

// One reward on a card of a pack chain. Its count has one colour while the card is locked and another afterwards.
class UIGiftBagRewardCell : public Component {
public:
    void InitData(int itemId, int num);
    void UpdateStatus(bool unlocked);
};

}
