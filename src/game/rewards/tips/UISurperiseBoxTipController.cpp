#include "game/rewards/tips/UISurperiseBoxTipController.h"

#include "common/events/EventEnum.h"
#include "game/rewards/tips/TipAnchors.h"
#include "game/rewards/tips/TipPlace.h"

namespace Game {

void UISurperiseBoxTipController::OnOpen() {
    Child("Root").SetLocalScale(1);
    PlaceTip(Child("Root"), Child("Root/Arrow"), args, TipDirection::Top);
    closing.Cancel();
    closing = After(this, tipShowTime, [this] { AnimCloseWindow(); });
    EventEnum::REWARD_POPUP.Raise();
}

void UISurperiseBoxTipController::OnFrame() {
    if (TipAnchors().IsDismissed(Child("Root"))) AnimCloseWindow();
}

}
