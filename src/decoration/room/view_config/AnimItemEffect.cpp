#include "decoration/room/view_config/AnimItemEffect.h"

#include "decoration/room/view_config/ParticleSystem.h"
#include "decoration/room/view_config/ParticleSystemVariantUtils.h"
#include "platform/core/Log.h"
#include "platform/data/Json.h"
#include "platform/scene/Node.h"

namespace Game {

Node* AnimItemEffect::GetNode(Node& instance, std::string_view path) {
    size_t slash = path.find('/');
    return slash == path.npos ? &instance : instance.Find(path.substr(slash + 1));
}

void AnimItemEffect::Cover(Node& instance) const {
    for (const TransformVariant& variant : transformVariants) {
        Node* node = GetNode(instance, variant.path);
        if (!node) continue;
        node->SetLocalPosition(variant.pos.ToVec3());
        node->SetLocalAngles(variant.rot.ToVec3());
        node->SetLocalScale(variant.scale.ToVec3());
        node->SetActive(variant.active);
    }

    bool wasActive = instance.IsActiveSelf();
    instance.SetActive(false);
    for (const ParticleSystemVariant& variant : particleSystemVariants) {
        ParticleSystem* system = ParticleSystem::Of(GetNode(instance, variant.path));
        JsonValue json;
        if (!system || !ReadJson(variant.json, json, {.source = variant.path})) continue;
        if (!ParticleSystemVariantUtils::Deserialize(*system, json))
            Log::Error("the particle variant of {0} is broken", variant.path);
    }
    instance.SetActive(wasActive);
}

void AnimItemEffect::Variants(Node* source, Node* main) {
    if (!source || !main) return;
    transformVariants.clear();
    particleSystemVariants.clear();
    auto record = [&](Node& node, const std::string& path) {
        TransformVariant& state = transformVariants.emplace_back();
        state.path = path;
        state.active = node.IsActiveSelf();
        state.pos.Set(node.LocalPosition());
        state.rot.Set(node.LocalAngles());
        state.scale.Set(node.LocalScale());

        ParticleSystem *before = ParticleSystem::Of(GetNode(*source, path)), *after = ParticleSystem::Of(&node);
        if (!before || !after) return;
        ParticleSystemVariant& tuning = particleSystemVariants.emplace_back();
        tuning.path = path;
        tuning.json = ParticleSystemVariantUtils::Serialize(*before, *after);
    };
    record(*main, objectName);
    for (Node* child : main->Children()) {
        std::string path = objectName + "/" + child->Name();
        record(*child, path);
        for (Node* grandchild : child->Children()) record(*grandchild, path + "/" + grandchild->Name());
    }
}

}
