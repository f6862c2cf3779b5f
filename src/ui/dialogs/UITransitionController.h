#pragma once
#include <string>

#include "platform/animation/Animator.h"
#include "ui/windows/Window.h"

namespace Game {

// Covers the whole screen with a curtain while something is prepared behind it.
//
//   UITransitionController::Show([] {
//       Prepare();
//       UITransitionController::CurInstance()->TryClose([] { ... });
//   });
class UITransitionController : public Window<>, public AnimationCallReceiver {
public:
    static void Show(Callback<> cb = {});          // calls back once the curtain covers the screen
    void TryClose(Callback<> cb = {});             // calls back once the curtain is gone
    static UITransitionController* CurInstance();  // null when no curtain is showing

    void PrivateAwake() override;
    bool OnBack() override { return true; }  // swallows the back key
    void OnAnimationCall(const std::string& name) override;

private:
    void OnOpen() override;
    void Play(const char* state) { Child<Animator>("").Play(state); }

    bool hasAppeared = false, isCloseRequested = false;
    Callback<> onCovered, onGone;
};

}
