#pragma once
#include "framework/Game.h"
#include "game/economy/ResData.h"
#include "platform/scene/Component.h"

namespace Game {

// A reward cell with the icon "Root/Image" and the count "Root/TextBackground/Text".
class RewardItem : public Component {
public:
    void SetData(const ResData& resData);
    void HideOrShow(bool isShown);
};

// A reward cell of the chest window.
class UIBoxRewardItem : public Component {
public:
    void SetData(const ResData& data);
};

}
