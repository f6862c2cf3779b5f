// A player deletes the account, or thinks better of it, whatever the network does meanwhile.
#include "GameTest.h"
#include "debug/servers/LocalServers.h"
#include "local/Services.h"
#include "platform/App.h"
#include "platform/data/Preferences.h"
#include "platform/device/Notifications.h"
#include "platform/widgets/Text.h"
#include "protocol/error_code.pb.h"
#include "sdk/account/AccountManager.h"
#include "sdk/storage/SaveComparison.h"
#include "sdk/storage/records/Common.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

class AccountDeletionTest : public GameTest {
protected:
    static constexpr auto warning = UINameConst::UIPopupDeleteArchive1, question = UINameConst::UIPopupDeleteArchive2;
    static constexpr auto request = "/api/account/confirm_delete";

    void TypeTheCode() {
        Play("option level 9", "option open Home/UIPopupDeleteArchive1", "expect texts has Yes(9s)", "run 8");
        Tap(warning, "Root/ConfirmButton");
        Run(1);
        Tap(warning, "Root/ConfirmButton");
        Run(0.6);

        std::string prompt = Find(question, "Root/Text").Get<Text>()->GetText();
        std::string code = prompt.substr(prompt.find_first_of("123456789"), 4);
        Tap(question, "Root/InputField");
        Play("type " + code.substr(0, 3), "expect nodes Home/UIPopupDeleteArchive2 has GreyText",
             "type " + code.substr(3));
    }
    void Confirm() { Tap(question, "Root/ConfirmButton"); }
    void StartAndConfirm(const Local::Fault& fault) {
        StartGame(Network::LocalServers);
        TypeTheCode();
        LocalServers::Get().Add(fault);
        Confirm();
    }
    void ExpectADeletedAccount() {
        EXPECT_TRUE(App::QuitRequested());
        EXPECT_FALSE(AccountManager::Instance().HasLogin());
        QuitGame();
        EXPECT_TRUE(Notifications::Scheduled().empty()) << "nobody is called back";
        RestartGame();
        EXPECT_EQ(Show("level").As<int>(), 1);
        EXPECT_GT(Show("energy").As<int>(), 0);
    }
    void ExpectAnotherRunWithTheAccount() {
        Play("run 100");
        EXPECT_FALSE(App::QuitRequested());
        RestartGame();
        Play("run 100");
        EXPECT_FALSE(App::QuitRequested());
        EXPECT_EQ(Show("level").As<int>(), 9);
        EXPECT_EQ(LocalServers::Get().CountRequests(request), 0);  // by the new run
    }
    // A new one, since the server has deleted the old one.
    void ExpectTheProgressWithAnotherAccount(uint64_t before) {
        Play("until window Common/UIPopupNotice 60", "expect texts has now belongs to a new one");
        Tap(UINameConst::UINotice, "Root/ButtonGroup/ButtonNew");
        Run(100);
        EXPECT_TRUE(SaveComparison::IsDone());
        EXPECT_NE(Player(), before);
        ExpectAnotherRunWithTheAccount();
    }
    static uint64_t Player() { return SavedCommon().playerId; }
};

}

TEST_F(AccountDeletionTest, TheAccountGoesAfterTheCountdownAndTheCode) {
    StartAndConfirm({.path = "nothing"});
    Run(3);
    ExpectADeletedAccount();
}

TEST_F(AccountDeletionTest, TheNextPlayerIsNotSignedInWithTheSocialAccountOfTheLast) {
    StartGame(Network::LocalServers);
    Play("server sign-in accept", "option open Home/UIPopupSet", "run 1",
         "tap Home/UIPopupSet Root/BGGroup/BG/MiddleButtonGroup/FacebookButton", "run 3");
    EXPECT_TRUE(AccountManager::Instance().HasBindFacebook());
    Play("option close Home/UIPopupSet", "run 1");
    TypeTheCode();
    Confirm();
    Run(3);
    ExpectADeletedAccount();
    Play("server sign-in ask", "option open Home/UIPopupSet", "run 1",
         "tap Home/UIPopupSet Root/BGGroup/BG/MiddleButtonGroup/FacebookButton", "until window Device/UIDeviceSheet 5");
}

TEST_F(AccountDeletionTest, ALostAnswerIsFoundOutByTheSave) {
    StartAndConfirm({.path = request, .loseAnswer = true});
    Run(10);
    ExpectADeletedAccount();
}

TEST_F(AccountDeletionTest, WhateverTheServerDidNotDoCanBeTriedAgainOrLeft) {
    const std::pair<const char*, Local::Fault> cases[] = {
        {"maintenance", {.path = request, .error = Protocol::SERVER_MAINTAINING_ERROR}},
        {"status", {.path = request, .status = 503}},
        {"lost on the way there", {.path = request, .refuse = true}},
    };
    StartGame(Network::LocalServers);
    TypeTheCode();
    for (const auto& [name, fault] : cases) {
        SCOPED_TRACE(name);
        LocalServers::Get().Add(fault);
        Confirm();
        Play("run 1", "expect nodes Home/UIPopupDeleteArchive2 has RedText");
        EXPECT_FALSE(App::QuitRequested());
    }
    EXPECT_EQ(LocalServers::Get().CountRequests(request), 3);
    Tap(question, "Root/CancellationButton");
    ExpectAnotherRunWithTheAccount();
}

TEST_F(AccountDeletionTest, NobodyIsAskedWithoutANetwork) {
    StartGame(Network::LocalServers);
    TypeTheCode();
    Play("server offline on", "run 2");
    Confirm();
    Play("run 1", "expect nodes Home/UIPopupDeleteArchive2 has RedText", "expect texts has We cannot reach", "run 3",
         "back", "server offline off");
    ExpectAnotherRunWithTheAccount();
}

TEST_F(AccountDeletionTest, WhoGivesUpWhileTheServerIsSilentKeepsTheAccount) {
    StartAndConfirm({.times = -1, .status = 503});
    Play("run 5", "expect texts has Waiting for the server");
    Tap(question, "Root/CancellationButton");
    Play("run 60", "expect windows = [\"Home/UIHomeMain\",\"Common/UICurrencyGroup\"]", "server well");
    ExpectAnotherRunWithTheAccount();
}

TEST_F(AccountDeletionTest, WhoGivesUpTooLateKeepsTheProgress) {
    StartAndConfirm({.path = request, .delayMs = 5000});
    const uint64_t player = Player();
    Run(1);
    Tap(question, "Root/ButtonClose");
    ExpectTheProgressWithAnotherAccount(player);
}

TEST_F(AccountDeletionTest, ALostAnswerCostsTheNextRunNothing) {
    for (bool isGone : {false, true}) {
        SCOPED_TRACE(isGone);
        StartAndConfirm({.path = request, .times = -1, .refuse = !isGone, .loseAnswer = isGone});
        const uint64_t player = Player();
        KillGame();
        RestartKilledGame();
        isGone ? ExpectTheProgressWithAnotherAccount(player) : ExpectAnotherRunWithTheAccount();
        QuitGame();
    }
}

TEST_F(AccountDeletionTest, ADeletedAccountWhoseLoginIsRefusedCostsNoProgress) {
    StartAndConfirm({.path = request, .times = -1, .loseAnswer = true});
    QuitGame();
    Preferences::Delete("refreshToken");
    Preferences::Delete("token");
    StartGame(Network::LocalServers);
    ExpectAnotherRunWithTheAccount();
}

TEST_F(AccountDeletionTest, AKillWhileThePlayerIsForgottenChangesNothing) {
    StartGame(Network::LocalServers);
    Play("option level 9", "run 6");
    Preferences::SetText("AccountDeletion", "gone");
    RestartGame();
    EXPECT_EQ(Show("level").As<int>(), 1);
    RestartGame();
    EXPECT_EQ(Show("level").As<int>(), 1);
}
