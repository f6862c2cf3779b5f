#pragma once
// Base of tests that buy: the real game on its board, logged in to the local servers, with a store that accepts.
#include <gmock/gmock.h>

#include "ExpectError.h"
#include "GameTest.h"
#include "debug/servers/LocalServers.h"
#include "local/Services.h"
#include "platform/data/Json.h"
#include "platform/device/DesktopBilling.h"
#include "sdk/account/AccountManager.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Shop.h"
#include "services/localization/LocalizationManager.h"
#include "store/model/StoreModel.h"
#include "store/purchases/IAPManager.h"
#include "ui/dialogs/WaitingManager.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

class PurchaseTest : public GameTest {
protected:
    static constexpr int SmallPack = 101, MiddlePack = 102, NoAds = 99;

    static StoreModel& Store() { return StoreModel::Instance(); }
    static IAPManager& Purchases() { return IAPManager::Instance(); }
    static Local::Services& Server() { return LocalServers::Get(); }
    static int Gems() { return Show("gems").As<int>(); }
    static int Charges() { return static_cast<int>(Show("charges").Count()); }
    static int Unconfirmed() { return Show("unconfirmed").As<int>(); }

    void OpenShop() {
        StartGame(Network::LocalServers);
        GoToBoard();
        AwaitLogin();
        Play("option gems 0");
    }
    void Restart() {
        RestartGame();
        AwaitLogin();
    }
    void AwaitLogin() {
        RunUntil([] { return Server().CountRequests("/api/payment/unfulfilled") > 0; });
        Run(0.2);
        Play("server billing accept");
    }
    template <class Condition>
    void RunUntil(Condition condition) {
        for (int step = 0; step < 1500 && !condition(); ++step) Run(0.05);
        ASSERT_TRUE(condition());
    }

    void Buy(int shopId) {
        Store().Purchase(shopId);
        Play("until paying = false 60");
    }
    // Checks that the notice shows this text, and closes it.
    void ExpectNotice(std::string_view key) {
        Run(0.3);
        EXPECT_THAT(WriteJson(Show("texts")), testing::HasSubstr(Localized(key)));
        EXPECT_FALSE(WaitingManager::IsOpen());
        EXPECT_FALSE(Store().IsPaying());
        UIManager::Instance().CloseWindow(UINameConst::UINotice, CloseMode::Destroy);
    }
    void ExpectSettled(int gems, int charges) {
        RunUntil([&] { return Gems() >= gems && Unconfirmed() == 0 && !Purchases().IsPurchaseInProgress(); });
        EXPECT_EQ(Gems(), gems);
        EXPECT_EQ(Charges(), charges);
    }
};

}
