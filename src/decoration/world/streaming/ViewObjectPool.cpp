#include "decoration/world/streaming/ViewObjectPool.h"

#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "platform/views/Views.h"

namespace Game {

ViewObjectPool::ViewObjectPool(std::string path, Node* parent, int initialSize)
    : assetPath(std::move(path)), container(Node::Create(assetPath, parent)) {
    container->SetActive(false);  // so that a new copy never shows before it is hidden
    if (initialSize > 0) InstantiatePooledObjects(initialSize);
}

bool ViewObjectPool::AddCopies(int count) {
    for (int i = 0; i < count; ++i) {
        Node* copy = Views::TryCreate(assetPath, container.Get());
        if (!copy) {
            Log::Error("there is no view {0} to pool", assetPath);
            return false;
        }
        copy->SetActive(false);
        pooled.push_back(copy);
    }
    return true;
}

void ViewObjectPool::InstantiatePooledObjects(int count) {
    AddCopies(count);
    lastCreatedAmount = count;
}

Node* ViewObjectPool::SpawnObject() {
    // Users destroy views along with their parents.
    std::erase(pooled, nullptr);
    bool wasInUse = !spawned.empty();
    std::erase(spawned, nullptr);
    if (pooled.empty()) {
        if (lastCreatedAmount >= 1 && !wasInUse) return nullptr;
        InstantiatePooledObjects(std::max(1, 2 * lastCreatedAmount));
        if (pooled.empty()) return nullptr;
    }
    Node* view = pooled.front().Get();
    pooled.pop_front();
    spawned.push_back(view);
    view->SetActive(true);
    view->EnsureCreated();
    view->Require<SpawnedObjectInfo>()->assetPath = assetPath;
    if (auto* poolable = view->Get<PoolableComponent>()) poolable->OnSpawn();
    return view;
}

void ViewObjectPool::RecycleObject(Node& view) {
    if (std::erase(spawned, &view) == 0) {
        constexpr const char* Rule = "##############################################################";
        Log::Error("{0}", Rule);
        Log::Error("#### 试图重复归还对象:{0} ####", view.Name());
        Log::Error("{0}", Rule);
        return;
    }
    if (auto* poolable = view.Get<PoolableComponent>()) poolable->OnDespawn();
    view.SetActive(false);
    view.SetParent(container.Get(), Keep::Local);
    pooled.push_back(&view);
}

void ViewObjectPool::RecycleAllObjects() {
    for (const Ref<Node>& view : std::vector(spawned))
        if (view) RecycleObject(*view);
}

void ViewObjectPool::PreloadObjectAysnc(int count, Callback<> callback) {
    Views::LoadInBackground(assetPath, Callback<>(this, [this, count, callback] {
                                if (AddCopies(count)) callback();
                            }));
}

void ViewObjectPool::ClearObject() {
    spawned.insert(spawned.end(), pooled.begin(), pooled.end());
    pooled.clear();
    for (const Ref<Node>& view : std::exchange(spawned, {}))
        if (view) view->Destroy();
    lastCreatedAmount = 0;
}

}
