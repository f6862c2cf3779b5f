#include "game/merge/board/MergeEffectManager.h"

#include "game/rewards/FlyObjectManager.h"
#include "platform/effects/Particles.h"
#include "platform/scene/Node.h"

namespace Game {

namespace {

Node* Play(std::string_view effect, Node& parent) {
    Node* node = Node::Create(std::string(effect), &parent);
    node->Attach<Particles>()->SetEffect(FindEffect(effect));
    node->DestroyAfter(1);
    return node;
}

}

Node* MergeEffectManager::PlayEffect(std::string_view effect, Vec3 position) {
    Node* node = Play(effect, FlyObjectManager::Instance().EffectRoot());
    node->SetPosition(position);
    return node;
}

Node* MergeEffectManager::PlayBombEffect(Node& parent) {
    return Play("cell-burst", parent);
}

}
