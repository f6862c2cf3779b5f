#pragma once
#include <string>

#include "framework/Game.h"
#include "platform/animation/SkeletonView.h"

namespace Game {

// Switches a figure's animation whenever `AnimationIndex_Int` changes. An index without an animation changes nothing.
class SkeletonAnimChange : public Component {
public:
    Ref<SkeletonView> skeletonView;  // that of its own node, unless another is set
    int AnimationIndex_Int = 0;
    bool AnimationLoop_Bool = false;
    std::string PlayName;

    void OnShow() override { CheckAnimationChange(Restart::Always); }
    void OnFrame() override { CheckAnimationChange(Restart::IfChanged); }
    void OnCopied(const CopyMap& map) override { map.Follow(skeletonView); }

private:
    enum class Restart { Always, IfChanged };
    void CheckAnimationChange(Restart restart);

    int lastAnimationIndex = -1;
    SkeletonEntryPtr currentTrack;
};

}
