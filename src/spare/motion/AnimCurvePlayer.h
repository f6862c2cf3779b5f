#pragma once
#include <vector>

#include "framework/Game.h"
#include "platform/scene/Node.h"
#include "platform/time/Ease.h"

namespace Game {

// Moves its node to a target along a timing curve while `isPlay` is set. Every move starts from where the node was
// before its first frame, which also clears `isPlay`.
class AnimCurvePlayer : public Component {
public:
    std::vector<CurveKey> TimeAnimationCurve;  // from seconds to the fraction of the way
    Ref<Node> targetTransform;
    bool isPlay = false, isPlaying = false;

    void OnStart() override;
    void OnFrame() override;
    void OnCopied(const CopyMap& map) override { map.Follow(targetTransform); }

private:
    void Rest();

    Vec3 startPosition;
    float playTimer = 0;
};

}
