#pragma once
// Pools copies of a node, such as a hidden effect inside a window. It knows the template of every copy that is out, and
// it never trims: the window destroys its copies when it closes.
//
//   using Pools = TemplatePool::ObjectPoolManager;
//   Pools::CreatePool(shovel, 5);
//   Node& effect = Pools::Spawn(*shovel, &cell);
//   Pools::Recycle(effect);
//   Pools::DestroyAll(*shovel);
#include <deque>
#include <map>
#include <vector>

#include "framework/Game.h"
#include "framework/Manager.h"

namespace Game::TemplatePool {

struct StartupPool {
    int size = 0;
    Ref<Node> source;
};

class ObjectPoolManager : public Manager<ObjectPoolManager> {
public:
    static void CreatePool(Node* source, int initialPoolSize);  // ignored if the source is null or has a pool
    static void CreateStartupPools();                           // acts only once

    // Places a copy below `parent`, or below the root. A newly made one is as active as its source. Without a pool the
    // copy is not tracked, and Recycle destroys it.
    static Node& Spawn(const Node& source, Node* parent = nullptr, Vec3 position = {}, Vec3 angles = {});
    static Node& Spawn(const Node& source, Vec3 position, Vec3 angles = {}) {
        return Spawn(source, nullptr, position, angles);
    }
    // Returns the copy's component, which is added if the source has none.
    template <class T>
    static T& Spawn(const Node& source, Node* parent = nullptr, Vec3 position = {}, Vec3 angles = {}) {
        return *Spawn(source, parent, position, angles).Require<T>();
    }

    static void Recycle(Node& copy);  // destroys a node that came from no pool; ignores one that is parked
    static void Recycle(Node& copy, const Node& source);
    static void RecycleAll(const Node& source);
    static void RecycleAll();
    static void DestroyPooled(const Node& source);  // the pool itself stays
    static void DestroyAll(const Node& source);

    static bool IsSpawned(const Node& copy);
    static int CountPooled(const Node& source) { return static_cast<int>(GetPooled(source).size()); }
    static int CountSpawned(const Node& source) { return static_cast<int>(GetSpawned(source).size()); }
    static int CountAllPooled();
    // Both append to the list that they are given.
    static std::vector<Node*> GetPooled(const Node& source, std::vector<Node*> list = {});
    static std::vector<Node*> GetSpawned(const Node& source, std::vector<Node*> list = {});

    void InitImmediately() override { CreateStartupPools(); }
    std::vector<StartupPool> startupPools;

private:
    struct Spawned {
        Ref<Node> copy;
        int sourceId;
    };
    void Park(Node& copy, int sourceId);

    std::map<int, std::deque<Ref<Node>>> pooledObjects;  // by the id of the source, oldest first
    std::map<int, Spawned> spawnedObjects;               // by the id of the copy
    bool startupPoolsCreated = false;
};

}
