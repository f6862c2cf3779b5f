#pragma once
#include <deque>
#include <functional>
#include <string>
#include <unordered_map>

#include "framework/Game.h"
#include "platform/core/Object.h"

namespace Platform {
class Node;
}

namespace Game {

// One pooled copy.
struct PoolData {
    static constexpr double TIMEOUT = 120;  // seconds of real time that a surplus copy may stay parked

    bool IsTimeOut() const;
    void UpdateUseTime();

    Ref<Node> poolObj;
    double useTime = 0;  // when it was last taken or parked
};

// One named pool of the ObjectPoolManager. Copies come out in the order in which they were parked.
class SubPool {
public:
    using OnSpawn = std::function<Node*(const std::string& poolName)>;  // returns null if the view is missing

    // Parks `maxCount` new copies below `parkingRoot`. A missing view is reported when a copy is first asked for.
    void InitPool(std::string name, int maxCount, OnSpawn spawn, Node& parkingRoot);
    Node* Spawn();
    void DeSpawn(Node& poolObj);
    void Update();  // destroys idle copies, down to the count that the pool began with

    int ParkedCount() const { return static_cast<int>(freeQueue.size()); }

private:
    void AddUseQueue(PoolData poolData);
    void Park(PoolData poolData);

    std::string poolName;
    int poolMaxCount = 0;
    OnSpawn onSpawn;
    Ref<Node> root;
    std::deque<PoolData> freeQueue;              // oldest first
    std::unordered_map<int, PoolData> useQueue;  // by node id
};

}
