#include "home/account/FaceBookSubSystem.h"

#include "framework/SceneFsm.h"
#include "sdk/account/AccountManager.h"
#include "sdk/api/APIManager.h"
#include "services/device/GamePauseManager.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/UIPopupHintTipsController.h"
#include "ui/dialogs/UIPopupMsgBoxController.h"
#include "ui/dialogs/WaitingManager.h"

namespace Game {

namespace {

using MsgBox = UIPopupMsgBoxController;
constexpr float SocialTimeOut = 10;

void ShowSocialBox(std::string_view title, std::string_view content, std::string_view button, Callback<> onOk = {}) {
    UIInterface::ShowMsgBox(
        {.title = Localized(title), .content = Localized(content), .txtOk = Localized(button), .onButtonOk = onOk});
}

}

void FaceBookSubSystem::Login(std::string_view position) {
    startedFrom = position;
    Bind();
}

void FaceBookSubSystem::Bind() {
    if (!APIManager::Instance().HasNetwork()) loggedIn.Raise(false);
    GamePauseManager::Instance().RegisterPauseReason(GamePauseManager::BindFacebook);
    wait = Global::ShowUIWaiting(SocialTimeOut);
    bindingMark = true;
    AccountManager::Instance().BindFacebook({this, &FaceBookSubSystem::OnBound});
}

void FaceBookSubSystem::OnBound(bool success) {
    Log::Info("bind facebook result : {0}", success);
    WaitingManager::End(wait);
    if (!success)
        ShowSocialBox(MsgBox::COMMON_TITLE_FAILED, MsgBox::UI_POPUP_FB_FAILED_Content, MsgBox::COMMON_BUTTON_RETRY,
                      {this, &FaceBookSubSystem::Bind});
    loggedIn.Raise(success);
}

void FaceBookSubSystem::Logout() {
    if (!APIManager::Instance().HasNetwork()) {
        UIPopupHintTipsController::ShowNoConnection();
        loggedOut.Raise(false);
    }
    ShowSocialBox(MsgBox::UI_POPUP_EXIT_Title, MsgBox::UI_POPUP_EXIT_Content, MsgBox::UI_POPUP_EXIT_BUTTON_Exit,
                  {this, &FaceBookSubSystem::Unbind});
}

void FaceBookSubSystem::Unbind() {
    Log::Info("发送facebook解绑");
    wait = Global::ShowUIWaiting(SocialTimeOut);
    AccountManager::Instance().LogoutWithFacebook({this, &FaceBookSubSystem::OnUnbound});
}

void FaceBookSubSystem::OnUnbound(bool success) {
    WaitingManager::End(wait);
    if (!success)
        ShowSocialBox(MsgBox::COMMON_TITLE_FAILED, MsgBox::UI_LOGOUT_POPUP_FAILED_Content,
                      MsgBox::COMMON_BUTTON_CONTINUE);
    loggedOut.Raise(success);
    if (SceneFsm* scenes = SceneFsm::Get()) scenes->BackToLogin();
}

}
