/*
 * Hands out views by path and takes them back for reuse. Create pops a hidden copy or has Make
 * build one. Make notes the path under the new node's id, so Release needs only the node to find
 * its pool. Release then parks the copy below the root or destroys it.
 */
#include "common/pool/SimpleViewObjectPool.h"

#include <algorithm>
#include <iterator>

#include "platform/scene/Node.h"
#include "platform/views/Views.h"

namespace Game {

// Finds the pool or adds one with the default capacities. The reference holds until ReleasePool
// erases the entry, since adding to a std::map moves nothing.
SimpleViewObjectPool::SharePool& SimpleViewObjectPool::CreatePool(std::string_view path) {
    return sharePoolDict[std::string(path)];
}

void SimpleViewObjectPool::SetCapacity(std::string_view path, int freeCapacity, int totalCapacity) {
    SharePool& pool = CreatePool(path);
    pool.freeCapacity = freeCapacity;
    pool.totalCapacity = totalCapacity;
}

void SimpleViewObjectPool::CreateCache(std::string_view path, const std::function<void(Node&)>& recycleCallback,
                                       int count) {
    SharePool& pool = CreatePool(path);
    while (std::ssize(pool.freeStack) < count) {
        Node& copy = Make(path, pool);
        if (recycleCallback)
            recycleCallback(copy);
        else
            copy.SetActive(false);
        pool.freeStack.push_back(&copy);
    }
}

Node& SimpleViewObjectPool::Create(std::string_view path) {
    SharePool& pool = CreatePool(path);
    while (!pool.freeStack.empty()) {
        Node* copy = pool.freeStack.back().Get();
        pool.freeStack.pop_back();
        // A parked copy can have been destroyed elsewhere, so look further down the stack.
        if (!copy || copy->IsDestroyed()) continue;
        copy->SetActive(true);
        return *copy;
    }
    return Make(path, pool);
}

bool SimpleViewObjectPool::Release(Node* copy) {
    if (!copy) return true;
    if (auto known = nameDict.find(copy->Id()); known != nameDict.end()) {
        SharePool& pool = CreatePool(known->second);
        // Parking a copy twice would hand the same node to two takers.
        if (std::ranges::any_of(pool.freeStack, [copy](const Ref<Node>& free) { return free.Get() == copy; }))
            return false;
        // allSet counts this copy too. With the default 10 and 15, and 10 copies already free, it
        // is still parked while 14 exist but destroyed at 15.
        bool hasRoom = std::ssize(pool.freeStack) < pool.freeCapacity || std::ssize(pool.allSet) < pool.totalCapacity;
        if (root && hasRoom && !copy->IsDestroyed()) {
            copy->SetActive(false);
            copy->SetParent(root.Get(), Keep::World);
            copy->SetLocalScale(1);
            pool.freeStack.push_back(copy);
            return false;
        }
        pool.allSet.erase(copy->Id());
        nameDict.erase(known);
    }
    copy->Destroy();
    return true;
}

void SimpleViewObjectPool::ReleasePool(std::string_view path) {
    auto found = sharePoolDict.find(path);
    if (found == sharePoolDict.end()) return;
    for (const Ref<Node>& copy : found->second.freeStack)
        if (copy) copy->Destroy();
    // With its id gone, a copy still in use skips the parking in Release and is destroyed there.
    for (int id : found->second.allSet) nameDict.erase(id);
    sharePoolDict.erase(found);
}

void SimpleViewObjectPool::ClearAll() {
    while (!sharePoolDict.empty()) ReleasePool(std::string(sharePoolDict.begin()->first));
}

Node& SimpleViewObjectPool::Make(std::string_view path, SharePool& pool) {
    Node* copy = path.empty() ? nullptr : Views::TryCreate(path, root.Get());
    if (!copy) copy = Node::Create(std::string(path), root.Get());
    pool.allSet.insert(copy->Id());
    nameDict[copy->Id()] = path;
    return *copy;
}

}
