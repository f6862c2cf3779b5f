#pragma once
#include <map>
#include <string>

#include "decoration/world/streaming/ViewObjectPool.h"

namespace Game {

// The pools of the small views that come and go as the camera moves, by the whole path of the view.
//
//   Node* bubble = pools.SpawnViewObject("Prefabs/Home/NodeBubble");   // shows once it is given a parent
//   pools.RecycleViewObject(bubble);
class ViewObjectPoolManager {
public:
    explicit ViewObjectPoolManager(const std::string& poolName);
    Node* Root() const { return poolRoot.Get(); }

    ViewObjectPool& GetViewObjectPool(const std::string& path, int initialSize);
    Node* SpawnViewObject(const std::string& path) { return GetViewObjectPool(path, 1).SpawnObject(); }
    void PreloadViewObjectAsync(const std::string& path, int count, Callback<> callback);
    void RecycleViewObject(Node* view);  // destroys a view that no pool knows
    void RecycleAllSpawnedObjects();
    void ClearObjectPool(const std::string& path) { GetViewObjectPool(path, 1).ClearObject(); }
    void Release();

private:
    Ref<Node> poolRoot;
    std::map<std::string, ViewObjectPool> pools;
};

}
