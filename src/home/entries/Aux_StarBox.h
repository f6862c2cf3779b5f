#pragma once
#include "liveops/slots/Aux_ItemBase.h"
#include "platform/animation/Animator.h"
#include "platform/widgets/Slider.h"

namespace Game {

// The entry of the star box, which is switched off: it always hides, and its button is not bound.
class Aux_StarBox : public Aux_ItemBase {
public:
    void OnCreate() override {
        slider = &Child<Slider>("Slider");
        iconAnimator = Child("Icon").Get<Animator>();
        UpdateUI();
    }
    void UpdateUI() override { GetNode().SetActive(false); }

private:
    Ref<Slider> slider;
    Ref<Animator> iconAnimator;
};

}
