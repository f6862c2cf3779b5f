#pragma once
#include "framework/Game.h"
#include "platform/scene/Component.h"

namespace Game {

// Closes the window that the button lies in, through UIWindow::OnCloseClicked. The <Window> template has one; any other
// button becomes one with class="CloseButton". BindClick on the same button replaces this behaviour.
class CloseButton : public Component {
public:
    void OnCreate() override;

private:
    void OnClick();
};

}
