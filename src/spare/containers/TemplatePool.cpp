#include "spare/containers/TemplatePool.h"

#include <algorithm>
#include <utility>

namespace Game::TemplatePool {

namespace {

bool IsUsable(const Ref<Node>& copy) {
    return copy && !copy->IsDestroyed();
}

}

void ObjectPoolManager::CreatePool(Node* source, int initialPoolSize) {
    ObjectPoolManager& self = Instance();
    if (!source || !self.pooledObjects.try_emplace(source->Id()).second) return;
    for (int i = 0; i < initialPoolSize; ++i) self.Park(*Node::Copy(*source), source->Id());
}

void ObjectPoolManager::CreateStartupPools() {
    if (std::exchange(Instance().startupPoolsCreated, true)) return;
    for (const StartupPool& pool : Instance().startupPools) CreatePool(pool.source.Get(), pool.size);
}

Node& ObjectPoolManager::Spawn(const Node& source, Node* parent, Vec3 position, Vec3 angles) {
    ObjectPoolManager& self = Instance();
    auto pool = self.pooledObjects.find(source.Id());
    bool hasPool = pool != self.pooledObjects.end();
    Node* parked = nullptr;
    for (; hasPool && !parked && !pool->second.empty(); pool->second.pop_front())
        if (IsUsable(pool->second.front())) parked = pool->second.front().Get();

    Node& copy = parked ? *parked : *Node::Copy(source);
    copy.SetParent(parent ? parent : &Node::Root());
    copy.SetLocalPosition(position);
    copy.SetLocalAngles(angles);
    copy.SetLocalScale(1);
    if (parked) copy.SetActive(true);
    if (hasPool) self.spawnedObjects[copy.Id()] = {&copy, source.Id()};
    return copy;
}

void ObjectPoolManager::Recycle(Node& copy) {
    ObjectPoolManager& self = Instance();
    if (auto found = self.spawnedObjects.find(copy.Id()); found != self.spawnedObjects.end())
        self.Park(copy, found->second.sourceId);
    else if (copy.Parent() != &self.GetNode())
        copy.Destroy();
}

void ObjectPoolManager::Recycle(Node& copy, const Node& source) {
    if (copy.Parent() != &Instance().GetNode()) Instance().Park(copy, source.Id());
}

void ObjectPoolManager::RecycleAll(const Node& source) {
    for (Node* copy : GetSpawned(source)) Recycle(*copy);
}

void ObjectPoolManager::RecycleAll() {
    for (const auto& [id, spawned] : std::exchange(Instance().spawnedObjects, {}))
        if (IsUsable(spawned.copy)) Instance().Park(*spawned.copy, spawned.sourceId);
}

void ObjectPoolManager::DestroyPooled(const Node& source) {
    for (Node* copy : GetPooled(source)) copy->Destroy();
    auto& pools = Instance().pooledObjects;
    if (auto pool = pools.find(source.Id()); pool != pools.end()) pool->second.clear();
}

void ObjectPoolManager::DestroyAll(const Node& source) {
    RecycleAll(source);
    DestroyPooled(source);
    std::erase_if(Instance().spawnedObjects, [](const auto& entry) { return !IsUsable(entry.second.copy); });
}

bool ObjectPoolManager::IsSpawned(const Node& copy) {
    return Instance().spawnedObjects.contains(copy.Id());
}

int ObjectPoolManager::CountAllPooled() {
    int count = 0;
    for (const auto& [id, parked] : Instance().pooledObjects)
        count += static_cast<int>(std::ranges::count_if(parked, IsUsable));
    return count;
}

std::vector<Node*> ObjectPoolManager::GetPooled(const Node& source, std::vector<Node*> list) {
    auto& pools = Instance().pooledObjects;
    if (auto pool = pools.find(source.Id()); pool != pools.end())
        for (const Ref<Node>& copy : pool->second)
            if (IsUsable(copy)) list.push_back(copy.Get());
    return list;
}

std::vector<Node*> ObjectPoolManager::GetSpawned(const Node& source, std::vector<Node*> list) {
    for (const auto& [id, spawned] : Instance().spawnedObjects)
        if (spawned.sourceId == source.Id() && IsUsable(spawned.copy)) list.push_back(spawned.copy.Get());
    return list;
}

void ObjectPoolManager::Park(Node& copy, int sourceId) {
    pooledObjects[sourceId].push_back(&copy);
    spawnedObjects.erase(copy.Id());
    copy.SetActive(false);
    copy.SetParent(&GetNode(), Keep::World);
}

}
