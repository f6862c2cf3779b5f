#include "spare/motion/AnimCurvePlayer.h"

#include <algorithm>

#include "platform/core/Clock.h"

namespace Game {

void AnimCurvePlayer::OnStart() {
    Rest();
    startPosition = GetNode().Position();
}

void AnimCurvePlayer::Rest() {
    isPlay = isPlaying = false;
    playTimer = 0;
}

void AnimCurvePlayer::OnFrame() {
    if (!isPlay || !targetTransform) return Rest();
    constexpr float jumpsWithin = 0.05f, arrivesWithin = 1e-5f;  // world units
    isPlaying = true;
    const Vec3 target = targetTransform->Position();
    Vec3 place = target;
    if ((target - startPosition).Length() > jumpsWithin) {
        playTimer += static_cast<float>(Clock::FrameTime());
        place = Lerp(startPosition, target, std::clamp(Evaluate(TimeAnimationCurve, playTimer), 0.f, 1.f));
    }
    GetNode().SetPosition(place);
    if ((target - place).Length() < arrivesWithin) Rest();
}

}
