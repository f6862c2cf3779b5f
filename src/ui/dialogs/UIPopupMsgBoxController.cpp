#include "ui/dialogs/UIPopupMsgBoxController.h"

#include "platform/time/Routine.h"
#include "platform/widgets/Text.h"
#include "ui/widgets/NeighbourSays.h"

namespace Game {

namespace {

constexpr const char *BoxOK = "GeneralPopupContent/ButtonGroup/ButtonOK",
                     *BoxCancel = "GeneralPopupContent/ButtonGroup/ButtonCancel";

Routine PopupLater(MsgBoxInfo info) {
    co_await NextFrame();
    UIPopupMsgBoxController::Popup(info);
}

}

void UIInterface::ShowMsgBox(MsgBoxInfo info) {
    StartShared(PopupLater(std::move(info)));
}

void UIPopupMsgBoxController::Popup(const PopupInfo& info) {
    UIManager::Open<UIPopupMsgBoxController>(info);
}

void UIPopupMsgBoxController::PrivateAwake() {
    BindClick(BoxOK, [this] { CloseWith(args.onButtonOk); });
    BindClick(BoxCancel, [this] { CloseWith(args.onButtonCancel); });
}

void UIPopupMsgBoxController::OnOpen() {
    auto setText = [](const Node& parent, const std::string& text) {
        if (!text.empty()) parent.Child<Text>("Text").SetText(text);
    };
    Child<NeighbourSays>("GeneralPopupContent").Dress("", "June");
    setText(Child("GeneralPopupContent"), args.content);
    setText(Child(BoxOK), args.txtOk);
    setText(Child(BoxCancel), args.txtCancel);
    Child(BoxCancel).SetActive(args.showCancel);
    Child("GeneralPopupContent/BgPopupBoand/ButtonClose").SetActive(args.showClose);
}

void UIPopupMsgBoxController::CloseWith(Callback<> callback) {
    CloseNow();
    callback();
}

// The key answers nothing.
bool UIPopupMsgBoxController::OnBack() {
    if (!args.canBackClose) return true;
    args.onButtonCancel = {};
    return Window::OnBack();
}

}
