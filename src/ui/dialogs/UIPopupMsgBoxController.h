#pragma once
#include <functional>
#include <string>

#include "ui/windows/UIWindow.h"

namespace Game {

// A message with one or two buttons. Features ask for it with ShowMsgBox.
class UIPopupMsgBoxController : public UIWindowController {
public:
    // Texts are shown as they are; an empty one keeps what the box says already.
    struct PopupInfo {
        std::string content, txtOk, txtCancel;
        bool showCancel = false, showClose = true, canBackClose = true;
        std::function<void()> onButtonOk, onButtonCancel;  // after the box has closed; the close button cancels too
    };
    static void Popup(const PopupInfo& info);

    void PrivateAwake() override;
    bool OnBack() override;

private:
    void CloseWith(std::function<void()> call);
    bool _canBackClose = true;
    std::function<void()> _onButtonOk, _onButtonCancel;
};

namespace UIInterface {
void ShowMsgBox(UIPopupMsgBoxController::PopupInfo info);  // in the next frame
}

}
