#include "spare/views/GoodsItem.h"

#include "ExpectError.h"
#include "GameTest.h"
#include "game/economy/UserData.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"

using namespace Game;

namespace {

class GoodsItemTest : public GameTest {};

TEST_F(GoodsItemTest, OnlyAKnownMergeItemOffersItsInformation) {
    GoToBoard();
    Play("option open Samples/SmallWidgets", "run 0.2");
    Node& cell = Find("Samples/SmallWidgets", "Root/Others/Goods");
    int asked = 0;
    GoodsItem goods(&cell, Unowned([&](const GoodsItem::Item* item) { asked = item ? item->id : -1; }));
    constexpr int pear = 11003, unknown = 987654321;
    ExpectError("Get MergeItemConfig---null");
    for (int id : {unknown, pear, int{UserData::Coin}}) {
        goods.Refresh(id, 1200);
        EXPECT_EQ(cell.Child("TipsBtn").IsActive(), id == pear);
        EXPECT_EQ(cell.Child<Text>("Text").GetText(), "1,200");
    }
    goods.Refresh(pear, 1, GoodsItem::Tips::Hidden);
    EXPECT_FALSE(cell.Child("TipsBtn").IsActive());
    cell.Child<Button>("TipsBtn").clicked.Raise();
    EXPECT_EQ(asked, pear);
}

}
