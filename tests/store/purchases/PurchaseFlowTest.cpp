// Paid means delivered, once. Kills of the whole process are in tests/play/purchases.
#include <thread>

#include "platform/core/Threads.h"
#include "platform/data/Files.h"
#include "platform/data/Preferences.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/StorageManager.h"
#include "store/purchases/IAPUtils.h"
#include "store/purchases/PurchaseTest.h"

namespace Game {

namespace {

constexpr const char *PreparePath = "/api/payment/prepare", *VerifyPath = "/api/payment/verify",
                     *FulfillPath = "/api/payment/fulfill";

JsonValue SavedRecords() {
    JsonValue records;
    EXPECT_TRUE(ReadJson(Utils::ReadFromLocal("unfulfilled_payments", "{}"), records));
    return records;
}

}

TEST_F(PurchaseTest, TheSheetWaitsForThePlayerAndPaysOrCancels) {
    OpenShop();
    Play("server billing ask", "option buy 102", "until window Shop/UIPaymentSheet", "run 40",
         "expect texts has $4.99");
    EXPECT_EQ(WriteJson(SavedRecords()),
              R"({"gems_420":{"PaymentId":"pay-1","ProductId":"gems_420","TransactionId":"","Status":0,"Receipt":"",)"
              R"("UserData":"102","pending":false}})");
    Play("tap Shop/UIPaymentSheet Root/Pay");
    ExpectSettled(420, 1);
    EXPECT_EQ(SavedRecords().Count(), 0u);
    EXPECT_EQ(SavedCommon().revenueUSDCents, 499u);
    EXPECT_FLOAT_EQ(SavedHome().payMaxAmount, 4.99f);
    EXPECT_EQ(Preferences::GetInt("RFMWeight"), 2);

    Play("run 1", "option buy 102", "until window Shop/UIPaymentSheet", "run 0.5", "back", "until paying = false");
    ExpectNotice("UI_purchase_failed_desc_05");
    ExpectSettled(420, 1);
}

TEST_F(PurchaseTest, WhatIsNotChargedBringsNothingButAWord) {
    const std::pair<const char*, const char*> cases[] = {{"server billing cancel", "UI_purchase_failed_desc_05"},
                                                         {"server billing decline", "UI_purchase_declined"},
                                                         {"server billing hang", "UI_purchase_no_answer"},
                                                         {"server billing forge", "UI_purchase_refused"},
                                                         {"server offline on", "UI_cannot_connect_to_google_play"}};
    OpenShop();
    for (const auto& [fault, word] : cases) {
        SCOPED_TRACE(fault);
        Play(fault);
        Buy(SmallPack);
        ExpectNotice(word);
        ExpectSettled(0, 0);
    }
    Play("server offline off", "server billing accept", "run 1.1");
    Buy(SmallPack);
    ExpectSettled(80, 1);
}

TEST_F(PurchaseTest, AServerThatFailsOnlyDelaysTheGoods) {
    const Local::Fault faults[] = {{.path = VerifyPath, .delayMs = 200},
                                   {.path = VerifyPath, .loseAnswer = true},
                                   {.path = VerifyPath, .times = 4, .loseAnswer = true},
                                   {.path = VerifyPath, .times = 4, .status = 503},
                                   {.path = FulfillPath, .refuse = true},
                                   {.path = FulfillPath, .loseAnswer = true}};
    OpenShop();
    int bought = 0;
    for (const Local::Fault& fault : faults) {
        SCOPED_TRACE(++bought);
        Server().Add(fault);
        Buy(SmallPack);
        if (fault.times == 4) {
            ExpectNotice("UI_purchase_delayed");
            EXPECT_EQ(Gems(), 80 * (bought - 1));
            EXPECT_EQ(Unconfirmed(), 1);
        }
        RunUntil([] { return SavedRecords().Count() == 0; });
        ExpectSettled(80 * bought, bought);
    }
    EXPECT_EQ(SavedCommon().revenueCount, 6u);
}

TEST_F(PurchaseTest, WhoeverHasPaidIsNotLeftWaitingWithoutAWord) {
    OpenShop();
    Server().Add({.path = VerifyPath, .delayMs = 45'000});
    Play("server billing ask", "option buy 101", "until window Shop/UIPaymentSheet", "run 40",
         "tap Shop/UIPaymentSheet Root/Pay", "run 29");
    EXPECT_TRUE(WaitingManager::IsOpen());
    Run(2);
    ExpectNotice("UI_purchase_delayed");
    EXPECT_EQ(Gems(), 0);
    ExpectSettled(80, 1);
}

TEST_F(PurchaseTest, TheButtonOfAnUnfinishedPurchaseFinishesItAndChargesNothing) {
    OpenShop();
    Server().Add({.path = VerifyPath, .times = 4, .error = 68});
    Buy(SmallPack);
    ExpectNotice("UI_purchase_delayed");
    EXPECT_EQ(Server().CountRequests(VerifyPath), 4);
    Buy(SmallPack);
    ExpectSettled(80, 1);
}

TEST_F(PurchaseTest, ARefusedReceiptIsTriedAgainAndRefundedInTheEnd) {
    OpenShop();
    Play("server refuse-receipt 66");
    Buy(SmallPack);
    ExpectNotice("UI_purchase_refused");
    EXPECT_EQ(Server().CountRequests(VerifyPath), 1);
    EXPECT_EQ(Server().CountRequests(FulfillPath), 1);
    EXPECT_EQ(Gems(), 0);
    Restart();
    ExpectSettled(80, 1);

    // The server had verified it, and its answer was lost. The next press takes the old charge up.
    Server().Add({.path = VerifyPath, .loseAnswer = true});
    Play("server refuse-receipt 64");
    Buy(SmallPack);
    ExpectNotice("UI_purchase_refused");
    Buy(SmallPack);
    ExpectSettled(160, 2);

    Play("server refuse-receipt 66");
    Buy(SmallPack);
    Play("clock +260000");
    ExpectSettled(160, 2);
}

TEST_F(PurchaseTest, ReportsThatComeTwiceOrLateAreDeliveredOnce) {
    OpenShop();
    Play("server billing twice");
    Buy(SmallPack);
    Run(2);
    ExpectSettled(80, 1);

    // The late report arrives while the sheet of another purchase is open.
    Play("server billing late");
    Buy(SmallPack);
    ExpectNotice("UI_purchase_no_answer");
    Play("server billing ask", "option buy 102", "option buy 103", "run 40");
    EXPECT_EQ(Gems(), 80);
    Play("tap Shop/UIPaymentSheet Root/Pay");
    ExpectSettled(80 + 80 + 420, 3);

    // The notice that says "it will arrive" does not cover what has arrived.
    Play("server billing late");
    Buy(SmallPack);
    Run(0.3);
    EXPECT_TRUE(IsOpen(UINameConst::UINotice));
    ExpectSettled(660, 4);
    Run(0.5);
    EXPECT_FALSE(IsOpen(UINameConst::UINotice));
}

TEST_F(PurchaseTest, ALateRefusalTakesThePlaceOfTheNoticeThatTheGoodsWillArrive) {
    OpenShop();
    Play("server billing late", "server refuse-receipt 66");
    Buy(SmallPack);
    RunUntil([] { return Server().CountRequests(VerifyPath) > 0; });
    Run(1);
    ExpectNotice("UI_purchase_refused");
}

TEST_F(PurchaseTest, ChargesSurviveMidnightAndTheLossOfTheirRecords) {
    OpenShop();
    Server().Add({.path = VerifyPath, .times = -1, .loseAnswer = true});
    for (int pack : {SmallPack, MiddlePack}) {
        Buy(pack);
        ExpectNotice("UI_purchase_delayed");
    }
    Preferences::Delete("unfulfilled_payments");
    Clock::Shift(86'400'000);
    Restart();
    ExpectSettled(500, 2);
    Restart();
    ExpectSettled(500, 2);
}

// The game ends after a charge, while the disk still has the record of the product's purchase before.
TEST_F(PurchaseTest, TheRecordOfAnEarlierPurchaseDoesNotHoldUpACharge) {
    OpenShop();
    for (int pack : {MiddlePack, SmallPack}) {
        Server().Add({.path = FulfillPath, .loseAnswer = true});
        Buy(pack);
    }
    const std::string staleRecords = WriteJson(SavedRecords());
    Server().Add({.path = VerifyPath, .times = -1, .status = 503});
    Buy(SmallPack);
    ExpectNotice("UI_purchase_delayed");
    Utils::SaveToLocal("unfulfilled_payments", staleRecords);
    Restart();
    ExpectSettled(580, 3);
}

TEST_F(PurchaseTest, UnansweredUploadsNeverPutAnOlderSaveOverAPurchase) {
    OpenShop();
    Server().Add({.path = "PUT /api/profile", .status = 503});
    Server().Add({.path = "PUT /api/profile", .loseAnswer = true});
    for (int bought = 1; bought <= 4; ++bought) {
        Buy(SmallPack);
        Run(0.3);
        ExpectSettled(80 * bought, bought);
        EXPECT_FALSE(StorageManager::Instance().IsInConflict());
    }
}

TEST_F(PurchaseTest, APurchaseStaysPendingWhileTheSaveCannotBeWritten) {
    OpenShop();
    ExpectError("player.save");
    const std::string save = Files::Join(Files::DataFolder(), "player.save");
    WaitForWorkers();
    Files::Delete(save);
    Files::Write(save + "/in-the-way", "x");
    Buy(SmallPack);
    EXPECT_EQ(Gems(), 80);
    EXPECT_EQ(Unconfirmed(), 1);
    WaitForWorkers();
    Files::Delete(save);
    ExpectSettled(80, 1);
}

TEST_F(PurchaseTest, AFailureOfAnotherProductFromAnotherThreadEndsNothing) {
    OpenShop();
    Play("server billing ask", "option buy 101", "until window Shop/UIPaymentSheet");
    std::thread([&manager = Purchases()] {
        manager.OnPurchaseFailed({.id = "gems_900"}, StoreFailureReason::PaymentDeclined);
    }).join();
    Play("run 0.5", "tap Shop/UIPaymentSheet Root/Pay");
    EXPECT_TRUE(Store().IsPaying());
    ExpectSettled(80, 1);
}

TEST_F(PurchaseTest, AStoreThatCannotStartIsAskedAgain) {
    DesktopBilling::Instance().SetAvailable(false);
    OpenShop();
    EXPECT_EQ(Store().GetPrice(SmallPack), "$0.99");
    EXPECT_FALSE(Purchases().GetOwnedProducts());
    Buy(SmallPack);
    ExpectNotice("UI_cannot_connect_to_google_play");
    EXPECT_EQ(Server().CountRequests(PreparePath), 0);
    Play("server billing on", "run 5.1");
    Buy(SmallPack);
    ExpectSettled(80, 1);
}

TEST_F(PurchaseTest, RestoringKeepsWhatItFoundWhenOneRequestFails) {
    OpenShop();
    Play("option restore");
    ExpectNotice("UI_store_common_restore_purchase_notice1");
    Buy(NoAds);
    Buy(9000);
    EXPECT_TRUE(Purchases().HasOwnedProduct("no_ads"));
    SavedHome().shopData->gotNoAds = false;
    int gems = Gems();
    Server().Add({.path = "/api/payment/check_subscription", .status = 500});
    Play("option restore", "until no-ads = true");
    EXPECT_FALSE(Purchases().DidCheckSubscribeState());
    EXPECT_EQ(Gems(), gems);
}

TEST(Receipts, OnlyKnownFormsTellOfSubscriptions) {
    auto google = [](const char* developerPayload) {
        JsonValue purchase, payload, receipt;
        purchase.Set("developerPayload", developerPayload);
        payload.Set("json", WriteJson(purchase));
        receipt.Set("Store", "GooglePlay");
        receipt.Set("Payload", WriteJson(payload));
        return WriteJson(receipt);
    };
    const std::pair<std::string, bool> cases[] = {
        {google(R"({"is_free_trial":false,"has_introductory_price_trial":false})"), true},
        {google(R"({"is_free_trial":false})"), false},
        {R"({"Store":"AppleAppStore","Payload":"x"})", true},
        {R"({"Store":"AppleAppStore"})", false},
        {R"({"Store":"Elsewhere","Payload":"x"})", false},
        {"", false}};
    for (const auto& [receipt, isReadable] : cases)
        EXPECT_EQ(IAPManager::CheckIfProductIsAvailableForSubscriptionManager(receipt), isReadable) << receipt;
}

TEST(Prices, FollowTheStoresCurrency) {
    IAPUtils::TakeCurrency({.localizedPrice = 120, .localizedPriceString = "120 ¥ ", .isoCurrencyCode = "JPY"});
    EXPECT_EQ(IAPUtils::GetLocalizedPriceString(20), "¥1,949.48");
    IAPUtils::TakeCurrency({.localizedPrice = 1, .localizedPriceString = "¤1.00", .isoCurrencyCode = "XXX"});
    EXPECT_EQ(IAPUtils::GetLocalizedPrice(1), 1);
}

}
