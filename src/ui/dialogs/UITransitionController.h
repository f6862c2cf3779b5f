#pragma once
#include <functional>
#include <string>

#include "platform/animation/Animator.h"
#include "ui/windows/UIWindow.h"

namespace Game {

// A curtain over the whole screen while something is prepared behind it.
//
//   UITransitionController::Show([] {
//       Prepare();
//       UITransitionController::CurInstance()->TryClose([] { ... });
//   });
class UITransitionController : public UIWindowController, public AnimationCallReceiver {
public:
    static void Show(std::function<void()> cb = {});  // called once it covers the screen
    void TryClose(std::function<void()> cb = {});     // called once it has gone
    static UITransitionController* CurInstance();     // none when no curtain shows

    void PrivateAwake() override;
    bool OnBack() override { return true; }  // nobody leaves
    void OnAnimationCall(const std::string& name) override;

private:
    void Play(const char* state) { GetNode().Get<Animator>()->Play(state); }
    bool m_AniEnd = false, m_Closed = false;
    std::function<void()> m_StartCB, m_EndCB;
};

}
