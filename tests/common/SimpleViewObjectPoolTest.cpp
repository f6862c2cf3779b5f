#include "common/pool/SimpleViewObjectPool.h"
#include "platform/SceneTest.h"

using namespace Game;

namespace {

using SimpleViewObjectPoolTest = SceneTest;

TEST_F(SimpleViewObjectPoolTest, AViewIsDestroyedOnlyWhenBothCapacitiesAreUsedUp) {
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

}
