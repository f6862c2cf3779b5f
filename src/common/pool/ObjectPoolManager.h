#pragma once
// Keeps copies of small views that come and go many times a minute, so that showing one copies nothing. A pool is known
// by the path of its view.
//
//   auto& pools = ObjectPoolManager::Instance();
//   pools.CreatePool("Prefabs/Merge/MergePackageUnit", 30);        // at start-up: ready before they are needed
//   Node* unit = pools.Spawn("Prefabs/Merge/MergePackageUnit");    // shown; put it where it belongs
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
    using OnSpawn =
        std::function<Node*(const std::string& poolName)>;  // makes a copy, instead of the view of that name

    void CreatePool(std::string_view poolName, int poolMaxCount, OnSpawn onSpawn = {});  // only the first time
    Node* Spawn(std::string_view poolName);                  // none when there is no such view
    void DeSpawn(std::string_view poolName, Node* poolObj);  // does nothing with what did not come from that pool

    void OnCreate() override;

private:
    struct Parked {
        Ref<Node> node;
        double since;  // real time
    };
    struct SubPool {
        int poolMaxCount = 0;  // of the parked ones, so many are kept for ever
        OnSpawn onSpawn;
        std::deque<Parked> freeQueue;  // the one that waits longest first
        std::set<int> useQueue;        // ids of those handed out
    };
    Node* Make(const std::string& poolName, const SubPool& pool);
    void Park(SubPool& pool, Node& node);
    void Trim();

    std::map<std::string, SubPool, std::less<>> subPoolCache;
};

}
