#include "events/offers/piggy/UIPigBoxHelpController.h"

#include <utility>

#include "common/events/EventEnum.h"
#include "common/view/ShieldButtonOnClick.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Node.h"
#include "services/view/PlayAnimation.h"

namespace Game {

void UIPigBoxHelpController::PrivateAwake() {
    CommonUtils::SetShieldButUnEnable(  // an early tap must not swallow the one that counts
        BindClick("Root/Button", [this] { OnCloseClicked(); }));
}

void UIPigBoxHelpController::OnOpen() {
    EventEnum::NOTICE_POPUP.Post();
    XUtility::PlayAnimation(GetNode().Get<Animator>(), UIAnimationConst::Appear, {this, [this] { canClose = true; }});
}

void UIPigBoxHelpController::OnCloseClicked() {
    if (std::exchange(canClose, false)) AnimCloseWindow();
}

}
