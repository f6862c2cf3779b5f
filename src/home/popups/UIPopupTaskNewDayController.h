#pragma once
#include <string_view>

#include "platform/animation/Animator.h"
#include "services/view/PlayAnimation.h"
#include "ui/windows/Window.h"

namespace Game {

struct NewDayArgs {
    Callback<> closeAction;
};

// Shows a sunrise and closes by itself. Nothing opens it in play.
class UIPopupTaskNewDayController : public Window<NewDayArgs> {
public:
    static constexpr std::string_view Path = "Home/UIPopupTaskNewDay";

    void PrivateAwake() override {
        Start(this, CommonUtils::PlayAnimation(GetNode().Get<Animator>(), UIAnimationConst::Appear, "", [this] {
                  CloseNow();
                  args.closeAction();
              }));
    }
    void ClickUIMask() override {}
};

}
