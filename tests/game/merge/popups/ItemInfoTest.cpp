#include "game/economy/FlashSale.h"
#include "game/economy/RewardedVideos.h"
#include "game/merge/popups/MergeInfoView.h"
#include "game/merge/popups/MergePopups.h"
#include "game/rewards/RewardsTest.h"
#include "platform/widgets/Image.h"

using namespace Game;
using testing::ElementsAre;

namespace {

// Flour, bread and cake come out of ovens; the second oven gives more than the first.
constexpr const char* bakery = R"([
    {"id": 1, "type": 1, "level": 1, "in_line": 1, "next_level": 2, "re_line": [51], "name_key": "flour", "image": "item_11201"},
    {"id": 2, "type": 1, "level": 2, "in_line": 1, "next_level": 3, "re_line": [51], "name_key": "bread", "image": "item_11202"},
    {"id": 3, "type": 1, "level": 3, "in_line": 1, "next_level": -1, "re_line": [51], "name_key": "cake", "image": "item_11203"},
    {"id": 51, "type": 1, "level": 1, "in_line": 5, "next_level": 52, "name_key": "bricks", "image": "item_11204"},
    {"id": 52, "type": 1, "level": 2, "in_line": 5, "next_level": 53, "output": [1], "name_key": "oven", "image": "item_11205"},
    {"id": 53, "type": 1, "level": 3, "in_line": 5, "next_level": 54, "output": [1, 1, 2], "name_key": "great oven", "image": "item_11206"},
    {"id": 54, "type": 1, "level": 4, "in_line": 5, "next_level": -1, "output": [2], "name_key": "bakery", "image": "item_11207"},
    {"id": 60, "type": 2, "level": 1, "in_line": 6, "next_level": -1, "output": [3, 1, 2], "output_probability": [50, 30, 20], "output_amount": 4,
        "name_key": "hamper", "image": "item_11208"}])";

class ItemInfoTest : public RewardsTest {
protected:
    ItemInfoTest() {
        AddMergePopups(Feature::Create("MergePopups"));
        Tables::MergeItemList.Read(bakery);
        Tables::MergeLineList.Read(
            R"([{"id": 1, "output": [1, 2, 3]}, {"id": 5, "output": [51, 52, 53, 54]}, {"id": 6, "output": [60]}])");
    }
    static Node& Panel() {
        for (auto path : {UINameConst::UIPopupMergeInformation, UINameConst::UIPopupMergeInformationExplain})
            if (auto* window = UIManager::Instance().GetOpenedWindowByPath(path))
                return *window->GetNode().Find("Root/Panel");
        throw std::runtime_error("no information is open");
    }
    static bool IsOpen() { return UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIPopupMergeInformation); }
    static std::string Title() { return Panel().Find("Frame/Title")->Get<Text>()->GetText(); }
    // The pictures of a list, by the last two digits of their names; "?" for what is secret.
    static std::vector<std::string> Pictures(const char* list) {
        std::vector<std::string> names;
        for (Node* cell : Panel().Find(list)->Children()) {
            if (cell->IsDestroyed()) continue;
            Node* icon = cell->Find("Icon");
            names.push_back(icon->IsActive() ? icon->Get<Platform::Image>()->GetSprite()->name.substr(8) : "?");
        }
        return names;
    }
    static void Tap(const Node& node) {
        node.Get<Button>()->clicked.Raise();
        Run(0.3);
    }
    static void Close() {
        Run(0.6);
        Tap(*Panel().Find("Frame/CloseButton"));
    }
};

TEST_F(ItemInfoTest, OneItemLeadsToAnotherAndBack) {
    ExpectError("GetLocalString error");
    int closed = 0;
    MergeInfoView::Instance().OpenMergeInfo(1, {.closed = Unowned([&] { ++closed; })});
    EXPECT_EQ(Title(), "flour");
    Tap(*Panel().Find("Origin")->Child(0));
    EXPECT_EQ(Title(), "bricks");
    Close();
    EXPECT_EQ(Title(), "flour");
    Close();
    EXPECT_FALSE(IsOpen());
    EXPECT_EQ(closed, 1);

    MergeInfoView::Instance().OpenMergeInfo(1, {.closed = Unowned([&] { ++closed; })});
    Close();
    EXPECT_EQ(closed, 2);
    EXPECT_FALSE(MergeInfoView::Instance().OpenMergeInfo(99));
}

TEST_F(ItemInfoTest, ItShowsWhatThePlayerKnows) {
    ExpectError("GetLocalString error");
    Merge().AddShowedItemId(1);
    MergeInfoView::Instance().OpenMergeInfo(2);
    EXPECT_THAT(Pictures("Chain"), ElementsAre("01", "02", "?"));
    EXPECT_THAT(Pictures("Origin"), ElementsAre("04"));  // no oven was ever seen
    Close();
    for (int oven : {51, 52, 53}) Merge().AddShowedItemId(oven);
    MergeInfoView::Instance().OpenMergeInfo(2);
    EXPECT_THAT(Pictures("Origin"), ElementsAre("06"));
    Close();

    MergeInfoView::Instance().OpenMergeInfo(52);
    EXPECT_THAT(Pictures("Origin"), ElementsAre("01"));
    EXPECT_THAT(Pictures("Next"), ElementsAre("01", "02"));
    Close();

    MergeInfoView::Instance().OpenMergeInfo(60, {.isShowProbability = true});
    EXPECT_THAT(Pictures("Contents"), ElementsAre("01", "02", "03"));
    std::vector<std::string> chances;
    for (Node* cell : Panel().Find("Contents")->Children())
        chances.push_back(cell->Find("Text")->Get<Text>()->GetText());
    EXPECT_THAT(chances, ElementsAre("30%", "20%", "50%"));
}

// Cakes cost gems, bread three videos.
struct Sale : FlashSale {
    std::optional<Offer> Find(int id) const override {
        if (id == 3 && !sold) return Offer{.price = 20};
        return id == 2 ? std::optional(Offer{.price = 3, .placement = "bread", .watched = watched}) : std::nullopt;
    }
    bool AddWatchRvCount(int) override { return ++watched % 3 == 0; }
    void BuyFlashSaleItem(int) override { ++sold; }
    int watched = 0, sold = 0;
};

TEST_F(ItemInfoTest, WhatIsOnSaleIsSoldOnce) {
    ExpectError("GetLocalString error");
    ExpectError("UIPopupNotice");
    Sale sale;
    sale.Use();
    SetLevel(99);
    for (int id : {1, 2, 3}) Merge().AddShowedItemId(id);
    MergeInfoView::Instance().OpenMergeInfo(1);
    Node& button = *Panel().Find("Chain")->Child(2)->Find("Button");
    ASSERT_TRUE(button.IsActive());
    Tap(button);
    EXPECT_EQ(sale.sold, 0);  // no gems
    Data().AddRes(UserData::Diamond, 25, why);
    Tap(button);
    EXPECT_EQ(sale.sold, 1);
    EXPECT_EQ(Data().GetRes(UserData::Diamond), 5);
    EXPECT_EQ(Merge().GetRewardItem(0, Main)->id, 3);
    Tap(button);  // sold out meanwhile
    EXPECT_EQ(Merge().GetRewardCount(Main), 1);
}

// The shop renews its list at midnight, also behind the information.
TEST_F(ItemInfoTest, WhatIsSoldForVideosLaterCanBeHadToo) {
    ExpectError("GetLocalString error");
    struct Later : Sale {
        std::optional<Offer> Find(int id) const override { return isLater ? Sale::Find(id) : Offer{.price = 20}; }
        bool isLater = false;
    } sale;
    struct Videos : RewardedVideos {
        void MakeButton(Node&, Offer offer) override { made.emplace_back(offer.placement); }
        std::vector<std::string> made;
    } videos;
    sale.Use();
    videos.Use();
    SetLevel(99);
    for (int id : {1, 2, 3}) Merge().AddShowedItemId(id);
    MergeInfoView::Instance().OpenMergeInfo(1);
    EXPECT_THAT(videos.made, ElementsAre());
    sale.isLater = true;
    Run(2.5);
    EXPECT_TRUE(Panel().Find("Chain")->Child(1)->Find("ButtonRv")->IsActive());
    EXPECT_THAT(videos.made, ElementsAre("bread"));
}

}
