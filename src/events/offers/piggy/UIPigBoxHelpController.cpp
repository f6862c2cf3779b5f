#include "events/offers/piggy/UIPigBoxHelpController.h"

#include "common/events/EventEnum.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Node.h"
#include "services/view/PlayAnimation.h"

namespace Game {

void UIPigBoxHelpController::PrivateAwake() {
    BindGoOn("Root/Button", [this] { AnimCloseWindow(); });
}

void UIPigBoxHelpController::OnOpen() {
    EventEnum::NOTICE_POPUP.Post();
    XUtility::PlayAnimation(GetNode().Get<Animator>(), UIAnimationConst::Appear, {this, [this] { canGoOn = true; }});
}

}
