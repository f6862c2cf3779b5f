#pragma once

namespace Game::AnimationConfig {

// The curve of the camera's moves: it eases in and out from (0, 0) to (1, 1).
constexpr float Curve(float share) {
    return share * share * (3 - 2 * share);
}

}
