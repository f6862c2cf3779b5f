#include <string>
#include <vector>

#include "GameTest.h"
#include "config/global/GlobalConfigManager.h"
#include "events/kit/EventTrial.h"
#include "events/offers/link/GiftBagLinkModels.h"
#include "events/offers/link/UIGiftBagLinkController.h"
#include "events/offers/link/UIGiftBagLinkItem.h"
#include "game/economy/UserData.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"

using namespace Game;

namespace {

class GiftBagLinkTest : public GameTest {
protected:
    static GiftBagLinkChain& Path() { return GiftBagLinkModel::Instance(); }
    static GiftBagLinkChain& Post() { return GiftBagLinkTwoModel::Instance(); }
    static int Gems() { return UserData::Instance().GetRes(UserData::Diamond); }

    // Pack 11 is free, 12 and 13 are paid, 14 is free and 15 cannot be taken. Each holds as many gems as its id, and 14
    // has three more goods.
    static void Schedule(const std::string& steps, int repeat, const std::string& run = "trial") {
        const std::string chain = R"({"Id": 1, "UserGroup": 1, "RepeatPosition": )" + std::to_string(repeat) +
                                  R"(, "ListData": [)" + steps + "]}";
        EventTrials::Schedule(Path(),
                              {.id = run, .config = R"({"giftbaglinklist": [)" + chain + R"(], "giftbaglinkresource": [
            {"Id": 11, "RewardID": [101], "Amount": [11], "ConsumeType": 1},
            {"Id": 12, "RewardID": [101], "Amount": [12], "ConsumeType": 2, "ConsumeAmount": 7200},
            {"Id": 13, "RewardID": [101], "Amount": [13], "ConsumeType": 2, "ConsumeAmount": 7201},
            {"Id": 14, "RewardID": [101, 102, 104, 102], "Amount": [14, 1, 1, 1], "ConsumeType": 1},
            {"Id": 15, "RewardID": [101], "Amount": [15], "ConsumeType": 3}]})"});
    }
    void StartWith(const std::string& steps, int repeat = -1) {
        StartGame();
        EventTrials::RaiseLevelFor(Path());
        Schedule(steps, repeat);
    }
    static void Pay(int shopId) {
        const Config::TableShop& row = *Config::GlobalConfigManager::GetTableShopByID(shopId);
        ProductKind::Of(row)->grant(row);
    }
    static std::vector<int> PackIds() {
        std::vector<int> ids;
        for (const auto* pack : *Path().GetGiftBagLinkResources()) ids.push_back(pack->Id);
        return ids;
    }

    static std::string Card(int number) { return Format("Root/MiddleGroup/Content/RewardItem{0}", number); }
    static int StepOfCard(int number) {
        return Find(UINameConst::UIGiftBagLink, Card(number)).Get<UIGiftBagLinkItem>()->Index();
    }
    void TapCard(int number) { Tap(UINameConst::UIGiftBagLink, Card(number) + "/FreeButton"); }
    void Collect() { Play("until window Home/UIPopupReward", "run 2", "back", "run 0.2"); }
};

TEST_F(GiftBagLinkTest, ATailRepeatsPastTheStepsInSight) {
    StartWith("11, 12, 13, 14", 2);
    EXPECT_EQ(PackIds(), (std::vector{11, 12, 13, 14, 13, 14, 13, 14, 13, 14}));
    Path().SetCurIndex(3);
    EXPECT_EQ(PackIds().size(), 12u);

    Schedule("11, 12", 2, "a tail past the end");
    EXPECT_EQ(PackIds(), (std::vector{11, 12}));
}

TEST_F(GiftBagLinkTest, ATailOfFreePacksAloneComesOnce) {
    StartWith("12, 11, 14", 1);
    EXPECT_EQ(PackIds(), (std::vector{12, 11, 14}));
}

TEST_F(GiftBagLinkTest, AFreeStepIsTakenOnceAndInItsTurn) {
    StartWith("11, 14, 15, 11");
    const int gems = Gems();
    for (int index : {1, 3, -1, 0, 0}) Path().GiftBagLinkGetReward(index);
    EXPECT_EQ(Gems(), gems + 11);

    Play("option GiftLinkSetEnd", "clock +11");
    Path().GiftBagLinkGetReward(1);
    EXPECT_EQ(Gems(), gems + 11);

    Schedule("11, 14, 15, 11", -1);
    for (int index : {1, 2, 3}) Path().GiftBagLinkGetReward(index);
    EXPECT_EQ(Gems(), gems + 11 + 14);
    EXPECT_EQ(Path().GetCurIndex(), 2);
}

TEST_F(GiftBagLinkTest, APaymentMovesOnlyItsOwnChainAndOnlyForAStepAhead) {
    StartWith("12, 13");
    EventTrials::Schedule(Post(), {});
    const int gems = Gems();
    Pay(7200);
    Pay(7200);  // the chain has left this pack behind
    EXPECT_EQ(Gems(), gems + 2 * 12);
    EXPECT_EQ(Path().GetCurIndex(), 1);
    EXPECT_EQ(Post().GetCurIndex(), 0);

    Post().GiftBagLinkGetReward(0);
    Pay(7300);
    EXPECT_EQ(Post().GetCurIndex(), 2);
    Pay(7201);
    EXPECT_FALSE(Path().IsOnOffer());
    EXPECT_TRUE(Post().IsOnOffer());
}

TEST_F(GiftBagLinkTest, TheEndPaysOnlyTheFreePacksBehindAPaidOne) {
    StartWith("11, 12, 14, 14, 13, 14");
    const int before = Gems();
    Path().GiftBagLinkGetReward(0);
    Pay(7200);
    EXPECT_EQ(Gems() - before, 11 + 12);
    Play("clock +180000", "run 2");
    EXPECT_EQ(Gems() - before, 11 + 12 + 2 * 14);
    EXPECT_EQ(Path().GetCurIndex(), 4);

    Schedule("11, 12, 14", -1, "next");
    Schedule("11, 12, 14", -1, "the one after");
    EXPECT_EQ(Gems() - before, 11 + 12 + 2 * 14) << "the first pack is only for who takes it";
    Path().GiftBagLinkGetReward(0);
    Pay(7200);
    Schedule("11, 12, 14", -1, "the last");
    EXPECT_EQ(Gems() - before, 2 * (11 + 12) + 3 * 14);

    Path().GiftBagLinkGetReward(0);
    Pay(7200);
    Run(0.1);
    Schedule("99", -1, "the last");
    Schedule("11, 12, 14", -1, "one more");
    EXPECT_EQ(Gems() - before, 3 * (11 + 12) + 4 * 14) << "another text without any pack takes nothing away";
}

TEST_F(GiftBagLinkTest, TheGroupIsChosenAtTheUnlockLevelAndKeptForTheRun) {
    StartGame();
    Play("option level 15", "expect option GiftBagLinkCurGroup = -1");
    EventTrials::Schedule(Path(), {.id = "first"});
    EXPECT_EQ(Path().GetCurActiveId(), 0);

    Play("option pay-level 2", "option level 16");
    Path().UpdateActivityState();
    Path().GiftBagLinkGetReward(0);
    Play("option pay-level 3");
    Path().UpdateActivityState();
    EXPECT_EQ(Path().GetCurActiveId(), 2);

    EventTrials::Schedule(Path(), {.id = "second"});
    EXPECT_EQ(Path().GetCurActiveId(), 3);
    EXPECT_EQ(Path().GetCurIndex(), 0);
    EXPECT_EQ(Path().Storage().giftBagLinkiIndexs.Get("Activity_parcel_path-first"), 1);
}

TEST_F(GiftBagLinkTest, TheCardsMoveUpAndIgnoreTapsMeanwhile) {
    StartWith("11, 14, 12", 0);
    UIGiftBagLinkController::Open(Path());
    Run(1);
    const Vec3 first = Find(UINameConst::UIGiftBagLink, Card(1)).LocalPosition();
    const Vec3 last = Find(UINameConst::UIGiftBagLink, Card(7)).LocalPosition();
    TapCard(2);
    EXPECT_EQ(Path().GetCurIndex(), 0);
    TapCard(1);
    Collect();
    Run(2.2);  // the next card has turned green
    TapCard(2);
    EXPECT_EQ(Path().GetCurIndex(), 1);

    Run(1);
    EXPECT_EQ(Find(UINameConst::UIGiftBagLink, Card(2)).LocalPosition(), first);
    EXPECT_EQ(Find(UINameConst::UIGiftBagLink, Card(1)).LocalPosition(), last);
    EXPECT_EQ(StepOfCard(1), 7);
    TapCard(2);
    EXPECT_EQ(Path().GetCurIndex(), 2);
}

TEST_F(GiftBagLinkTest, TheWindowFollowsAnEarlierPaymentAndClosesAfterTheLastStep) {
    StartWith("12, 14");
    UIGiftBagLinkController::Open(Path());
    Run(1);
    Pay(7200);
    Collect();
    Run(3);
    EXPECT_EQ(StepOfCard(1), 1);
    EXPECT_EQ(std::ranges::count_if(Find(UINameConst::UIGiftBagLink, Card(1) + "/RewardGroup/MoreGroup").Children(),
                                    &Node::IsActive),
              4);

    TapCard(1);
    Collect();
    EXPECT_FALSE(IsOpen(UINameConst::UIGiftBagLink));
    EXPECT_FALSE(UIGiftBagLinkController::CanShowUI(Path()));
}

}
