#include "ui/widgets/CloseButton.h"

#include "platform/widgets/Button.h"
#include "services/audio/AudioManager.h"
#include "ui/windows/UIWindow.h"

namespace Game {

void CloseButton::OnCreate() {
    Child<Button>("").clicked.Add({this, &CloseButton::OnClick});
}

void CloseButton::OnClick() {
    auto* window = GetNode().GetInParents<UIWindow>();
    if (!window) return;
    AudioManager::PlaySound("sfx_button_m");
    window->OnCloseClicked();
}

}
