#include "common/pool/ClassObjectPool.h"
#include "common/pool/SimpleViewObjectPool.h"
#include "common/pool/TemplatePool.h"
#include "platform/SceneTest.h"

using namespace Game;

namespace {

using OtherPoolsTest = SceneTest;

TEST_F(OtherPoolsTest, CopiesOfATemplateAreTrackedUntilTheyAreDestroyed) {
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

TEST_F(OtherPoolsTest, AViewIsDestroyedOnlyWhenBothCapacitiesAreUsedUp) {
    SimpleViewObjectPool pool(Node::Create("parking", &root));
    std::vector<Node*> views;
    for (int i = 0; i < 17; ++i) views.push_back(&pool.Create());
    std::string fates;
    for (Node* view : views) fates += pool.Release(view) ? 'x' : '.';
    EXPECT_EQ(fates, "..........xxx....");

    EXPECT_FALSE(pool.Release(views[16]));
    EXPECT_EQ(&pool.Create(), views[16]);
    EXPECT_EQ(&pool.Create(), views[15]);
    int made = 0;
    pool.CreateCache(
        "", [&](Node&) { ++made; }, 20);
    EXPECT_EQ(made, 8);
    pool.ClearAll();
    EXPECT_TRUE(views[0]->IsDestroyed() && !views[16]->IsDestroyed());
    EXPECT_TRUE(pool.Release(views[16]));
}

TEST_F(OtherPoolsTest, SpareObjectsAreKeptUpToTheCapacity) {
    ClassObjectPool<int> pool(2, [] { return std::make_shared<int>(0); });
    for (int value : {1, 2, 3}) pool.Push(std::make_shared<int>(value));
    for (int expected : {2, 1, 0}) EXPECT_EQ(*pool.Pop(), expected);
    EXPECT_EQ(ClassObjectPool<int>(1).Pop(), nullptr);
}

}
