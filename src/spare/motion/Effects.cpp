/*
 * Finds the particle systems or the figure on a node and drives them, doing nothing when the
 * node's part is absent.
 */
#include "spare/motion/Effects.h"

#include "platform/animation/SkeletonView.h"
#include "platform/effects/Particles.h"
#include "platform/scene/Node.h"
#include "platform/views/Views.h"

namespace Game {

namespace {

void ForParticles(Node* effect, ParticleSystemUtils::Reach reach, void (Particles::*action)()) {
    if (!effect) return;
    // The search yields systems of the node and of those below it; NodeOnly keeps the ones that
    // sit on `effect` itself.
    for (Particles* particles : effect->GetInChildren<Particles>())
        if (reach == ParticleSystemUtils::Reach::WithChildren || &particles->GetNode() == effect)
            (particles->*action)();
}

}

void CommonUtils::PlayOneShotParticle(Node& parent, std::string_view path, float delayDestroy) {
    Node* effect = Views::TryCreate(path, &parent);
    if (!effect) return;
    effect->SetActive(true);
    effect->DestroyAfter(delayDestroy);
}

void CommonUtils::ResetSkeletonAnim(Node& node, float time) {
    auto* figure = node.Get<SkeletonView>();
    // A figure without data has no animation to start, so it is left alone.
    if (!figure || !figure->Data()) return;
    figure->ClearAll();
    // The start time goes onto the new entry, after the old tracks are gone.
    figure->Set(0, figure->startAnimation, /*loop=*/false)->time = time;
}

void ParticleSystemUtils::Play(Node* effect, Reach reach) {
    ForParticles(effect, reach, &Particles::Play);
}

void ParticleSystemUtils::Stop(Node* effect, Reach reach) {
    ForParticles(effect, reach, &Particles::Stop);
}

}
