#include "ui/hints/CommonHintController.h"

#include "platform/animation/Animator.h"
#include "platform/widgets/Text.h"
#include "services/view/PlayAnimation.h"

namespace Game {

void CommonHintController::OnOpen() {
    playing.Stop();
    auto close = [this] { CloseNow(); };
    playing = Start(this, CommonUtils::PlayAnimation(&Child<Animator>(""), UIAnimationConst::Appear, "", close));
    if (args.text) Child<Text>("Root/BgImage/Text").SetText(*args.text);
}

}
