#include "events/kit/packs/PackSeller.h"

#include "GameTest.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Common.h"
#include "store/model/StoreModel.h"

using namespace Game;

namespace {

using testing::ElementsAre;

struct Stall : PackSeller {
    Stall() : PackSeller({.product = eProductType::TreasureHuntGift}) {}
    std::optional<ResList> FindPack(int) const override { return goods; }
    std::string CurrentRound() const override { return round; }
    bool PurchaseSuccess(const Config::TableShop&) override {
        log.push_back("sold in " + round);
        return true;
    }
    void GrantPack(const Config::TableShop& row, const ResList& contents) override {
        log.push_back(std::to_string(contents.front().count) + " gems of " + PromisedRound(row.id));
    }

    std::string round = "first run";
    ResList goods = {{101, 5}};
    std::vector<std::string> log;
};

class PackSellerTest : public GameTest {};

TEST_F(PackSellerTest, APaymentOfThePastLeavesTheNewRunsOfferAlone) {
    StartGame();
    const Config::TableShop& row = *StoreModel::GetShopConfigById(4800);
    Stall stall;
    stall.NotePurchaseStarted(row);
    stall.Deliver(row);
    stall.round = "second run";  // It sells the same pack.
    stall.Deliver(row);
    stall.goods = {{101, 900}};
    stall.Deliver(row);
    EXPECT_THAT(stall.log, ElementsAre("sold in first run", "5 gems of first run", "5 gems of first run"));
}

TEST_F(PackSellerTest, APaymentOfAnotherPlayerBringsWhatTheyPaidForAndLeavesTheOfferAlone) {
    StartGame();
    const Config::TableShop& row = *StoreModel::GetShopConfigById(4800);
    auto& player = StorageManager::GetStorage<StorageCommon>().playerId;
    Stall stall;
    player = 1;
    stall.NotePurchaseStarted(row);
    player = 2;
    stall.goods = {{101, 2}};  // such as a bank that has saved less
    stall.Deliver(row);
    player = 1;
    stall.Deliver(row);
    EXPECT_THAT(stall.log, ElementsAre("5 gems of first run", "sold in first run"));
}

}
