#pragma once
#include "liveops/slots/Aux_ItemBase.h"
#include "platform/animation/Animator.h"
#include "platform/time/Timers.h"

namespace Game {

// The button that puts both side bars away for a clear view of the lane. They come back by themselves after a while.
class Aux_SetEntrance : public Aux_ItemBase {
public:
    void OnCreate() override;
    void UpdateUI() override;  // brings the bars back
    void OnButtonClick() override;

private:
    bool HasIcons() const;  // without any there is nothing to put away, and the button stays hidden
    void ApplyState();
    void SlideIn();
    void SlideOut();
    void ActivateGroups(bool on);

    Ref<Node> mainGroup;
    Ref<Animator> animator;
    bool isShowState = true, isInit = false;
    int comeBackSeconds = 0;  // -1 means never
    TimerHandle pendingShow, pendingHide;
};

}
