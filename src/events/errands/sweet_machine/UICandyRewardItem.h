#pragma once
#include "framework/Game.h"
#include "platform/scene/Component.h"

namespace Game {

// The card of one kind of sweet: what it pays, how often it still does, and three places to fill.
class UICandyRewardItem : public Component {
public:
    void SetData(int kind);  // the sweet's resource
    void SetCandyState();    // shows what the model says
    int ItemId() const { return itemId; }
    Node& NextPlace();  // where the next sweet lands

private:
    int itemId = 0;
    int hasNum = 0;  // sweets that lie on it or are on their way
};

}
