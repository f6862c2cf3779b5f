#include "home/popups/UIPopupTaskNewDayController.h"

#include "platform/animation/Animator.h"
#include "platform/core/Format.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizationManager.h"
#include "services/localization/LocalizeText.h"
#include "services/view/PlayAnimation.h"

namespace Game {

void UIPopupTaskNewDayController::PrivateAwake() {
    Start(this, CommonUtils::PlayAnimation(GetNode().Get<Animator>(), UIAnimationConst::Appear, "", [this] {
              CloseNow();
              args.closeAction();
          }));
}

void UIPopupTaskNewDayController::OnOpen() {
    std::string line;
    LocalizationManager::Instance().TryGetLocalizedString(Format("UI_world_evening_{0}", args.day), line);
    Child<Text>("Root/Line").SetText(line);
    if (args.day < 1) return;
    auto* title = Child("Root/Text").Require<LocalizeText>();
    title->SetTerm("UI_world_evening");
    title->SetTermFormats({Utils::FormatNumber(args.day)});
}

}
