#include "platform/animation/ClipPlayer.h"

#include <algorithm>

#include "platform/core/Log.h"
#include "platform/scene/Node.h"

namespace Platform {

namespace {

bool Blends(const Clip::Track& track) {
    return track.property->kind <= ClipProperty::Kind::Color;
}

Clip::Values Mix(const Clip::Values& a, const Clip::Values& b, float share) {
    Clip::Values mixed;
    for (size_t i = 0; i < mixed.size(); ++i) mixed[i] = LerpUnclamped(a[i], b[i], share);
    return mixed;
}

Clip::Key At(const Clip::Track& track, float time) {
    auto next = std::upper_bound(track.keys.begin(), track.keys.end(), time,
                                 [](float t, const Clip::Key& key) { return t < key.time; });
    if (next == track.keys.begin()) return track.keys.front();
    const Clip::Key& last = next[-1];
    if (next == track.keys.end() || !Blends(track)) return last;
    return {time, Mix(last.values, next->values, Evaluate(next->ease, (time - last.time) / (next->time - last.time)))};
}

}

void ClipPlayer::Begin(Node& root, const Clip& newClip) {
    clip = &newClip;
    targets.resize(clip->tracks.size());
    for (size_t i = 0; i < targets.size(); ++i) {
        const Clip::Track& track = clip->tracks[i];
        Node* node = root.Find(track.node);
        targets[i].node = node;
        if (!node)
            Log::Debug("{0} has no {1} to animate", root.Path(), track.node);
        else if (track.property->read)
            track.property->read(*node, targets[i].before);
        else if (!track.property->write)
            targets[i].before = {shifts[track.node].x, shifts[track.node].y};
    }
}

void ClipPlayer::Pose(double time, float share) {
    const Clip* posed = clip;
    for (size_t i = 0; clip == posed && i < targets.size(); ++i) {
        const Clip::Track& track = clip->tracks[i];
        Clip::Key key = At(track, static_cast<float>(time));
        if (share < 1 && Blends(track)) key.values = Mix(targets[i].before, key.values, share);
        Ref<Node> node = targets[i].node;
        if (!node) continue;
        if (track.property->write) {
            track.property->write(*node, key);
            continue;
        }
        // The offset is relative, so other code can still move the node during the animation.
        Vec2 shift{key.values[0], key.values[1]}, &last = shifts[track.node];
        node->SetAnchoredPosition(node->AnchoredPosition() + shift - last);
        last = shift;
    }
}

}
