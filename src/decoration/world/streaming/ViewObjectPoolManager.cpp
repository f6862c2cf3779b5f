#include "decoration/world/streaming/ViewObjectPoolManager.h"

#include "platform/core/Log.h"
#include "platform/scene/Node.h"

namespace Game {

ViewObjectPoolManager::ViewObjectPoolManager(const std::string& poolName) {
    Node* top = Node::Root().Find("PoolRoot");
    poolRoot = Node::Create(poolName, top ? top : Node::Create("PoolRoot", &Node::Root()));
}

ViewObjectPool& ViewObjectPoolManager::GetViewObjectPool(const std::string& path, int initialSize) {
    return pools.try_emplace(path, path, Root(), initialSize).first->second;
}

void ViewObjectPoolManager::PreloadViewObjectAsync(const std::string& path, int count, Callback<> callback) {
    GetViewObjectPool(path, 0).PreloadObjectAysnc(count, std::move(callback));
}

void ViewObjectPoolManager::RecycleViewObject(Node* view) {
    if (!view) return;
    auto* info = view->Get<SpawnedObjectInfo>();
    if (auto pool = info ? pools.find(info->assetPath) : pools.end(); pool != pools.end())
        return pool->second.RecycleObject(*view);
    Log::Error("no pool takes {0} back", info ? info->assetPath : view->Name());
    view->Destroy();
}

void ViewObjectPoolManager::RecycleAllSpawnedObjects() {
    for (auto& [path, pool] : pools) pool.RecycleAllObjects();
}

void ViewObjectPoolManager::Release() {
    for (auto& [path, pool] : pools) pool.ClearObject();
}

}
