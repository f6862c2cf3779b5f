/*
 * Keeps named pools of hidden nodes in one map and passes each call on to the pool of that name. A
 * pool must be created before Spawn can find it; an unknown name gives null or does nothing. A
 * repeating timer lets the pools shed their idle copies.
 */
#include "common/pool/ObjectPoolManager.h"

#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/views/Views.h"

namespace Game {

Node* ObjectPoolDelegate::CreateGameItem(const std::string& path) {
    return Views::TryCreate(path, &ObjectPoolManager::Instance().PoolManager());
}

void ObjectPoolManager::OnCreate() {
    constexpr double updateLimit = 5;          // seconds between two trims
    GetNode().SetPosition({10000, 10000, 1});  // out of sight until the taker has found a place for a copy
    Every(this, "trim", updateLimit, updateLimit, [this] {
        for (auto& [name, pool] : subPoolCache) pool.Update();
    });
}

void ObjectPoolManager::CreatePool(std::string_view poolName, int poolMaxCount, OnSpawn onSpawn) {
    auto [entry, isNew] = subPoolCache.try_emplace(std::string(poolName));
    if (!isNew) return;
    if (!onSpawn) onSpawn = ObjectPoolDelegate::CreateGameItem;
    entry->second.InitPool(entry->first, poolMaxCount, std::move(onSpawn), PoolManager());
}

Node* ObjectPoolManager::Spawn(std::string_view poolName) {
    SubPool* pool = GetSubPool(poolName);
    return pool ? pool->Spawn() : nullptr;
}

void ObjectPoolManager::DeSpawn(std::string_view poolName, Node* poolObj) {
    if (SubPool* pool = GetSubPool(poolName); pool && poolObj) pool->DeSpawn(*poolObj);
}

// The pointer stays valid while pools are added, because a std::map does not move its entries.
SubPool* ObjectPoolManager::GetSubPool(std::string_view poolName) {
    auto found = subPoolCache.find(poolName);
    return found == subPoolCache.end() ? nullptr : &found->second;
}

}

// The header declares this instantiation extern, so it has to be defined once, here.
template class Framework::Manager<Game::GamePool::ObjectPoolManager>;
