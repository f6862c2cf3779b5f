#include "common/events/EventEnum.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/screen/MergeClickTips.h"
#include "game/merge/screen/MergeMainController.h"
#include "game/merge/screen/MergeWindows.h"
#include "game/rewards/RewardsTest.h"
#include "sdk/storage/records/Home.h"
#include "tutorial/GuideSubSystem.h"

using namespace Game;

namespace {

class SelectedItemTest : public RewardsTest {
protected:
    SelectedItemTest() {
        SavedHome().level = 5;
        using enum GuideTriggerPosition;
        for (auto present : {BoxSpeedUp, CdProductSpeedUp, BubbleProductSpeedUp})
            GuideSubSystem::Instance().SaveStorage(present);
        Tables::MergeItemList.Read(R"([
            {"id": 1, "type": 1, "level": 1, "next_level": 2, "sold_gold": 3, "unlcok_cost_net": 4, "name_key": "Apple"},
            {"id": 2, "type": 1, "level": 2, "next_level": -1, "sold_gold": 0},
            {"id": 3, "type": 1, "next_level": -1, "sold_gold": -1, "output": [1], "power": [1], "output_amount": 1, "output_cost": [1, 1], "cd_time": 10, "cdspeed_cost": [1, 20]},
            {"id": 4, "type": 2, "next_level": 6, "sold_gold": -1, "active_cost": [4, 10], "cdspeed_cost": [1, 6]},
            {"id": 6, "type": 2, "next_level": -1, "sold_gold": -1, "active_cost": [4, 20]},
            {"id": 5, "type": 1, "next_level": -1, "sold_gold": 9, "sold_confirm": 1}])");
        AddMergeWindows(Feature::Create("MergeWindows"));
        MergeBoard::InitPool();
        screen = dynamic_cast<MergeMainController*>(UIManager::Instance().OpenWindow(UINameConst::MergeMain));
        bar = &screen->Bar()->GetNode();
        Coins(0);
    }
    void Coins(int amount) { Data().SetRes(UserData::Coin, amount, why); }
    void Select(int cell) { screen->Board()->SelectFocus(cell, {.motion = SelectOptions::Motion::None}); }
    void Press(const char* button) {
        ASSERT_TRUE(bar->Find(button)->IsActive()) << button;
        bar->Find(button)->Get<Button>()->clicked.Raise();
    }
    // The buttons that show, each with its price.
    std::string Buttons() {
        std::string all;
        for (const char* name : {"Action", "SellBtn", "DestroyBtn", "UndoBtn", "ThumbtackBtn"}) {
            Node* button = bar->Find(name);
            if (!button->IsActive()) continue;
            Node* price = button->FindDeep("NumText");
            all += std::string(all.empty() ? "" : ", ") + name +
                   (price && price->IsActive() ? " " + price->Get<Text>()->GetText() : "");
        }
        return all;
    }

    MergeMainController* screen = nullptr;
    Node* bar = nullptr;
};

TEST_F(SelectedItemTest, EachStateHasItsButtons) {
    ExpectError("key = Apple");
    struct Case {
        int id;
        State state;
        const char* buttons;
    };
    const Case cases[] = {{1, State::open, "SellBtn 3"},
                          {2, State::open, "DestroyBtn"},
                          {3, State::open, ""},
                          {1, State::locked, "Action 4"},
                          {1, State::box, ""},
                          {4, State::open, "Action 10 min"},
                          {1, State::bubble, "ThumbtackBtn"}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.id * 10 + static_cast<int>(c.state));
        Put(10, c.id, c.state);
        Select(10);
        EXPECT_EQ(Buttons(), c.buttons);
        Merge().RemoveBoardItem(10, Main);
    }
    Select(10);
    EXPECT_EQ(Buttons(), "");
}

TEST_F(SelectedItemTest, TheButtonsGoWithTheItem) {
    Put(10, 5);
    Select(10);
    Merge().RemoveBoardItem(10, Main);
    EXPECT_EQ(Buttons(), "");
    Put(10, 2);
    Frame(1.1);
    EXPECT_EQ(Buttons(), "") << "nobody selected the next item";
}

TEST_F(SelectedItemTest, WhatABubbleLeavesIsSelectedAfterAPause) {
    Tables::MergeItemList.Read(R"([{"id": 1, "type": 1, "next_level": -1, "unlcok_cost_bubble": 7},
                                   {"id": 2, "type": 1, "next_level": -1, "sold_gold": 3}])");
    Put(10, 1, State::bubble);
    Select(10);
    EXPECT_FALSE(bar->Child("Item/TipBtn").IsActive());
    Merge().SetBoardItem(10, 2, State::open, Source::notDeal, Main);
    Frame(0.8);
    EXPECT_EQ(Buttons(), "");
    Frame(0.2);
    EXPECT_EQ(screen->Board()->SelectIndex(), 10);
    EXPECT_EQ(Buttons(), "SellBtn 3");
}

TEST_F(SelectedItemTest, APriceFallsWhileItWaits) {
    Put(10, 3)->productCount = 1;
    Cell(10)->productTime = static_cast<uint64_t>(Now());
    Select(10);
    EXPECT_EQ(Buttons(), "Action 20");
    Clock::Shift(5 * 60'000);
    Frame(1.1);
    EXPECT_EQ(Buttons(), "Action 10");
    Clock::Shift(5 * 60'000);
    Frame(1.1);
    EXPECT_EQ(Buttons(), "");
}

TEST_F(SelectedItemTest, ASaleCanBeTakenBackWithAllThatTheItemKnew) {
    ExpectError("key = Apple");
    ExpectError("UIPopupNotice");
    int spent = 0;  // for whoever rewards spending
    EventEnum::ConsumeRes.Listen(Unowned([&spent](int, int count) { spent += count; }));
    Put(10, 1)->boosterFactor = 7;
    Select(10);
    Press("SellBtn");
    EXPECT_EQ(Cell(10)->id, -1);
    EXPECT_EQ(Data().GetRes(UserData::Coin), 3);
    EXPECT_EQ(Buttons(), "UndoBtn");
    Press("UndoBtn");  // a nervous finger
    EXPECT_EQ(Cell(10)->id, -1);
    Frame(1);
    Press("UndoBtn");
    EXPECT_EQ(Cell(10)->id, 1);
    EXPECT_EQ(Cell(10)->boosterFactor, 7);
    EXPECT_EQ(Data().GetRes(UserData::Coin), 0);
    Frame(1);
    EXPECT_EQ(spent, 0);

    // Its place is taken: it waits with the rewards.
    Press("SellBtn");
    Put(10, 2);
    Frame(1);
    Press("UndoBtn");
    EXPECT_EQ(Cell(10)->id, 2);
    EXPECT_EQ(Merge().GetRewardItem(0, Main)->id, 1);

    // The coins are spent: it stays sold.
    Put(11, 1);
    Select(11);
    Press("SellBtn");
    Coins(2);
    Frame(1);
    Press("UndoBtn");
    EXPECT_EQ(Cell(11)->id, -1);
    EXPECT_EQ(Data().GetRes(UserData::Coin), 2);
}

TEST_F(SelectedItemTest, PreciousThingsAreSoldAfterAQuestion) {
    Put(10, 5);
    for (bool yes : {false, true}) {
        Select(10);
        Press("SellBtn");
        EXPECT_EQ(Cell(10)->id, 5);
        Frame(0.3f);  // a quick answer counts, whichever it is
        Node& question = UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIPopupMergeWarning)->GetNode();
        question.Find(yes ? "Root/ContentGroup/ButtonGroup/ButtonNew" : "Root/ContentGroup/ButtonGroup/ButtonReturn")
            ->Get<Button>()
            ->clicked.Raise();
        Frame(1);
        Frame(1);
        EXPECT_EQ(Cell(10)->id, yes ? -1 : 5);
    }
}

TEST_F(SelectedItemTest, ABoxIsOpenedByTimeOneAfterTheOther) {
    Put(10, 4);
    Put(11, 4);
    Select(10);
    Data().SetRes(UserData::Diamond, 6, why);
    Press("Action");
    Press("Action");  // a nervous finger, on the price that has come under it
    EXPECT_EQ(Data().GetRes(UserData::Diamond), 6);
    EXPECT_EQ(Merge().GetLeftActiveTime(10, Main), 600);
    Select(11);
    EXPECT_EQ(Buttons(), "");
}

TEST_F(SelectedItemTest, TheSecondTapStartsABoxButAMergeDoesNot) {
    Put(10, 4);
    Select(10);
    Merge().SetNewBoardItem(10, 6, State::open, Source::mergeOk, Main);
    Select(10);
    EXPECT_EQ(Merge().GetLeftActiveTime(10, Main), 0);
    Select(10);
    EXPECT_EQ(Merge().GetLeftActiveTime(10, Main), 1200);
}

TEST_F(SelectedItemTest, ADiscountedBubbleShowsBothPrices) {
    Tables::MergeItemList.Read(R"([{"id": 1, "type": 1, "next_level": -1, "unlcok_cost_bubble": 7}])");
    Put(10, 1, State::bubble)->bubbleDiscount = 50;
    Select(10);
    EXPECT_EQ(Buttons(), "Action 3, ThumbtackBtn");
    EXPECT_TRUE(bar->Child("Action/SaleGroup").IsActive());
    EXPECT_EQ(bar->Child<Text>("Action/SaleGroup/Text").GetText(), "7");
}

TEST_F(SelectedItemTest, TheScreenComesBackWithItsUsualThemeAndWhatWasQueuedMeanwhile) {
    struct SkinWithoutFrame : RecoverCoinSkin {
        std::string GetAssetPathWithSkinName(const std::string& path) const override {
            return path.ends_with("BoardBG") ? "" : path;
        }
    } skin;
    skin.Use();
    Node& top = screen->Child("BG");
    screen->UpdateBgGroupByTheme(MergeBoardThemeEnum::RecoverCoin);
    ExpectError("CoinLeaderBoard");
    screen->UpdateBgGroupByTheme(MergeBoardThemeEnum::CoinLeaderBoard);
    EXPECT_FALSE(top.Child("Normal").IsActive());
    EXPECT_TRUE(top.Child("RecoverCoinBG (Copy)").IsActive());
    EXPECT_TRUE(screen->Child("Root/Board/BG/Normal").IsActive());

    UIManager::Instance().CloseWindow(UINameConst::MergeMain, CloseMode::Hide);
    Merge().AddRewardItem(2, Main);
    UIManager::Instance().OpenWindow(UINameConst::MergeMain);
    EXPECT_TRUE(top.Child("Normal").IsActive());
    EXPECT_FALSE(top.Child("RecoverCoinBG (Copy)").IsActive());
    EXPECT_TRUE(screen->RewardItemIsShow());
}

}
