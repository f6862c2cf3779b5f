#pragma once
// Pools small views that are shown and hidden many times a minute. A pool is named by the path of its view. Those of
// ObjectPoolName exist from the end of loading; create any other before you take from it.
//
//   auto& pools = ObjectPoolManager::Instance();
//   pools.CreatePool("Prefabs/Race/Splash", 4);           // creates 4 in advance
//   Node* splash = pools.Spawn("Prefabs/Race/Splash");    // it is active; set its parent
//   pools.DeSpawn("Prefabs/Race/Splash", splash);
//
// SimpleViewObjectPool.h is a pool with an owner and a capacity.
#include <map>
#include <string>
#include <string_view>

#include "common/pool/SubPool.h"
#include "framework/Game.h"
#include "framework/Manager.h"

namespace Game {
inline namespace GamePool {

class ObjectPoolManager : public Manager<ObjectPoolManager> {
public:
    using OnSpawn = SubPool::OnSpawn;

    void CreatePool(std::string_view poolName, int poolMaxCount, OnSpawn onSpawn = {});  // ignored if it exists
    Node* Spawn(std::string_view poolName);                  // returns null if there is no such pool or view
    void DeSpawn(std::string_view poolName, Node* poolObj);  // ignores nodes from elsewhere
    SubPool* GetSubPool(std::string_view poolName);          // null if there is none
    Node& PoolManager() const { return GetNode(); }          // the parent of all parked copies

    void OnCreate() override;

private:
    std::map<std::string, SubPool, std::less<>> subPoolCache;
};

}

namespace ObjectPoolDelegate {
Node* CreateGameItem(const std::string& path);  // makes the copies of a pool that has no factory of its own
}

}

extern template class Framework::Manager<Game::GamePool::ObjectPoolManager>;
