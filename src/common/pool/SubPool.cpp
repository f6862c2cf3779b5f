/*
 * Moves copies between two containers: freeQueue holds the parked ones, useQueue those handed out.
 * Spawn takes from the front of freeQueue and calls the factory when that is empty, DeSpawn parks
 * at the back, and Update trims from the front. InitPool must come first, since it sets the
 * factory and the parking node.
 */
#include "common/pool/SubPool.h"

#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"

namespace Game {

bool PoolData::IsTimeOut() const {
    return Clock::RealTime() - useTime > TIMEOUT;
}

void PoolData::UpdateUseTime() {
    useTime = Clock::RealTime();
}

void SubPool::InitPool(std::string name, int maxCount, OnSpawn spawn, Node& parkingRoot) {
    poolName = std::move(name);
    poolMaxCount = maxCount;
    onSpawn = std::move(spawn);
    root = &parkingRoot;
    for (int i = 0; i < poolMaxCount; ++i) {
        Node* copy = onSpawn(poolName);
        if (!copy) return;
        Park({copy});
    }
}

Node* SubPool::Spawn() {
    Node* copy = nullptr;
    while (!copy && !freeQueue.empty()) {
        copy = freeQueue.front().poolObj.Get();
        freeQueue.pop_front();
    }
    if (!copy) copy = onSpawn(poolName);
    if (!copy) {
        Log::Error("there is no {0} to keep in a pool", poolName);
        return nullptr;
    }
    AddUseQueue({copy});
    copy->SetActive(true);
    return copy;
}

void SubPool::DeSpawn(Node& poolObj) {
    // Taking the entry out means that a second DeSpawn of the same node finds nothing, so it is
    // parked only once.
    auto entry = useQueue.extract(poolObj.Id());
    if (!entry || poolObj.IsDestroyed()) return;
    entry.mapped().UpdateUseTime();
    Park(entry.mapped());
    poolObj.SetLocalScale(1);
}

void SubPool::Update() {
    std::erase_if(useQueue, [](const auto& entry) { return !entry.second.poolObj; });  // died with their new parent
    // The front was parked longest ago, so the loop can stop at the first copy that has not timed
    // out. With a count of 4 and 6 parked, at most two go.
    while (ParkedCount() > poolMaxCount && freeQueue.front().IsTimeOut()) {
        if (Ref<Node> idle = freeQueue.front().poolObj) idle->Destroy();
        freeQueue.pop_front();
    }
}

void SubPool::AddUseQueue(PoolData poolData) {
    poolData.UpdateUseTime();
    useQueue.try_emplace(poolData.poolObj->Id(), poolData);
}

void SubPool::Park(PoolData poolData) {
    Node& copy = *poolData.poolObj;
    copy.SetActive(false);
    copy.SetParent(root.Get());
    copy.SetLocalPosition({});
    freeQueue.push_back(std::move(poolData));
}

}
