#include "sdk/account/AccountManager.h"

#include "protocol/account.pb.h"
#include "protocol/bi.pb.h"
#include "protocol/error_code.pb.h"
#include "protocol/mail.pb.h"
#include "protocol/profile.pb.h"
#include "sdk/ServerTest.h"
#include "sdk/api/BIManager.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/SaveComparison.h"
#include "sdk/storage/SaveFile.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Profile.h"

using namespace Sdk;

namespace {

class AccountManagerTest : public ServerTest {
protected:
    static AccountManager& Account() { return AccountManager::Instance(); }
    static auto& Level() { return SavedHome().level; }

    // Runs an operation to its end: what it called back with, -1 when it never did.
    template <class Operation>
    static int Result(Operation operation) {
        int result = -1;
        operation([&](auto value, auto...) { result = static_cast<int>(value); });
        Until([&] { return result >= 0; });
        return result;
    }
    static int Login() {
        return Result([](auto done) { Account().Login(Platform::Unowned([=](bool success) { done(success); })); });
    }
    // An error number of the server, 0 when all went well.
    static int ListMails() {
        return Result([](auto done) {
            APIManager::Instance().Send<Protocol::CListMail, Protocol::SListMail>(
                {}, Platform::Unowned([=](const auto&) { done(0); }),
                Platform::Unowned([=](Protocol::ErrorCode error, const std::string&, const auto*) { done(error); }));
        });
    }
};

TEST_F(AccountManagerTest, ANewPlayerIsKnownAgainAfterARestart) {
    EXPECT_EQ(Account().Status(), LoginStatus::Logout);
    EXPECT_EQ(ListMails(), Protocol::TOKEN_EXPIRE_ERROR);

    Level() = 7;
    SavedCommon().deviceModel = "MedBook\xAE";  // no UTF-8, which nothing sent to the server may contain
    EXPECT_EQ(Login(), 1);
    uint64_t player = SavedCommon().playerId;
    Protocol::Profile copy;
    EXPECT_TRUE(services.Find(player, copy));
    EXPECT_NE(copy.json().find("\"level\":7"), std::string::npos);

    Start("phone");
    EXPECT_TRUE(Account().HasLogin());
    EXPECT_EQ(ListMails(), 0);
    EXPECT_EQ(SavedCommon().playerId, player);
    // The tokens are nobody else's business.
    EXPECT_EQ(Platform::Preferences::GetText("token").find(Account().Token()), std::string::npos);
}

TEST_F(AccountManagerTest, WithoutANetworkTheGameLogsInLater) {
    ExpectError("login failed");
    services.SetOnline(false);
    EXPECT_EQ(Login(), 0);
    services.SetOnline(true);
    double waited = 0;
    EXPECT_TRUE(Until([&] { return waited += 0.5, Account().HasLogin(); }, 0.5));
    EXPECT_GT(waited, 29);
}

TEST_F(AccountManagerTest, ASilentServerHoldsUpTheFirstStartOnly) {
    ASSERT_EQ(Login(), 1);
    auto secondsOfStart = [this] {
        Start("phone");
        const double begin = Platform::Clock::RealTime();
        EXPECT_EQ(Login(), 1);
        return Platform::Clock::RealTime() - begin;
    };
    EXPECT_LT(secondsOfStart(), 0.5);
    services.Add({.path = "/api/profile", .times = -1, .delayMs = 60'000});
    EXPECT_NEAR(secondsOfStart(), 3, 0.1);
    for (int start = 0; start < 3; ++start) EXPECT_LT(secondsOfStart(), 0.5);

    services.ClearFaults();
    secondsOfStart();
    services.Add({.path = "/api/profile", .delayMs = 2000});
    EXPECT_NEAR(secondsOfStart(), 2, 0.1) << "the server is there again, and worth waiting for";
}

TEST_F(AccountManagerTest, ASlowRenewalIsNoFailedLogin) {
    ASSERT_EQ(Login(), 1);
    for (int delay : {2000, 8000}) {
        Platform::Clock::Shift(48 * 3600 * 1000);
        Start("phone");
        services.Add({.path = "/api/account/login", .delayMs = delay});
        ASSERT_TRUE(Until([] { return Account().Status() == LoginStatus::LoginLocking; }));
        const double begin = Platform::Clock::RealTime();
        EXPECT_EQ(Login(), 1);
        EXPECT_NEAR(Platform::Clock::RealTime() - begin, std::min(delay, 3000) / 1000.0, 0.1);
        EXPECT_TRUE(Until([] { return Account().HasLogin(); }));
    }
}

TEST_F(AccountManagerTest, AnExpiredLoginKeepsNobodyOutWhoStartsWithoutANetwork) {
    ASSERT_EQ(Login(), 1);
    ASSERT_EQ(ListMails(), 0);  // nothing is on its way any more
    Platform::Clock::Shift(48 * 3600 * 1000);
    services.SetOnline(false);
    ExpectError("login failed");
    Start("phone");
    ASSERT_TRUE(Until([] { return Account().Status() == LoginStatus::Logout; }));  // the renewal has failed
    EXPECT_EQ(Login(), 1);
    services.SetOnline(true);
    EXPECT_TRUE(Until([] { return Account().HasLogin(); }, 0.5));
}

TEST_F(AccountManagerTest, AnExpiredTokenIsRenewedAndRequestsWaitForIt) {
    ASSERT_EQ(Login(), 1);
    services.ExpireTokens();
    EXPECT_EQ(ListMails(), Protocol::TOKEN_EXPIRE_ERROR);
    EXPECT_EQ(ListMails(), 0);

    // Expired during a break: the request never meets the server's refusal.
    Platform::Clock::PassPaused(25 * 3600);
    services.ExpireTokens();
    EXPECT_EQ(ListMails(), 0);

    // Expired by the device's clock while the program was off.
    Platform::Clock::Shift(48 * 3600 * 1000);
    Start("phone");
    EXPECT_EQ(Account().Status(), LoginStatus::TokenExpired);
    EXPECT_EQ(ListMails(), 0);
}

TEST_F(AccountManagerTest, ALateRefusalOfTheOldTokenDoesNotEndTheNewLogin) {
    ASSERT_EQ(Login(), 1);
    for (int refusal : {Protocol::TOKEN_EXPIRE_ERROR, Protocol::REFRESH_TOKEN_EXPIRE_ERROR}) {
        services.Add({.path = "/api/mail", .delayMs = 3000, .error = refusal});
        int answer = -1;
        APIManager::Instance().Send<Protocol::CListMail, Protocol::SListMail>(
            {}, nullptr,
            Platform::Unowned([&](Protocol::ErrorCode error, const std::string&, const auto*) { answer = error; }));
        Frame();
        Account().OnTokenExpire();
        ASSERT_TRUE(Until([] { return Account().HasLogin(); }));
        const std::string token = Account().Token();
        ASSERT_TRUE(Until([&] { return answer >= 0; }));
        EXPECT_EQ(answer, refusal);
        EXPECT_EQ(Account().Token(), token);
        EXPECT_TRUE(Account().HasLogin());
    }
}

TEST_F(AccountManagerTest, ALostRenewalIsNoLoginOnAnotherDevice) {
    ExpectError("login failed");
    ASSERT_EQ(Login(), 1);
    int notices = 0;
    EventManager::Subscribe<AccountLoginOtherDeviceEvent>({&Account(), [&](const auto&) { notices++; }});
    const std::string first = Account().RefreshToken();
    services.Add({.path = "/api/account/login", .loseAnswer = true});
    Account().OnTokenExpire();
    ASSERT_TRUE(Until([] { return Account().Status() == LoginStatus::Logout; }));
    ASSERT_TRUE(Until([] { return Account().HasLogin(); }, 0.5));
    EXPECT_EQ(notices, 0);
    EXPECT_EQ(ListMails(), 0);

    // Once the new token was used, the old one is worth nothing.
    Protocol::CLogin request;
    request.set_refresh_token(first);
    int error = -1;
    APIManager::Instance().Send<Protocol::CLogin, Protocol::SLogin>(
        request, Platform::Unowned([&](const auto&) { error = 0; }),
        Platform::Unowned([&](Protocol::ErrorCode code, const std::string&, const auto*) { error = code; }));
    ASSERT_TRUE(Until([&] { return error >= 0; }));
    EXPECT_EQ(error, Protocol::REFRESH_TOKEN_EXPIRE_ERROR);
}

TEST_F(AccountManagerTest, ASecondLoginDoesNotDisturbTheFirst) {
    int first = -1, second = -1;
    Account().Login(Platform::Unowned([&](bool success) { first = success; }));
    Account().Login(Platform::Unowned([&](bool success) { second = success; }));
    EXPECT_EQ(second, 0);
    EXPECT_TRUE(Until([&] { return first >= 0; }));
    EXPECT_EQ(first, 1);
    EXPECT_EQ(services.CountRequests("/api/account/login"), 1);
}

TEST_F(AccountManagerTest, ThePlayerGoesOnWithTheSameAccountOnAnotherDevice) {
    ExpectError("send address failure");
    ExpectError("RefreshTokenExpireError");
    const std::string address = "ann@orchard.example";
    auto sendCode = [&] {
        return Result([&](auto done) {
            Account().EmailAccountC2SSendAddress(address, Platform::Unowned([=](bool, int error) { done(error); }));
        });
    };
    auto bind = [&](const std::string& code) {
        return Result([&](auto done) {
            Account().EmailAccountBindEmailVerify(address, code,
                                                  Platform::Unowned([=](bool, int error) { done(error); }));
        });
    };
    Level() = 12;
    ASSERT_EQ(Login(), 1);
    uint64_t player = SavedCommon().playerId;
    ASSERT_EQ(sendCode(), 0);
    EXPECT_EQ(bind("wrong"), Protocol::EMAIL_VERIFY_ERROR);
    EXPECT_EQ(bind(services.MailedCode(address)), 0);
    EXPECT_TRUE(Account().HasBindEmail());
    ASSERT_EQ(sendCode(), 0);

    // The tablet has a player of its own so far. Its state and the account's differ: somebody has to choose.
    Start("tablet");
    ASSERT_EQ(Login(), 1);
    EXPECT_NE(SavedCommon().playerId, player);
    EXPECT_EQ(sendCode(), Protocol::EMAIL_ALREADY_BINDED_ERROR);
    Level() = 3;
    Account().Clear();
    EventManager::Subscribe<ProfileConflictEvent>({&Account(), [](const ProfileConflictEvent& conflict) {
                                                       StorageManager::Instance().ResolveProfileConfict(
                                                           conflict.serverProfile, true);
                                                   }});
    EXPECT_EQ(Result([&](auto done) {
                  Account().LoginWithEmailAndVerifyCode(address, services.MailedCode(address),
                                                        Platform::Unowned([=](bool success) { done(success); }));
              }),
              1);
    EXPECT_EQ(SavedCommon().playerId, player);
    EXPECT_EQ(Level(), 12);

    // The phone learns that it is no longer the player's device.
    Start("phone");
    int events = 0;
    EventManager::Subscribe<AccountLoginOtherDeviceEvent>({&Account(), [&](const auto&) { events++; }});
    EXPECT_EQ(ListMails(), Protocol::TOKEN_EXPIRE_ERROR);
    EXPECT_TRUE(Until([&] { return events == 1; }));
    EXPECT_EQ(Account().Status(), LoginStatus::Logout);
}

// The network vouches for whoever is signed in; the server reads "id|name|e-mail" from the token.
struct SocialNetwork : FacebookSignIn {
    Answer next;
    void Login(Platform::Callback<const Answer&> onEnd) override { onEnd(next); }
    void LogOut(Platform::Callback<bool> onEnd) override { onEnd(true); }
};

TEST_F(AccountManagerTest, ALoginWithoutATokenIsNone) {
    ExpectError("no usable token");
    services.Add({.path = "/api/account/login", .error = -1});  // a success with an empty body
    EXPECT_EQ(Login(), 0);
    EXPECT_EQ(Account().Status(), LoginStatus::Logout);
}

TEST_F(AccountManagerTest, TheSocialTokenIsConfirmedAgainWhileThePreferenceAsksForIt) {
    SocialNetwork network;
    network.Use();
    ASSERT_EQ(Login(), 1);
    Platform::Preferences::SetInt("FBAccessTokenReauth", 1);
    EXPECT_EQ(Login(), 0);
    network.next = {SignInService::Answer::End::Success, "77|Ann"};
    EXPECT_EQ(Login(), 1);
    EXPECT_EQ(Account().GetFacebookId(), "77");
    EXPECT_EQ(Platform::Preferences::GetInt("FBAccessTokenReauth"), 0);
}

TEST_F(AccountManagerTest, ARequestThatWaitsForALoginGoesOutForNobodyElse) {
    SocialNetwork network;
    network.Use();
    ASSERT_EQ(Login(), 1);
    const uint64_t player = SavedCommon().playerId;
    Account().OnTokenExpire();
    int error = -1;
    APIManager::Instance().Send<Protocol::CListMail, Protocol::SListMail>(
        {}, Platform::Unowned([&](const auto&) { error = 0; }),
        Platform::Unowned([&](Protocol::ErrorCode code, const std::string&, const auto*) { error = code; }));
    Account().Clear();
    network.next = {SignInService::Answer::End::Success, "77|Ann"};
    Account().BindFacebook(nullptr);
    ASSERT_TRUE(Until([&] { return error >= 0; }));
    EXPECT_NE(SavedCommon().playerId, player);
    EXPECT_EQ(error, Protocol::TOKEN_EXPIRE_ERROR);
    EXPECT_EQ(services.CountRequests("/api/mail"), 0);
}

TEST_F(AccountManagerTest, WhatAPlayerDidIsReportedAsTheirsThoughAnotherSignsIn) {
    SocialNetwork network;
    network.Use();
    ASSERT_EQ(Login(), 1);
    const uint64_t player = SavedCommon().playerId;
    BIManager::Instance().SendDebugEvent({{"bought", "gems"}});
    Account().Clear();
    network.next = {SignInService::Answer::End::Success, "77|Ann"};
    Account().BindFacebook(nullptr);
    ASSERT_TRUE(Until([&] { return SavedCommon().playerId != player && !services.Events().empty(); }));
    int reported = 0;
    for (const Protocol::BiEvent& event : services.Events()) {
        Protocol::BiEventCommon what;
        if (!what.ParseFromString(event.payload()) || !what.has_debug_event()) continue;
        EXPECT_EQ(event.common().player_id(), player);
        ++reported;
    }
    EXPECT_EQ(reported, 1);
}

TEST_F(AccountManagerTest, ASocialAccountLeadsBackToItsPlayer) {
    ExpectError("FacebookAlreadyBindedError");
    SocialNetwork network;
    network.Use();
    auto bind = [&](Platform::Callback<> cancelled = nullptr) {
        return Result([&](auto done) {
            Account().BindFacebook(Platform::Unowned([=](bool success) { done(success); }), cancelled);
        });
    };
    ASSERT_EQ(Login(), 1);
    uint64_t player = SavedCommon().playerId;
    int cancels = 0;
    network.next.end = SignInService::Answer::End::Cancelled;
    Account().BindFacebook([](bool) { FAIL(); }, Platform::Unowned([&] { cancels++; }));
    EXPECT_EQ(cancels, 1);
    EXPECT_EQ(bind(), 0);
    network.next = {SignInService::Answer::End::Success, "77|Ann|ann@orchard.example"};
    services.Add({.path = "/api/profile", .status = 503});  // The account is bound, though the save is not compared.
    EXPECT_EQ(bind(), 1);
    EXPECT_EQ(SavedCommon().facebookName, "Ann");

    // On the tablet it is taken: the tablet becomes the same player's.
    Start("tablet");
    ASSERT_EQ(Login(), 1);
    EXPECT_NE(SavedCommon().playerId, player);
    EventManager::Subscribe<ProfileConflictEvent>({&Account(), [](const ProfileConflictEvent& conflict) {
                                                       StorageManager::Instance().ResolveProfileConfict(
                                                           conflict.serverProfile, true);
                                                   }});
    EXPECT_EQ(bind(), 1);
    EXPECT_EQ(SavedCommon().playerId, player);

    EXPECT_EQ(Result([](auto done) {
                  Account().LogoutWithFacebook(Platform::Unowned([=](bool success) { done(success); }));
              }),
              1);
    EXPECT_FALSE(Account().HasBindFacebook());
    EXPECT_TRUE(Account().HasLogin());
}

TEST_F(AccountManagerTest, DaysAreCountedOnceWhateverTheDevicesClockSaid) {
    const auto& days = *SavedCommon().activeData;
    auto play = [](int64_t ahead) {
        Platform::Clock::Shift(ahead);
        for (int second = 0; second < 50; ++second) Frame(1);
        Platform::Clock::Shift(-ahead);
    };
    constexpr int64_t day = 86'400, month = 30 * day * 1000;
    services.SetOnline(false);
    play(month);
    EXPECT_EQ(days.totalActiveDays, 1u);
    services.SetOnline(true);
    ASSERT_EQ(Login(), 1);
    for (uint32_t played = 1; played <= 3; ++played) {
        play(0);
        play(month);
        play(-month);
        EXPECT_EQ(days.continuousActiveDays, played);
        EXPECT_EQ(days.totalActiveDays, 1 + played);
        Platform::Clock::PassPaused(day);
    }
}

TEST_F(AccountManagerTest, WhatWasPlayedBeforeTheServerAnsweredIsThereAfterAnotherPlayer) {
    ExpectError("FacebookAlreadyBindedError");
    SocialNetwork network;
    network.Use();
    network.next = {SignInService::Answer::End::Success, "77"};
    services.Add({.path = "/api/profile", .times = -1, .refuse = true});
    ASSERT_EQ(Login(), 0);
    const uint64_t guest = SavedCommon().playerId;
    services.AddPlayer("77", guest);
    Level() = 30;
    for (int second = 0; second < 100; ++second) Frame(1);  // By now the game asks only once a minute.

    services.ClearFaults();
    Account().BindFacebook(nullptr);
    ASSERT_TRUE(Until([&] { return SavedCommon().playerId != guest; }));
    Protocol::Profile copy;
    ASSERT_TRUE(services.Find(guest, copy));
    EXPECT_NE(copy.json().find("\"level\":30"), std::string::npos);
}

TEST_F(AccountManagerTest, AFailedUploadIsRepeatedBeforeAnotherPlayerComes) {
    ExpectError("FacebookAlreadyBindedError");
    SocialNetwork network;
    network.Use();
    network.next = {SignInService::Answer::End::Success, "77"};
    ASSERT_EQ(Login(), 1);
    const uint64_t guest = SavedCommon().playerId;
    services.AddPlayer("77", guest);
    Level() = 30;
    services.Add({.path = "PUT /api/profile", .times = 3, .status = 503});
    Account().BindFacebook(nullptr);
    ASSERT_TRUE(Until([&] { return SavedCommon().playerId != guest; }));
    Protocol::Profile copy;
    ASSERT_TRUE(services.Find(guest, copy));
    EXPECT_NE(copy.json().find("\"level\":30"), std::string::npos);
}

TEST_F(AccountManagerTest, ANumberIsNoNameForTheNextPlayer) {
    SocialNetwork network;
    network.Use();
    ASSERT_EQ(Login(), 1);
    const uint64_t guest = SavedCommon().playerId;
    auto& name = SavedHome().avatarData->userName;
    name = "Player " + Utils::PlayerIdToString(guest);
    Account().Clear();
    network.next = {SignInService::Answer::End::Success, "77"};
    Account().BindFacebook(nullptr);
    ASSERT_TRUE(Until([] { return Account().HasLogin(); }));
    EXPECT_NE(SavedCommon().playerId, guest);
    EXPECT_EQ(name, "");
}

// The login and the save lie in two files. A kill between them, or a lost save, brings together what does not belong
// together.
TEST_F(AccountManagerTest, ASaveIsComparedOnceWithTheCopyOfWhoeverIsLoggedIn) {
    SocialNetwork network;
    network.Use();
    enum Save { Lost, OfNobody, OfTheGuest };
    enum Player { Guest, Ann };
    enum Choice { NotAsked, TakesServers, KeepsPhones };
    struct Road {
        const char* name;
        Save save;
        Player loggedIn;
        Choice choice;
        int level;  // that goes on
    };
    constexpr int oldLevel = 6, guestLevel = 7, annLevel = 50, newLevel = 2;
    ASSERT_FALSE(Account().HasLogin());
    for (const Road& road : {Road{"nothing special", OfTheGuest, Guest, NotAsked, guestLevel},
                             Road{"lost save, taken back", Lost, Guest, TakesServers, guestLevel},
                             Road{"lost save, new game", Lost, Guest, KeepsPhones, newLevel},
                             Road{"killed at the first login", OfNobody, Guest, NotAsked, oldLevel},
                             Road{"killed at the first login, as Ann", OfNobody, Ann, TakesServers, annLevel},
                             Road{"killed at the change, Ann's kept", OfTheGuest, Ann, TakesServers, annLevel},
                             Road{"killed at the change, guest's kept", OfTheGuest, Ann, KeepsPhones, guestLevel}}) {
        SCOPED_TRACE(road.name);
        const std::string phone = road.name;
        const auto save = folder / phone / "player.save", kept = folder / phone / "kept";
        auto keepSave = [&] {
            StorageManager::Instance().SaveAndWait();
            std::filesystem::copy_file(save, kept);
        };
        Start(phone);
        Level() = oldLevel;
        if (road.save == OfNobody) keepSave();
        // A save is uploaded only after it lies on the disk.
        const bool hasCopy = road.save != OfNobody || road.loggedIn == Ann;
        if (hasCopy)
            Level() = guestLevel;
        else
            services.Add({.path = "/api/profile", .times = -1, .refuse = true});
        ASSERT_EQ(Login(), hasCopy);
        services.ClearFaults();
        if (road.save == OfTheGuest) keepSave();

        uint64_t player = SavedCommon().playerId;
        Protocol::Profile copy;
        if (road.loggedIn == Ann) {  // By chance, her copy has the version of the guest's.
            ASSERT_TRUE(services.Find(player, copy));
            player = services.AddPlayer(phone, player);
            copy.set_json(R"({"StorageHome":{"level":)" + std::to_string(annLevel) + "}}");
            services.Replace(player, copy);
            Account().Clear();
            network.next = {SignInService::Answer::End::Success, phone};
            Account().BindFacebook(nullptr);
            ASSERT_TRUE(Until([] { return Account().HasLogin(); }));
        }
        End();
        SaveFile::RemoveEarlierSaves(folder / phone);
        std::filesystem::remove(save);
        if (road.save != Lost) std::filesystem::rename(kept, save);

        int questions = 0;
        auto isUploaded = [] {
            return StorageManager::Instance().RemoteVersionACK() == StorageManager::LocalVersion();
        };
        auto isCompared = [] { return Account().HasLogin() && SaveComparison::IsDone(); };
        for (int start = 0; start < 2; ++start) {
            Start(phone);
            if (road.save == Lost && start == 0) Level() = newLevel;
            EventManager::Subscribe<ProfileConflictEvent>({&Account(), [&](const ProfileConflictEvent& conflict) {
                                                               ++questions;
                                                               StorageManager::Instance().ResolveProfileConfict(
                                                                   conflict.serverProfile, road.choice == TakesServers);
                                                           }});
            EXPECT_EQ(Login(), 1);
            ASSERT_TRUE(Until(isCompared));
            EXPECT_EQ(SavedCommon().playerId, player);
            SavedCommon().adjustId = std::to_string(start);  // a change that is uploaded at once
            ASSERT_TRUE(Until(isUploaded, 1));
            Account().OnTokenExpire();
            ASSERT_TRUE(Until(isCompared));
        }
        EXPECT_EQ(questions, road.choice != NotAsked);
        EXPECT_EQ(Level(), road.level);
        ASSERT_TRUE(services.Find(player, copy));
        EXPECT_NE(copy.json().find("\"level\":" + std::to_string(road.level)), std::string::npos);
    }
}

}
