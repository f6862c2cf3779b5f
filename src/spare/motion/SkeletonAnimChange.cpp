/*
 * Compares the wanted index with the one last played and starts that animation on track 0. Showing
 * the component forces a start, while each frame acts only on a difference.
 */
#include "spare/motion/SkeletonAnimChange.h"

#include <iterator>

#include "platform/scene/Node.h"

namespace Game {

void SkeletonAnimChange::CheckAnimationChange(Restart restart) {
    const int index = AnimationIndex_Int;
    if (restart == Restart::IfChanged && index == lastAnimationIndex) return;
    if (!skeletonView) skeletonView = GetNode().Get<SkeletonView>();
    if (!skeletonView || !skeletonView->Data()) return;
    const auto& animations = skeletonView->Data()->states;
    if (index < 0 || index >= std::ssize(animations)) return;

    // A switch blends from the animation before; a start shows the first pose at once.
    const bool starts = restart == Restart::Always || lastAnimationIndex < 0;
    PlayName = animations[index].name;
    // Stored only once figure and index have passed the checks, so a failed switch is tried again
    // in the next frame.
    lastAnimationIndex = index;
    // Removing an unfinished track leaves the new animation nothing to blend from.
    if (starts && currentTrack && !currentTrack->isComplete) skeletonView->Clear(0);
    currentTrack = skeletonView->Set(0, PlayName, AnimationLoop_Bool);
    if (starts) skeletonView->Advance(0);
}

}
