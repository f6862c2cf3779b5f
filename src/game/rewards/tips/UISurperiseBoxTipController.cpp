#include "game/rewards/tips/UISurperiseBoxTipController.h"

#include "common/events/EventEnum.h"
#include "common/view/FitInScreen.h"
#include "game/rewards/tips/TipAnchors.h"
#include "ui/windows/UIRoot.h"

namespace Game {

void UISurperiseBoxTipController::PrivateAwake() {
    rootPlace = Child("Root").AnchoredPosition();
}

void UISurperiseBoxTipController::OnOpen() {
    constexpr float aboveItem = 250;
    Vec3 item = UIRoot::Instance().mRootCanvas->ToLocal(args);
    Node &root = Child("Root"), &arrow = Child("Root/Arrow");
    root.SetPivot({0.5f, 0});
    root.SetAnchoredPosition(rootPlace);
    GetNode().SetAnchoredPosition({0, item.y + aboveItem});
    XUtility::SetUIRectInScreen(&root);
    arrow.SetAnchoredPosition({item.x, arrow.AnchoredPosition().y});

    closing.Cancel();
    closing = After(this, tipShowTime, [this] { AnimCloseWindow(); });
    EventEnum::REWARD_POPUP.Raise();
}

void UISurperiseBoxTipController::OnFrame() {
    if (TipAnchors().IsPressedBeside(Child("Root"))) AnimCloseWindow();
}

}
