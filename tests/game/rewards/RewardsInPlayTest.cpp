#include "GameTest.h"
#include "framework/Feature.h"
#include "game/economy/UIItemData.h"
#include "game/economy/UserData.h"
#include "game/rewards/tips/RewardTipController.h"
#include "game/rewards/tips/RewardTopTipController.h"
#include "platform/widgets/Text.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Home.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

using RewardsInPlayTest = GameTest;

TEST_F(RewardsInPlayTest, ANewSaveHasLevelOneAndEveryResourceAnIcon) {
    StartGame();
    EXPECT_EQ(StorageManager::GetStorage<StorageHome>().level, 1);
    for (int id = 0; id < 1000; ++id) EXPECT_TRUE(!UserData::IsResource(id) || UserData::GetResourceIcon(id)) << id;
}

TEST_F(RewardsInPlayTest, APressClosesATipUnlessItHitsARegisteredButton) {
    GoToBoard();
    const char* energy = "Root/ResourcesGroup/CurrencyBarGroup1";
    RewardTipController::RegisterTips(Find(UINameConst::UICurrencyGroup, energy));
    CommonRewardManager::Instance().ShowNormalBoxReward({}, {{UserData::Coin, 1}}, TipDirection::Top);
    for (bool staysOpen : {true, false}) {
        Tap(UINameConst::UICurrencyGroup, energy);
        Run(0.4);
        EXPECT_EQ(IsOpen(UINameConst::UICommonNormalBox), staysOpen);
        RewardTipController::UnRegisterTips(Find(UINameConst::UICurrencyGroup, energy));
    }
}

TEST_F(RewardsInPlayTest, TheSurpriseBoxTipListsRangesAndKeepsItsArrowOnTheBubble) {
    struct Contents : SurpriseBoxContents {
        ResList GetShowSurpriseBoxReward(int boxId) const override { return ResList(size_t(boxId), {11003, 1, 3}); }
    } contents;
    contents.Use();
    GoToBoard();
    UIManager::Open<UISurpriseBoxRewardTipController>({{0, 3}, 6});
    auto* tip = UIManager::Open<UISurpriseBoxRewardTipController>({{3.7f, 3}, 2});
    Run(0.3);
    std::vector<Text*> counts = tip->Child("Root/RewardGroup").GetInChildren<Text>(/*hiddenToo=*/false);
    ASSERT_EQ(counts.size(), 2u);
    EXPECT_EQ(counts[0]->GetText(), "1~3");
    EXPECT_FLOAT_EQ(tip->Child("Root/BG/Arrow").AnchoredPosition().x, 210);
    Run(3);
    EXPECT_FALSE(IsOpen(UINameConst::UISurpriseBoxRewardTip));
}

TEST_F(RewardsInPlayTest, ATapBesideTheMultipliersIntroductionClosesIt) {
    GoToBoard();
    Play("option open Merge/UIPopupEnergyTorrentStart", "run 0.6", "tap cell 62", "run 0.4");
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupEnergyTorrentStart));
}

TEST_F(RewardsInPlayTest, AnAmountIsRedWhileThePlayerLacksIt) {
    StartGame();
    Node* view = Node::Create("Price", &root);
    Text* amount = Node::Create("Amount", view)->Attach<Text>();
    Color usual = amount->GetColor();
    UIItemData item(*view, "Icon", "", "Amount");
    item.SetData({UserData::Coin, 1250},
                 {.valueTextFormat = UIItemData::ValueTextFormat::PlusNumber, .redIfLack = true});
    EXPECT_EQ(amount->GetText(), "+ 1,250");
    EXPECT_EQ(amount->GetColor(), (Color{1, 0, 0, 1}));
    item.SetData({UserData::Coin, 1}, {.redIfLack = true});
    EXPECT_EQ(amount->GetColor(), usual);
}

}
