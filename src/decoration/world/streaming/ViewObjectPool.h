#pragma once
#include <deque>
#include <string>
#include <vector>

#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/scene/Component.h"

namespace Game {

// A component on the root of a pooled view hears through this when the view is handed out and taken back.
class PoolableComponent {
public:
    virtual void OnSpawn() = 0;
    virtual void OnDespawn() = 0;

protected:
    ~PoolableComponent() = default;
};

// Names the pool that handed a view out.
struct SpawnedObjectInfo : Component {
    std::string assetPath;
};

// Hidden copies of one view. When it runs dry, it grows by twice as many as the last time.
class ViewObjectPool : public Object {
public:
    ViewObjectPool(std::string assetPath, Node* parent, int initialSize);

    Node* SpawnObject();  // null when the view is missing
    void RecycleObject(Node& view);
    void RecycleAllObjects();
    void PreloadObjectAysnc(int count, Callback<> callback);  // never calls back when the view is missing
    void ClearObject();                                       // also destroys the copies that are handed out

private:
    void InstantiatePooledObjects(int count);
    bool AddCopies(int count);

    std::string assetPath;
    Ref<Node> container;
    std::deque<Ref<Node>> pooled;
    std::vector<Ref<Node>> spawned;
    int lastCreatedAmount = 0;
};

}
