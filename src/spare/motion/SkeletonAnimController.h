/*
 * Chains animations on track 0: the completion of one entry starts the next, until the looping
 * last one.
 */
#pragma once
#include <string>
#include <vector>

#include "framework/Game.h"
#include "platform/animation/SkeletonView.h"
#include "platform/core/Log.h"

namespace Game {

// Plays a figure's animations one after another from its first frame on, and loops the last.
class SkeletonAnimController : public Component {
public:
    Ref<SkeletonView> skeletonView;
    std::vector<std::string> animationNames;

    void OnStart() override {
        if (!skeletonView || animationNames.empty())
            return Log::Error("The skeleton view or the animation names are not set");
        PlayFrom(0);
    }
    void OnCopied(const CopyMap& map) override { map.Follow(skeletonView); }

private:
    // With three names, 0 and 1 play once and go on to the next index, while 2 loops and gets no
    // listener. A single name loops from the start.
    void PlayFrom(size_t index) {
        if (!skeletonView || index >= animationNames.size()) return;
        const bool isLast = index + 1 == animationNames.size();
        auto entry = skeletonView->Set(0, animationNames[index], isLast);
        // The index is captured by value because the call that made it has long returned by then.
        if (!isLast) entry->completed.Add({this, [this, index](SkeletonEntry&) { PlayFrom(index + 1); }});
    }
};

}
