#pragma once
// Plays the click steps of a level in its make-over scene. It offers one button at a time; a tap plays the step's sound
// and animations. The cleaning window attaches it to the scene.
#include <string>
#include <utility>
#include <vector>

#include "framework/Game.h"
#include "platform/animation/SkeletonView.h"
#include "platform/core/Callback.h"
#include "platform/time/Routine.h"
#include "platform/widgets/Button.h"

namespace Game {

class MakeOverController : public Component {
public:
    void SetOnClickStepStarted(Callback<> callback) { onClickStepStarted = std::move(callback); }
    void SetOnStepCompleted(Callback<> callback) { onStepCompleted = std::move(callback); }
    void Init(Callback<> onAllStepsCompleted);
    void Reset();

    void OnCreate() override;

private:
    void OfferStep();
    void OnButtonClicked(size_t index);
    bool IsForCurrentStep(const Button& button) const;
    Routine PlayStep();
    Wait PlayAnimation(const std::string& name);

    Ref<SkeletonView> skeletonView;
    std::vector<Ref<Button>> buttons;
    int currentStepIndex = 0;
    RoutineHandle playing;
    Callback<> onAllStepsCompleted, onClickStepStarted, onStepCompleted;
};

}
