#pragma once
// Pools small views that are shown and hidden many times a minute. A pool is named by the path of its view.
//
//   auto& pools = ObjectPoolManager::Instance();
//   pools.CreatePool("Prefabs/Merge/MergePackageUnit", 30);        // creates 30 in advance
//   Node* unit = pools.Spawn("Prefabs/Merge/MergePackageUnit");    // it is active; set its parent
//   pools.DeSpawn("Prefabs/Merge/MergePackageUnit", unit);
#include <deque>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>

#include "framework/Game.h"
#include "framework/Manager.h"

namespace Game {

class ObjectPoolManager : public Manager<ObjectPoolManager> {
public:
    using OnSpawn = std::function<Node*(const std::string& poolName)>;  // a custom factory for the pool

    void CreatePool(std::string_view poolName, int poolMaxCount, OnSpawn onSpawn = {});  // ignored if it exists
    Node* Spawn(std::string_view poolName);                  // returns null if there is no such view
    void DeSpawn(std::string_view poolName, Node* poolObj);  // ignores nodes from elsewhere

    void OnCreate() override;

private:
    struct Parked {
        Ref<Node> node;
        double since;  // real time
    };
    struct SubPool {
        int poolMaxCount = 0;  // this many parked nodes are never trimmed
        OnSpawn onSpawn;
        std::deque<Parked> freeQueue;  // oldest first
        std::set<int> useQueue;        // ids of the nodes in use
    };
    Node* Make(const std::string& poolName, const SubPool& pool);
    void Park(SubPool& pool, Node& node);
    void Trim();

    std::map<std::string, SubPool, std::less<>> subPoolCache;
};

}
