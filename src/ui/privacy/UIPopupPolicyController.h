#pragma once
#include "ui/windows/Window.h"

namespace Game {

enum class Policy { Privacy, Terms };

// Lets the player read a policy in the game, at any time and without a network. A link leads to the page itself.
class UIPopupPolicyController : public Window<Policy> {
public:
    static constexpr const char* Path = "Loading/UIPopupPolicy";

    void PrivateAwake() override;

private:
    void OnOpen() override;
};

}
