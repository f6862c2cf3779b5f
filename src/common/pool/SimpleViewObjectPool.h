#pragma once
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "framework/Game.h"
#include "platform/core/Object.h"

namespace Platform {
class Node;
}

namespace Game {

// Pools views by their path, below a root node that its owner chooses. The copy that was released last comes out first.
// A released copy is destroyed only when both the free and the total capacity of its path are used up. The empty path,
// and a path without a view, give empty nodes.
class SimpleViewObjectPool {
public:
    static constexpr int FREE_CAPACITY = 10, TOTAL_CAPACITY = 15;

    struct SharePool {
        int freeCapacity = FREE_CAPACITY, totalCapacity = TOTAL_CAPACITY;
        std::set<int> allSet;  // the ids of the copies, free or handed out
        std::vector<Ref<Node>> freeStack;
    };

    explicit SimpleViewObjectPool(Node* parkingRoot) : root(parkingRoot) {}

    SharePool& CreatePool(std::string_view path);
    void SetCapacity(std::string_view path, int freeCapacity, int totalCapacity);
    void SetCapacity(int freeCapacity, int totalCapacity) { SetCapacity({}, freeCapacity, totalCapacity); }
    // Makes copies until `count` are free. The callback hides and prepares each; without one they are just hidden.
    void CreateCache(std::string_view path, const std::function<void(Node&)>& recycleCallback, int count);

    Node& Create(std::string_view path = {});  // the copy is below the root; set its parent
    bool Release(Node* copy);                  // returns true if it was destroyed; a second release is ignored

    // These destroy the free copies. Those handed out are forgotten, so they are destroyed when they come back.
    void ReleasePool(std::string_view path);
    void Clear(std::string_view path = {}) { ReleasePool(path); }
    void ClearAll();

private:
    Node& Make(std::string_view path, SharePool& pool);

    Ref<Node> root;
    std::map<std::string, SharePool, std::less<>> sharePoolDict;
    std::unordered_map<int, std::string> nameDict;  // the path of each copy, by node id
};

}
