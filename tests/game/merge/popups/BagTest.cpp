#include "game/economy/BuyResourceManager.h"
#include "game/merge/finder/Finder.h"
#include "game/merge/finder/MergeResourceManager.h"
#include "game/merge/popups/Bag.h"
#include "game/merge/popups/MergePopups.h"
#include "game/rewards/RewardsTest.h"
#include "platform/widgets/ScrollView.h"

using namespace Game;

namespace {

class BagTest : public RewardsTest {
protected:
    BagTest() {
        AddMergePopups(Feature::Create("MergePopups"));
        // Two slots are free, the next ones cost 5, 6 and 7 gems.
        Tables::BagList.Read(
            R"([{}, {}, {"CointType": 101, "CointCost": 5}, {"CointType": 101, "CointCost": 6}, {"CointType": 101, "CointCost": 7}])");
        Merge().GetStorageBoard(Main)->bagCapacity = 2;
    }
    static void Put(std::initializer_list<int> ids) {
        for (int id : ids) {
            MergeItemPtr item = Merge().GetEmptyItem();
            item->id = id;
            Merge().AddBagItem(item, Main);
        }
    }
    static Platform::ScrollView& List() {
        return *UIManager::Instance()
                    .GetOpenedWindowByPath(UINameConst::UIPopupMergePackage)
                    ->GetNode()
                    .Find("Root/ContentGroup/UnitList")
                    ->Get<Platform::ScrollView>();
    }
    static std::string Owned() { return List().GetNode().Parent()->Find("Foot/Currency/Text")->Get<Text>()->GetText(); }
    static Node& Slot(int index) { return *List().Content()->Child(index); }
    static void Tap(int slot) { Slot(slot).Get<Button>()->clicked.Raise(); }
    // Items as their levels, free slots as "_", the last one as its price or "Max".
    static std::string Look() {
        std::string look;
        for (Node* cell : List().Content()->Children()) {
            bool hasPrice = cell->Find("Lock/Price")->IsActive();
            std::string level = cell->Find("LevelText")->Get<Text>()->GetText(),
                        price = cell->FindDeep("NumText")->Get<Text>()->GetText();
            look += (look.empty() ? "" : " ") + (hasPrice                         ? price
                                                 : cell->Find("Lock")->IsActive() ? "Max"
                                                 : level.empty()                  ? "_"
                                                                                  : level.substr(level.size() - 1));
        }
        return look;
    }
};

TEST_F(BagTest, ItemsComeBackToTheBoard) {
    ExpectError("MergeBoardFull");
    Put({1, 2, 3});  // one more than there is room for
    OpenBag();
    EXPECT_EQ(Look(), "1 2 3 5");
    Tap(0);
    EXPECT_EQ(Look(), "2 3 5");
    EXPECT_EQ(Cell(0)->id, 1);
    Tap(0);  // the second half of a double tap
    EXPECT_EQ(Look(), "2 3 5");
    Tap(1);
    EXPECT_EQ(Look(), "2 _ 5");
    EXPECT_EQ(Cell(1)->id, 3);
    Tap(1);  // nothing there
    Fill(4);
    Tap(0);
    EXPECT_EQ(Look(), "2 _ 5");
}

TEST_F(BagTest, SlotsAreForSaleUntilTheLast) {
    struct Store : StoreEntrance {
        void Open(const std::string& from, BuyResourceManager::ShopPlace) override { source = from; }
        std::string source;
    } store;
    store.Use();
    Data().AddRes(UserData::Diamond, 17, why);
    OpenBag();
    Tap(2);
    EXPECT_EQ(Look(), "_ _ _ 6");
    Tap(3);
    EXPECT_EQ(Look(), "_ _ _ _ 7");
    Tap(4);
    EXPECT_EQ(store.source, "diamond_lack_bag");
    EXPECT_EQ(Owned(), "6");
    Data().AddRes(UserData::Diamond, 1, why);
    Run(0.1);
    EXPECT_EQ(Owned(), "7");
    Tap(4);
    EXPECT_EQ(Look(), "_ _ _ _ _ Max");
    Tap(5);
    EXPECT_EQ(Merge().GetBagCapacity(Main), 5);
}

TEST_F(BagTest, TheWindowGrowsWithItsRows) {
    Merge().GetStorageBoard(Main)->bagCapacity = 11;
    OpenBag();
    Run(0.1);
    EXPECT_GE(List().GetNode().Size().y, List().Content()->Size().y);

    const Node &name = *Slot(0).Find("NameText"), &below = Slot(5);
    const Rect ofName = name.LocalRect(), ofBelow = below.LocalRect();
    EXPECT_GE(name.ToWorld({0, ofName.y}).y, below.ToWorld({0, ofBelow.y + ofBelow.height}).y) << "it is covered";
}

TEST_F(BagTest, AskingAboutAnItemLeadsBackToTheBag) {
    Rows(R"({"id": 50, "type": 21, "level": 9, "next_level": -1})");
    Tables::ChoiceChestList.Read(R"([{"id": 50, "item": [1, 11, 3]}])");
    Put({1, 50});
    OpenBag();
    std::string_view windows[] = {UINameConst::UIPopupMergeInformation, UINameConst::UIPopupOneOutOfThreePreview};
    for (int slot : {0, 1}) {
        Slot(slot).Find("TipsBtn")->Get<Button>()->clicked.Raise();
        Run(0.7);
        UIWindow* info = UIManager::Instance().GetOpenedWindowByPath(windows[slot]);
        ASSERT_TRUE(info);
        EXPECT_FALSE(UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIPopupMergePackage));
        info->ClickUIMask();
        Run(0.3);
        EXPECT_EQ(Look(), "1 9 5");
    }
}

TEST_F(BagTest, TheFinderScrollsToItsSlot) {
    AddItemFinder(Feature::Create("ItemFinder"));
    auto& finder = MergeResourceManager::Instance();
    for (int slot = 0; slot < 40; ++slot) Put({slot == 14 ? 4 : slot == 17 ? 13 : 1});
    finder.GetMergeResource(Tables::GetItemConfig(4), MergeResourceManager::Search::SourcesAndItem);
    EXPECT_EQ(List().ContentPosition().y, 0);
    UIManager::Instance().CloseWindow(UINameConst::UIPopupMergePackage, CloseMode::Destroy);
    finder.GetMergeResource(Tables::GetItemConfig(13), MergeResourceManager::Search::SourcesAndItem);
    EXPECT_EQ(List().ContentPosition().y, Slot(0).LocalPosition().y - Slot(5).LocalPosition().y);
}

}
