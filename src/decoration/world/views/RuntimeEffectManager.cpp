#include "decoration/world/views/RuntimeEffectManager.h"

#include "common/pool/ObjectPoolManager.h"
#include "decoration/world/views/DecoSceneRoot.h"
#include "platform/time/Timers.h"

namespace Game {

namespace {

struct PooledEffect {
    std::string_view name, pool;
};
constexpr PooledEffect Effects[] = {{"vexDust", "Prefabs/World/BuildDust"}, {"vexStars", "Prefabs/World/BuildStars"}};
constexpr int EffectsKept = 2;
constexpr double EffectSeconds = 2;

}

void RuntimeEffectManager::InitEffect() {
    if (std::exchange(isInit, true)) return;
    for (const PooledEffect& effect : Effects) ObjectPoolManager::Instance().CreatePool(effect.pool, EffectsKept);
}

void RuntimeEffectManager::PlayEffect(const Node& root, std::string_view effectName) {
    const PooledEffect* known = std::ranges::find(Effects, effectName, &PooledEffect::name);
    if (known == std::end(Effects)) return;
    InitEffect();
    Ref<Node> effect = ObjectPoolManager::Instance().Spawn(known->pool);
    if (!effect) return;
    // Not below the marker: the dust of a cleared place outlasts its view.
    effect->SetActive(false);
    effect->SetParent(DecoSceneRoot::Instance().mRoot.Get());
    effect->SetPosition(root.Position());
    effect->SetLocalScale(1);
    effect->SetWorldAngle(0);
    effect->SetActive(true);
    After(this, EffectSeconds, [known, effect] {
        if (effect) ObjectPoolManager::Instance().DeSpawn(known->pool, effect.Get());
    });
}

}
