#include "ui/widgets/CloseButton.h"

#include "platform/widgets/Button.h"
#include "ui/windows/UIWindow.h"

namespace Game {

void CloseButton::OnCreate() {
    Child<Button>("").clicked.Add({this, &CloseButton::OnClick});
}

void CloseButton::OnClick() {
    if (auto* window = GetNode().GetInParents<UIWindow>()) window->OnCloseClicked();
}

}
