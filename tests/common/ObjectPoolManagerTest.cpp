#include "common/pool/ObjectPoolManager.h"

#include "platform/SceneTest.h"

using namespace Game;

namespace {

class ObjectPoolManagerTest : public SceneTest {
protected:
    ObjectPoolManagerTest() {
        pools.CreatePool("leaf", 3, [this](const std::string& name) {
            ++made;
            return Node::Create(name, &root);
        });
    }
    ObjectPoolManager& pools = ObjectPoolManager::Instance();
    int made = 0;
};

TEST_F(ObjectPoolManagerTest, CopiesAreUsedAgainAndExtraOnesGoInTheEnd) {
    EXPECT_EQ(made, 3);
    std::vector<Ref<Node>> leaves;
    for (int i = 0; i < 4; ++i) leaves.push_back(pools.Spawn("leaf"));
    EXPECT_EQ(made, 4);
    leaves[0]->SetParent(&root);
    leaves[0]->SetLocalScale(2);
    for (Ref<Node>& leaf : leaves) pools.DeSpawn("leaf", leaf.Get());
    pools.DeSpawn("leaf", leaves[0].Get());
    EXPECT_FALSE(leaves[0]->IsActive());
    Frame(115);
    EXPECT_EQ(pools.Spawn("leaf"), leaves[0]);
    EXPECT_TRUE(leaves[0]->IsActive());
    EXPECT_EQ(leaves[0]->LocalScale().x, 1);
    pools.DeSpawn("leaf", leaves[0].Get());
    Frame(6);
    Frame(6);
    EXPECT_EQ(std::ranges::count_if(leaves, [](auto& leaf) { return bool(leaf); }), 3);
    Frame(1000);
    Frame(6);
    EXPECT_EQ(std::ranges::count_if(leaves, [](auto& leaf) { return bool(leaf); }), 3);
}

TEST_F(ObjectPoolManagerTest, DestroyedAndStrangeCopiesStayOut) {
    Node* leaf = pools.Spawn("leaf");
    leaf->Destroy();
    pools.DeSpawn("leaf", leaf);
    Node* strange = Node::Create("strange", &root);
    pools.DeSpawn("leaf", strange);
    EXPECT_TRUE(strange->IsActive());
    for (int i = 0; i < 3; ++i) {
        Node* next = pools.Spawn("leaf");
        EXPECT_NE(next, leaf);
        EXPECT_NE(next, strange);
    }
    EXPECT_EQ(made, 4);
}

}
