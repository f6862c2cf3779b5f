#pragma once
#include <string>

#include "decoration/world/figures/DecoMovableGraphic.h"
#include "platform/time/Tween.h"

namespace Game {

// The cut-out puppet of a character. It is drawn looking to the right and turns like a card.
class FigureGraphic : public DecoMovableGraphic {
public:
    FigureGraphic(std::string path, std::string walkState) : path(std::move(path)), walkState(std::move(walkState)) {}

    Animator* GetAnimator() const { return animator.Get(); }
    void SetHidden(bool hidden);  // only the pictures; it goes on moving
    void Turn(Vec3 angles, float seconds);
    void SortAt(float y);  // 0 sorts by the foot
    bool keepsFacing = false;

    bool SetDirection(bool isLeft, bool isFront) override;
    void PlayMoving() override;

private:
    std::string PrefabPath() const override { return path; }
    void OnLoad() override;
    void OnShowGraphic(bool show) override;

    std::string path, walkState;
    Ref<Animator> animator;
    Tween turning;
    bool isHidden = false;
};

}
