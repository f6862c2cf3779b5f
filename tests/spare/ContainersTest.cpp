#include <array>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>

#include "platform/SceneTest.h"
#include "spare/containers/CircleLinkedList.h"
#include "spare/containers/ClassObjectPool.h"
#include "spare/containers/DictionaryExtensions.h"
#include "spare/containers/ObjectPool.h"
#include "spare/containers/PriorityQueue.h"
#include "spare/containers/SimpleEnumerable.h"
#include "spare/containers/TemplatePool.h"

using namespace Game;

namespace {

using SpareContainersTest = SceneTest;

TEST_F(SpareContainersTest, CopiesOfATemplateAreTrackedUntilTheyAreDestroyed) {
    using Pools = TemplatePool::ObjectPoolManager;
    Node &shovel = *Node::Create("shovel", &root), &cell = *Node::Create("cell", &root);
    Node& untracked = Pools::Spawn(shovel);
    EXPECT_FALSE(Pools::IsSpawned(untracked));
    Pools::Recycle(untracked);
    EXPECT_TRUE(untracked.IsDestroyed());

    Pools::CreatePool(&shovel, 3);
    Pools::CreatePool(&shovel, 9);
    std::vector<Node*> parked = Pools::GetPooled(shovel);
    ASSERT_EQ(parked.size(), 3u);
    EXPECT_TRUE(shovel.IsActive() && !parked[0]->IsActive());
    parked[0]->Destroy();
    Node& first = Pools::Spawn(shovel, &cell, {5, 6});
    EXPECT_EQ(&first, parked[1]);
    EXPECT_TRUE(first.IsActive() && first.Parent() == &cell);
    ExpectNear(first.LocalPosition(), {5, 6});
    Pools::Spawn(shovel), Pools::Spawn(shovel);
    EXPECT_EQ(Pools::CountSpawned(shovel), 3);
    Pools::Recycle(first), Pools::Recycle(first);
    EXPECT_EQ(Pools::CountAllPooled(), 1);

    Pools::DestroyAll(shovel);
    EXPECT_TRUE(parked[2]->IsDestroyed());
    EXPECT_EQ(Pools::CountPooled(shovel) + Pools::CountSpawned(shovel), 0);
    EXPECT_TRUE(Pools::IsSpawned(Pools::Spawn(shovel)));
}

TEST_F(SpareContainersTest, SpareObjectsAreKeptUpToTheCapacity) {
    ClassObjectPool<int> pool(2, [] { return std::make_shared<int>(0); });
    for (int value : {1, 2, 3}) pool.Push(std::make_shared<int>(value));
    for (int expected : {2, 1, 0}) EXPECT_EQ(*pool.Pop(), expected);
    EXPECT_EQ(ClassObjectPool<int>(1).Pop(), nullptr);
}

TEST_F(SpareContainersTest, APoolKeepsTheOlderHalfAndRefusesStrangers) {
    auto& pool = Bridgekit::ObjectPool::Get<int>();
    for (int i = 1; i <= 5; ++i) pool.Free(std::make_shared<int>(i));
    Bridgekit::ObjectPool::Shrink();
    pool.Free(std::shared_ptr<int>());
    pool.Free(std::make_shared<double>(1));
    for (int expected : {2, 1, 0}) EXPECT_EQ(*Bridgekit::ObjectPool::Get<int>().AllocTyped(), expected);
}

TEST_F(SpareContainersTest, TheRingAndTheQueueKeepTheirOrder) {
    CircleLinkedList<char> ring;
    ring.InsertPrevious(ring.Add('a'), 'b');
    ring.InsertNext(ring[0], 'c');
    ring.Remove(ring.headNode());
    EXPECT_EQ(std::string({ring[0]->Value, ring[1]->Value, ring.tailNode()->Next->Value}), "cbc");
    EXPECT_EQ(ring[2], nullptr);
    ring.Remove(ring.tailNode());
    EXPECT_EQ(ring.tailNode()->Next, nullptr);

    PriorityQueue<int> queue;
    for (int value : {1, 2, 3}) queue.Enqueue(value);
    for (int value : {1, 2, 3, 0}) EXPECT_EQ(queue.Dequeue(), value);
}

TEST_F(SpareContainersTest, AValueLeadsToTheLastOfItsKeys) {
    using namespace DictionaryExtensions;
    OrderedMap<std::string, int> map{{"a", 1}, {"b", 2}, {"c", 1}};
    EXPECT_EQ(FindKeyByValue(map, 1), "c");
    EXPECT_TRUE(RemoveByValue(map, 1));
    EXPECT_EQ(map, (OrderedMap<std::string, int>{{"a", 1}, {"b", 2}}));
    EXPECT_FALSE(RemoveByValue(map, 5));
}

TEST_F(SpareContainersTest, AnEnumerableShowsOnlyItsLastSource) {
    std::vector<int> list{1, 2};
    const std::array<int, 3> array{7, 8, 9};
    SimpleEnumerable<int> view;
    view.SetData(&list);
    list.push_back(3);
    EXPECT_EQ(view[2], 3);
    view.SetData(array);
    EXPECT_EQ(view[2], 9);
    EXPECT_THROW(view[3], std::out_of_range);
    view.SetData(5);
    EXPECT_EQ(view[2] + view[4], 0);
    EXPECT_THROW(view[5], std::out_of_range);
}

}
