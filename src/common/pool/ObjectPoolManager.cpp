#include "common/pool/ObjectPoolManager.h"

#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/views/Views.h"

namespace Game {

namespace {

constexpr double idleTime = 120, trimEvery = 5;  // seconds

}

void ObjectPoolManager::OnCreate() {
    GetNode().SetPosition({10000, 10000, 1});  // out of sight until the taker has found a place for a copy
    Every(this, "trim", trimEvery, trimEvery, [this] { Trim(); });
}

void ObjectPoolManager::CreatePool(std::string_view poolName, int poolMaxCount, OnSpawn onSpawn) {
    auto [entry, isNew] = subPoolCache.try_emplace(std::string(poolName));
    if (!isNew) return;
    SubPool& pool = entry->second;
    pool.poolMaxCount = poolMaxCount;
    pool.onSpawn = std::move(onSpawn);
    for (int i = 0; i < poolMaxCount; ++i) {
        Node* copy = Make(entry->first, pool);
        if (!copy) return;
        Park(pool, *copy);
    }
}

Node* ObjectPoolManager::Make(const std::string& poolName, const SubPool& pool) {
    Node* copy = pool.onSpawn ? pool.onSpawn(poolName) : Views::TryCreate(poolName, &GetNode());
    if (!copy) Log::Error("there is no {0} to keep in a pool", poolName);
    return copy;
}

Node* ObjectPoolManager::Spawn(std::string_view poolName) {
    auto& [name, pool] = *subPoolCache.try_emplace(std::string(poolName)).first;
    Node* copy = nullptr;
    while (!copy && !pool.freeQueue.empty()) {
        copy = pool.freeQueue.front().node.Get();
        pool.freeQueue.pop_front();
    }
    if (!copy) copy = Make(name, pool);
    if (!copy) return nullptr;
    pool.useQueue.insert(copy->Id());
    copy->SetActive(true);
    return copy;
}

void ObjectPoolManager::DeSpawn(std::string_view poolName, Node* poolObj) {
    auto found = subPoolCache.find(poolName);
    if (!poolObj || found == subPoolCache.end() || !found->second.useQueue.erase(poolObj->Id()) ||
        poolObj->IsDestroyed())
        return;
    Park(found->second, *poolObj);
}

void ObjectPoolManager::Park(SubPool& pool, Node& node) {
    node.SetActive(false);
    node.SetParent(&GetNode());
    node.SetLocalPosition({});
    node.SetLocalScale(1);
    pool.freeQueue.push_back({&node, Clock::RealTime()});
}

void ObjectPoolManager::Trim() {
    double now = Clock::RealTime();
    for (auto& [name, pool] : subPoolCache)
        while (static_cast<int>(pool.freeQueue.size()) > pool.poolMaxCount &&
               now - pool.freeQueue.front().since > idleTime) {
            if (Ref<Node> idle = pool.freeQueue.front().node) idle->Destroy();
            pool.freeQueue.pop_front();
        }
}

}
