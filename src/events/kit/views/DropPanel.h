#pragma once
#include "game/rewards/tips/TipAnchors.h"
#include "platform/core/Callback.h"
#include "platform/scene/Component.h"

namespace Game {

// Closes a panel on a press beside it: help, a list that drops down, a small shop.
//
//   BindClick("Root/HelpButton", [this] { Child("Root/Help").SetActive(true); });
//   Child("Root/Help").Require<DropPanel>()->Bind({.area = &Child("Root/Help/Image")});
class DropPanel : public Component {
public:
    struct Setup {
        Node* area = nullptr;    // what the player sees of it, if its node is larger
        Node* opener = nullptr;  // a button that handles its presses by itself
        Callback<> close;        // without one, the panel hides
    };

    void Bind(Setup setup);
    void OnFrame() override;

private:
    Ref<Node> area;
    TipAnchors openers;
    Callback<> close;
};

}
