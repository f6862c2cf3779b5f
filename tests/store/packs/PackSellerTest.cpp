#include "store/packs/PackSeller.h"

#include "GameTest.h"
#include "config/global/ShopTables.h"
#include "sdk/storage/records/Common.h"
#include "store/model/StoreModel.h"
#include "store/purchases/PurchaseTest.h"

using namespace Game;

namespace {

using testing::ElementsAre;

struct Stall : PackSeller {
    Stall() : PackSeller({.product = eProductType::TreasureHuntGift}) {}
    std::optional<Deal> FindDeal(int shopId) const override {
        return Deal{.shopId = shopId, .pack = 1, .goods = {{101, gems}}};
    }
    std::string CurrentRound() const override { return round; }
    bool PurchaseSuccess(const Deal& deal) override {
        log.push_back(std::to_string(deal.goods.front().count) + " gems, sold in " + round);
        return true;
    }
    void GrantPack(const Deal& deal) override {
        log.push_back(std::to_string(deal.goods.front().count) + " gems of " + deal.round);
    }

    std::string round = "first run";
    int gems = 5;
    std::vector<std::string> log;
};

class PackSellerTest : public GameTest {
protected:
    void SetUp() override { StartGame(); }
    static const Config::TableShop& Row() { return *StoreModel::GetShopConfigById(4800); }
    static void SignIn(uint64_t player) { SavedCommon().playerId = player; }

    Stall stall;
};

TEST_F(PackSellerTest, APaymentOfThePastLeavesTheNewRunsOfferAlone) {
    stall.NotePurchaseStarted(Row());
    stall.round = "second run";
    stall.Deliver(Row());  // The second run sells the same pack.
    stall.NotePurchaseStarted(Row());
    stall.Deliver(Row());
    EXPECT_THAT(stall.log, ElementsAre("5 gems of first run", "5 gems, sold in second run"));
}

TEST_F(PackSellerTest, APaymentBringsWhatItsWindowHasShown) {
    stall.NotePurchaseStarted(Row());
    stall.gems = 900;  // such as the pack of the next day, under the same shop row
    stall.Deliver(Row());
    EXPECT_THAT(stall.log, ElementsAre("5 gems, sold in first run"));
}

TEST_F(PackSellerTest, APaymentFromAnotherDeviceBringsWhatIsOnSale) {
    stall.NotePurchaseStarted(Row());
    stall.Deliver(Row());
    Run(0.1);
    stall.gems = 900;
    stall.Deliver(Row());
    EXPECT_THAT(stall.log, ElementsAre("5 gems, sold in first run", "900 gems, sold in first run"));
}

TEST_F(PackSellerTest, APaymentOfAnotherPlayerBringsWhatTheyPaidForAndLeavesTheOfferAlone) {
    SignIn(1);
    stall.NotePurchaseStarted(Row());
    SignIn(2);
    stall.gems = 2;  // such as a bank that has saved less
    stall.Deliver(Row());
    EXPECT_THAT(stall.log, ElementsAre("5 gems of first run"));
}

// A store can charge although it has said "cancelled", when the player had to agree to something first. By then they
// may have tried again.
TEST_F(PurchaseTest, WhatWasGivenUpIsRememberedForItsOwnPaymentAlone) {
    OpenShop();
    Play("server billing cancel");
    constexpr int largePack = 103;
    struct Case {
        int shopId;
        bool isOwn, triesAgain;
    };
    Stall stall;
    for (const auto& [shopId, isOwn, triesAgain] :
         {Case{SmallPack, true, false}, {MiddlePack, false, false}, {largePack, true, true}}) {
        const Config::TableShop& row = *StoreModel::GetShopConfigById(shopId);
        stall.gems = 5;
        Buy(shopId);
        stall.NotePurchaseStarted(row);
        stall.gems = 900;

        StoreProduct report = *Purchases().FindProduct(row.product_id);
        report.transactionId = row.product_id;
        report.receipt = "paid";
        report.order = "on another device";
        if (isOwn) Purchases().GetPaymentId(row.product_id, report.order);
        if (triesAgain) Buy(shopId);
        Play("server offline on");
        Purchases().ProcessPurchase(report);
        Run(0.05);
        EXPECT_EQ(stall.FindSold(shopId)->goods.front().count, isOwn ? 5 : 900);
        Play("server offline off");
    }
}

}
