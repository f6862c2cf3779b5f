#include "ui/dialogs/UIPopupMsgBoxController.h"

#include "platform/time/Routine.h"
#include "platform/widgets/Text.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

constexpr const char *Content = "GeneralPopupContent/Text", *OK = "GeneralPopupContent/ButtonGroup/ButtonOK",
                     *Cancel = "GeneralPopupContent/ButtonGroup/ButtonCancel",
                     *Close = "GeneralPopupContent/BgPopupBoand/ButtonClose";

Routine PopupLater(UIPopupMsgBoxController::PopupInfo info) {
    co_await NextFrame();
    UIPopupMsgBoxController::Popup(info);
}

}

void UIInterface::ShowMsgBox(UIPopupMsgBoxController::PopupInfo info) {
    StartShared(PopupLater(std::move(info)));
}

void UIPopupMsgBoxController::Popup(const PopupInfo& info) {
    auto* box = dynamic_cast<UIPopupMsgBoxController*>(UIManager::Instance().OpenWindow(UINameConst::UIMsgBox));
    if (!box) return;
    auto say = [&](const char* path, const std::string& text) {
        if (!text.empty()) box->GetItem<Text>(path)->SetText(text);
    };
    say(Content, info.content);
    say("GeneralPopupContent/ButtonGroup/ButtonOK/Text", info.txtOk);
    say("GeneralPopupContent/ButtonGroup/ButtonCancel/Text", info.txtCancel);
    box->GetItem(Cancel)->SetActive(info.showCancel);
    box->GetItem(Close)->SetActive(info.showClose);
    box->_onButtonOk = info.onButtonOk;
    box->_onButtonCancel = info.onButtonCancel;
    box->_canBackClose = info.canBackClose;
}

void UIPopupMsgBoxController::PrivateAwake() {
    BindClick(OK, [this](Node&) { CloseWith(_onButtonOk); });
    BindClick(Cancel, [this](Node&) { CloseWith(_onButtonCancel); });
    BindClick(Close, [this](Node&) { CloseWith(_onButtonCancel); });
}

void UIPopupMsgBoxController::CloseWith(std::function<void()> call) {
    CloseWindowWithinUIMgr(true);
    if (call) call();
}

bool UIPopupMsgBoxController::OnBack() {
    return !_canBackClose || UIWindowController::OnBack();
}

}
