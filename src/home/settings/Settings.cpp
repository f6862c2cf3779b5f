// Registers the settings and the windows that they lead to.
#include "framework/Feature.h"
#include "framework/SceneHooks.h"
#include "home/settings/UIPopupLanguageController.h"
#include "home/settings/UIPopupSaveProgressController.h"
#include "home/settings/UIPopupSetController.h"
#include "home/settings/UIPopupSetHeadController.h"
#include "services/player/HeadIconUtils.h"
#include "ui/windows/UINameConst.h"

namespace Game {
namespace {

class SaveProgressLogin : public SocialLogin {
    void SendLoginEvent() override { UIPopupSaveProgressController::SendLoginEvent(); }
    void OnBindFacebookResult(bool success) override { UIPopupSaveProgressController::OnBindFacebookResult(success); }
};

}

void AddSettings(Feature& feature) {
    feature.Window<UIPopupSetController>(UINameConst::UIPopupSet);
    feature.Window<UIPopupSetHeadController>(UINameConst::UIPopupSetHead);
    feature.Window<UIPopupLanguageController>(UINameConst::UIPopupLanguage);
    feature.Window<UIPopupSaveProgressController>(UINameConst::UISaveProgress);
    feature.Provide<SaveProgressLogin>();
    feature.Option("collect-head", [](int avatarId) { HeadIconUtils::GetAvatar(avatarId); });
}

}
