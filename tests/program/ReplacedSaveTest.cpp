#include <map>

#include "GameTest.h"
#include "debug/servers/LocalServers.h"
#include "framework/DebugEntries.h"
#include "game/post/MailDataModel.h"
#include "local/Services.h"
#include "protocol/AnalyticsNames.h"
#include "protocol/profile.pb.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/storage/records/Common.h"
#include "services/analytics/GameBIManager.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

// Support has replaced the server's copy while the game was closed. What the player buys and claims before the game has
// heard of that must not end up in the save that is thrown away.
class ReplacedSaveTest : public GameTest {
protected:
    void BuyAndClaim(int secondsUntilTheGameHears) {
        StartGame(Network::LocalServers);
        Play("option board", "option level 20", "run 95");
        Protocol::Profile copy;
        const uint64_t player = SavedCommon().playerId;
        ASSERT_TRUE(LocalServers::Get().Find(player, copy));
        copy.set_version(copy.version() + 10);
        copy.set_force(true);
        QuitGame();
        Launch(Network::LocalServers);
        LocalServers::Get().Replace(player, copy);
        LocalServers::Get().Add({.path = "/api/profile", .delayMs = secondsUntilTheGameHears * 1000});

        GameBIManager::Instance().itemChangeSent.Add(
            Unowned([&](int, int64_t amount, int64_t, const ItemChangeReasonArgs& why) {
                if (why.reason == Protocol::ITEM_CHANGE_REASON_IAP) gained["gems"] += amount;
                if (why.reason == Protocol::ITEM_CHANGE_REASON_EMAIL_READ) ++gained[why.data1];
            }));
        EventManager::Subscribe<ProfileReplacedEvent>(Unowned([&](const ProfileReplacedEvent&) { gained.clear(); }));

        Play("option home", "server billing accept", "option buy 102", "option coupon HARVEST", "option fetch-mail",
             "run 1");
        MailDataModel::Instance().ClaimMail("welcome");
        try {
            Play("option play 40");
        } catch (const ScriptFailure&) {  // the simple player stops when the save is replaced
        }
        Play("run 1");
        if (IsOpen(UINameConst::UINotice)) Play("tap Common/UIPopupNotice Root/ButtonGroup/ButtonNew", "run 1");
        Play("option home", "until unconfirmed = 0 130", "option fetch-mail", "run 1");
        MailDataModel::Instance().ClaimMail("welcome");
        Play("run 40");
        EXPECT_EQ(gained["gems"], 420);
        for (const char* gift : {"welcome", "HARVEST"}) EXPECT_EQ(gained[gift], 2) << gift << ": gems and energy";
    }

    std::map<std::string, int64_t> gained;  // since the save was replaced
};

}

TEST_F(ReplacedSaveTest, WhatIsBoughtAtOnceArrives) {
    BuyAndClaim(0);
}

TEST_F(ReplacedSaveTest, WhatIsBoughtBeforeTheServerHasAnsweredArrives) {
    BuyAndClaim(20);
}
