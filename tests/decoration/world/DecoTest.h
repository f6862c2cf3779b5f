#pragma once
// Base of tests of the decorated world: a player of their own, the shipped tables, and no views.
#include "config/decoration/DecorationConfigManager.h"
#include "decoration/world/model/DaysManager.h"
#include "decoration/world/model/DecoManager.h"
#include "game/economy/EconomyTest.h"

class DecoTest : public EconomyTest {
protected:
    using DecoConfig = ::Decoration::DecorationConfigManager;
    using DecoManager = Game::DecoManager;
    using DecoNode = Game::DecoNode;
    using DecoWorld = Game::DecoWorld;
    using NodeStatus = DecoNode::Status;
    using AreaStatus = Game::DecoArea::Status;

    DecoTest() {
        Tables::InitFlag = false;
        Tables::InitConfigs();
        DecoConfig::InitConfigs();
        Deco().Init();
    }
    void TearDown() override {
        Deco().CleanAll();
        EconomyTest::TearDown();
    }

    static DecoManager& Deco() { return DecoManager::Instance(); }
    static Game::DaysManager& Days() { return Game::DaysManager::Instance(); }
    static DecoWorld& World() { return *Deco().CurrentWorld(); }
    static DecoNode& Place(int id) { return *DecoWorld::NodeLib.Get(id); }
    static Game::DecoArea& Area(int id) { return *DecoWorld::AreaLib.Get(id); }
    static int Coins() { return Data().GetRes(UserData::Coin); }
    void SetCoins(int count) { Data().SetRes(UserData::Coin, count, why); }

    // Builds the tree anew from the save, as each start of the game does.
    static void Enter() {
        Deco().LoadWorlds();
        Deco().ShowWorld(1);
    }
    // Buys a node with coins that the test provides, and places one of its looks.
    Game::NodePurchase Mend(DecoNode& node, size_t lookIndex = 0) {
        int look = node.Config().itemList.at(lookIndex);
        Data().AddRes(node.Config().costId, node.Config().price, why);
        auto purchase = Deco().BuyNode(node, look);
        EXPECT_TRUE(purchase) << node.Id();
        bool isPlaced = false;
        Deco().ChangeItemAsync(node, Deco().FindItem(look), DecoManager::Placement::First,
                               {&Deco(), [&] { isPlaced = true; }});
        for (int frame = 0; frame < 100 && !isPlaced; ++frame) Frame(0.1);
        EXPECT_TRUE(isPlaced);
        return purchase.value_or(Game::NodePurchase());
    }
    void MendNext(int count) {
        while (count-- > 0) Mend(*World().GetSuggestNode());
    }
};
