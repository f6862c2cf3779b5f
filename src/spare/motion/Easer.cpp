/*
 * Turns a curve's number into a callable that passes its argument to the platform's evaluator.
 */
#include "spare/motion/Easer.h"

#include <iterator>

#include "platform/time/Ease.h"

namespace Game::Motion {

Easer::Easer(EaseType type) {
    using enum Platform::Ease;
    // The enum's value is the index, so both orders must match: BackIn is 7 and finds InBack.
    constexpr Platform::Ease byType[] = {Linear,  InQuad,    OutQuad,   InOutQuad,  InCubic,      OutCubic,  InOutCubic,
                                         InBack,  OutBack,   InOutBack, InExpo,     OutExpo,      InOutExpo, InSine,
                                         OutSine, InOutSine, InElastic, OutElastic, InOutElastic, Snap};
    // A negative value turns into a huge index, so the single bound check below covers it too.
    auto index = static_cast<size_t>(type);
    curve = [ease = index < std::size(byType) ? byType[index] : Linear](float t) {
        return Platform::Evaluate(ease, t);
    };
}

}
