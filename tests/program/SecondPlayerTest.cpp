// Two players on one phone, in one run. Whatever was on its way for the first arrives once, with the player who got it,
// and the second is shown nothing of it.
#include <functional>
#include <map>
#include <regex>
#include <tuple>

#include "ExpectError.h"
#include "GameTest.h"
#include "debug/player/Belongings.h"
#include "debug/servers/LocalServers.h"
#include "events/kit/ranks/CommonLeaderBoardModel.h"
#include "events/kit/ranks/UICommonLeaderBoardMainController.h"
#include "framework/Feature.h"
#include "framework/SceneFsm.h"
#include "game/economy/UserData.h"
#include "game/post/MailDataModel.h"
#include "game/rewards/CommonRewardManager.h"
#include "local/Services.h"
#include "platform/core/Clock.h"
#include "platform/core/Random.h"
#include "platform/data/Json.h"
#include "platform/data/Preferences.h"
#include "platform/widgets/Text.h"
#include "protocol/AnalyticsNames.h"
#include "protocol/mail.pb.h"
#include "protocol/profile.pb.h"
#include "sdk/account/AccountManager.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/records/Common.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"
#include "store/purchases/IAPManager.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIWindow.h"

using namespace Game;
using namespace Game::UINameConst;

namespace {

class SecondPlayerTest : public GameTest {
protected:
    // A guest on the board, and another account, Anna's, with the same save of no gems.
    void SetUp() override {
        GameTest::SetUp();
        ExpectError("bind facebook");  // whose account it is, is found out that way
        StartGame(Network::LocalServers);
        Play("option board", "option level 20", "option gems 0", "run 95", "server account anna",
             "server sign-in accept", "server billing accept");
        guest = Player();
    }
    static Local::Services& Server() { return LocalServers::Get(); }
    // The next player signs in before the open payments are looked at.
    void RestartWithoutPayments() {
        Feature::Create("Test").OnInit([] { Server().Add({.path = "/api/payment", .times = -1, .status = 503}); });
        StartGame(Network::LocalServers);
        Play("option board", "server sign-in-user anna", "server sign-in accept", "server billing accept");
        SignInAsAnna();
        Server().ClearFaults();
        Play("until unconfirmed = 0 130", "run 70");
    }
    static uint64_t Player() { return SavedCommon().playerId; }
    static int Gems() { return Show("gems").As<int>(); }
    static void ExpectOnlyTheLogin() { EXPECT_EQ(WriteJson(Show("windows")), R"(["Home/UILogin"])"); }

    // The usual way to an account that exists: "Save progress" in the settings.
    void SignInAsAnna() {
        Play("option open Home/UIPopupSet", "run 1",
             "tap Home/UIPopupSet Root/BGGroup/BG/MiddleButtonGroup/FacebookButton");
        TakeProgressOfTheServer();
        EXPECT_NE(Player(), guest);
    }
    void SignInAtTheLogin() {
        Play("run 1", "tap Home/UILogin FacebookButton");
        TakeProgressOfTheServer();
        EXPECT_NE(Player(), guest);
    }
    void TakeProgressOfTheServer() {
        for (int i = 0; i < 50 && !IsOpen(UIPopupChooseProgress); ++i) Run(0.1);
        Run(0.7);
        if (IsOpen(UIPopupChooseProgress))
            Play("tap Common/UIPopupChooseProgress ChooseProgress/Progress1/Button", "run 0.7",
                 "tap Common/UIPopupConfirmProgress ChooseProgress/Progress1/Button", "run 2");
        if (IsOpen(UINotice)) Play("tap Common/UIPopupNotice Root/ButtonGroup/ButtonNew", "run 1");
        Play("option home", "run 3");
    }

    // By support: the game takes the copy that the server has, whatever it has done since.
    void ReplaceSave() {
        Play("run 95");  // what was granted has reached the server
        Protocol::Profile copy;
        ASSERT_TRUE(Server().Find(guest, copy));
        copy.set_force(true);
        Server().Replace(guest, copy);
        Play("option earn 102 1");  // the game hears of it with its next upload
    }

    // Does what sends requests to a route whose answers are slow. The player leaves, and Anna is in before they come.
    void ChangePlayerDuring(const std::function<void()>& ask, Local::Fault slow) {
        slow.times = -1;
        Server().Add(slow);
        ask();
        Play("run 0.5", "option logout", "run 0.5");
        ExpectOnlyTheLogin();
        SignInAtTheLogin();
    }

    static constexpr const char* BoardRoute = "/api/leaderboard";
    std::vector<CommonLeaderBoardModel*> JoinRankedEvents() {
        Play("option level 50");
        std::vector<CommonLeaderBoardModel*> boards;
        for (auto [event, keyWord] : {std::pair{"cat_swim", "CatSwimmingLeaderBoard"},
                                      {"detective", "DetectiveLeaderBoard"},
                                      {"balloon_race", "BalloonRacingLeaderBoard"},
                                      {"mole_race", "MoleBurrowingLeaderBoard"},
                                      {"coin_race", "CoinRaceLeaderBoard"},
                                      {"aquarium", "FishCultureLeaderBoard"},
                                      {"star_league", "RecoverCoin"}}) {
            Play(Format("server event {0} 604800", event), Format("option event-join {0}", event));
            boards.push_back(CommonLeaderBoardModel::GetInstance(keyWord));
        }
        return boards;
    }

    // What can be read and pressed at home and on the board, and the pop-ups that come, at fixed moments after `when`.
    std::vector<std::string> WhatAnnaFinds(int64_t when) {
        Clock::PassPaused((when - Clock::DeviceMs()) / 1000.0);
        Play("server events on", "server sign-in-user anna", "server sign-in accept", "option logout");
        SignInAtTheLogin();
        std::vector<std::string> found;
        for (const char* screen : {"option home", "option board"}) {
            Platform::Random::Shared().Seed(1);
            Play(screen);
            Clock::PassPaused(((when += 300'000) - Clock::DeviceMs()) / 1000.0);
            Run(8);
            for (const auto& window : Show("windows")) {
                const auto name = window.value.As<std::string>();
                for (const auto& node : Show("nodes", name))
                    found.push_back(Format("{0} {1} {2}", name, node.value["path"].As<std::string>(),
                                           WithoutTimes(node.value["text"].As<std::string>())));
            }
        }
        return found;
    }
    static std::string WithoutTimes(const std::string& text) {
        static const std::regex time("[0-9]+[:hm][0-9: ]*m?");
        return std::regex_replace(text, time, "TIME");
    }

    uint64_t guest = 0;
    std::map<std::tuple<uint64_t, std::string, int>, int> gifts;  // by player, letter or coupon, and resource
    int64_t boughtGems = 0;
};

TEST_F(SecondPlayerTest, TheCountersLeaveOutNothingThatTheFirstPlayerHasNotSeenYet) {
    for (int window = 0; window < 2; ++window)  // the second one waits until the first has closed
        CommonRewardManager::Instance().PopCommonReward({{UserData::Infinity_Energy, 3'600}, {UserData::Coin, 700}},
                                                        Grant::Now, {});
    Play("run 1", "option logout", "run 0.5");
    SignInAtTheLogin();
    UserData::Instance().SetRes(UserData::Coin, 800, {});
    UserData::Instance().AddRes(UserData::Infinity_Energy, 600, {});
    Run(1.5);
    auto counter = [](int place) {
        return Find(UICurrencyGroup, Format("Root/ResourcesGroup/CurrencyBarGroup{0}/Text", place))
            .Get<Text>()
            ->GetText();
    };
    EXPECT_EQ(counter(0), "800");
    EXPECT_THAT(counter(1), testing::StartsWith("09:5"));
}

TEST_F(SecondPlayerTest, TheLoginWindowSpeaksTheLanguageOfTheSaveThatHasCome) {
    LocalizationManager::Instance().SetCurrentLocale("de");
    Play("option open Home/UIPopupSet", "run 1", "tap Home/UIPopupSet Root/BGGroup/BG/MiddleButtonGroup/FacebookButton",
         "until window Common/UIPopupChooseProgress", "run 0.7",
         "tap Common/UIPopupChooseProgress ChooseProgress/Progress1/Button", "run 0.7",
         "tap Common/UIPopupConfirmProgress ChooseProgress/Progress1/Button");
    Play("until window Home/UILogin", "expect texts has Play");
}

TEST_F(SecondPlayerTest, TheirReportsNameTheResourcesOfThisPhone) {
    RestartGame();  // the first run asks for no list of bundles
    Play("option home", "server sign-in-user anna", "server sign-in accept");
    const std::string here = SavedCommon().resVersion;
    ASSERT_FALSE(here.empty());
    SignInAsAnna();
    EXPECT_EQ(SavedCommon().resVersion.Get(), here);
}

using SecondPlayerTestLong = SecondPlayerTest;

}

TEST_F(SecondPlayerTest, APaymentOfTheFirstPlayerIsDeliveredOnce) {
    Play("server lose /api/payment/fulfill", "option buy 101", "until gems = 80 10");
    SignInAsAnna();
    Play("until unconfirmed = 0 70", "run 70");
    EXPECT_EQ(Gems(), 0) << "the guest has the goods";
}

TEST_F(SecondPlayerTest, APaymentThatBroughtNothingYetComesToWhoIsThere) {
    for (int i = 0; i < 4; ++i) Play("server lose /api/payment/verify");
    Play("option buy 101", "until paying = false 90", "run 1", "expect gems = 0",
         "tap Common/UIPopupNotice Root/ButtonGroup/ButtonNew", "run 1");
    SignInAsAnna();
    Play("until unconfirmed = 0 130");
    EXPECT_EQ(Gems(), 80);
}

TEST_F(SecondPlayerTest, APaymentThatWasNotedAsDeliveredButNeverSavedStillBringsItsGoods) {
    for (int i = 0; i < 4; ++i) Play("server lose /api/payment/verify");
    Play("option buy 101", "until paying = false 90", "run 1", "expect gems = 0");
    QuitGame();
    // A kill between the note and the save leaves it like this.
    std::string owners = Sdk::Utils::ReadFromLocal(IAPManager::OWNERS_KEY);
    ASSERT_NE(owners.find("false"), owners.npos) << owners;
    Sdk::Utils::SaveToLocal(IAPManager::OWNERS_KEY, owners.replace(owners.find("false"), 5, "true"));
    RestartWithoutPayments();
    EXPECT_EQ(Gems(), 80);
}

TEST_F(SecondPlayerTest, ADeliveredPaymentOfAnOlderVersionIsNotDeliveredAgain) {
    Play("server lose /api/payment/fulfill", "option buy 101", "until gems = 80 10", "until paying = false 90");
    QuitGame();
    Preferences::Delete(IAPManager::OWNERS_KEY);  // it noted none
    RestartWithoutPayments();
    EXPECT_EQ(Gems(), 0) << "the guest has the goods";
}

TEST_F(SecondPlayerTest, ALogoutDuringTheNextPurchaseDoesNotDeliverTheLastOneAgain) {
    Server().Add({.path = "/api/payment/fulfill", .refuse = true});
    Play("option buy 101", "until gems = 80 10", "until paying = false 90", "run 5");
    Server().Add({.path = "/api/payment/prepare", .delayMs = 2000});
    Play("option buy 101", "run 0.5", "option logout", "run 4");
    SignInAtTheLogin();
    Play("until unconfirmed = 0 70", "run 70");
    EXPECT_EQ(Gems(), 0) << "the guest has the goods";
}

TEST_F(SecondPlayerTest, NothingIsPaidAtTheLoginWindow) {
    Play("option buy 101", "run 0.1", "server offline on", "run 40", "option logout", "run 2", "server offline off",
         "run 70", "expect gems = 0");
    ExpectOnlyTheLogin();
    SignInAtTheLogin();
    Play("until unconfirmed = 0 130");
    EXPECT_EQ(Gems(), 80);
}

TEST_F(SecondPlayerTest, TheAnswerToARestoreIsForNobodyElse) {
    Play("option buy 99", "until no-ads = true", "until paying = false 90");
    ChangePlayerDuring([this] { Play("option restore"); },
                       {.path = "/api/payment/check_subscription", .delayMs = 9000});
    Play("run 9", "expect no-ads = false");
    EXPECT_FALSE(IsOpen(UINotice));
}

TEST_F(SecondPlayerTest, PromisesOfTheFirstPlayerAreNotShownToTheSecond) {
    Play("server event growing_gift", "option event-join growing_gift", "option event-earn growing_gift",
         "server delay 2", "option coupon HARVEST", "run 0.5", "option logout", "server event-end growing_gift",
         "run 40");
    ExpectOnlyTheLogin();
    SignInAtTheLogin();
    for (int i = 0; i < 30; ++i) {
        Play("run 1");
        const std::string texts = WriteJson(Show("texts"));
        for (const char* word : {"redeemed", "Still Yours"}) ASSERT_EQ(texts.find(word), std::string::npos) << texts;
    }
    EXPECT_EQ(Gems(), 0);
}

TEST_F(SecondPlayerTest, NewsThatComeLateAreToldOnTheWayHomeAndToTheNextPlayerToo) {
    Server().SetDocument("announcements", R"({"announcement":
        [{"is_all": true, "cd_seconds": 86400, "img_url": "/pictures/lane.jpg"}]})");
    Play("option fetch-news", "run 1", "tap Merge/MergeMain Root/BottomGroup/Bttns/BackBtn",
         "until window Home/UIPopupNewEvent 5", "run 0.7", "back", "expect announcement = false", "option logout");
    SignInAtTheLogin();
    EXPECT_TRUE(IsOpen(UIPopupNewEvent));
}

TEST_F(SecondPlayerTest, TheNextPlayerIsOnNoLeaderBoardOfTheFirst) {
    const auto boards = JoinRankedEvents();
    auto score = [&] {
        for (CommonLeaderBoardModel* ranks : boards)
            CommonLeaderBoardUtils::CollectStar(ranks->Records().front(), 5000);
    };
    ChangePlayerDuring(score, {.path = BoardRoute, .delayMs = 3000, .status = 503});
    const int requests = Server().CountRequests(BoardRoute);
    Run(40);
    EXPECT_EQ(Server().CountRequests(BoardRoute), requests);
    Server().ClearFaults();
    Play("option level 20", "server event cat_swim", "option event-join cat_swim", "option AddCatSwimmingValue 5000",
         "run 1", "expect cat-swim rank = 1");  // nothing of the first player holds it up
}

TEST_F(SecondPlayerTest, AFinalRankingOfTheFirstPlayerOpensForNobody) {
    const auto boards = JoinRankedEvents();
    for (CommonLeaderBoardModel* ranks : boards) {
        CommonLeaderBoardUtils::CollectStar(ranks->Records().front(), 5000);
        Play("run 0.5");
    }
    Play("clock +691200", "run 4");  // a day after the end
    auto askForRankings = [&] {
        for (CommonLeaderBoardModel* ranks : boards)
            EXPECT_TRUE(ranks->CanShowUnCollectRewardsUI()) << ranks->LeadBoardKeyWord();
    };
    ChangePlayerDuring(askForRankings, {.path = BoardRoute, .delayMs = 9000});
    Run(9);
    EXPECT_FALSE(UIManager::Opened<UICommonLeaderBoardMainController>());
}

// The first player sees each window, plays, buys, and leaves in the middle of it.
TEST_F(SecondPlayerTestLong, TheNextPlayerFindsTheGameAsOnAFreshPhone) {
    const int64_t evening = Clock::DeviceMs() + 12 * 3'600'000;
    Play("option level 30", "run 95", "server account anna");
    KillGame();
    Play("server events on", "option board", "option play 200", "option gems 5000");
    for (const std::string& path : UIManager::Instance().RegisteredPaths()) {
        if (path.starts_with("Device/") || path.find("Login") != path.npos) continue;
        Ref<UIWindow> window = UIManager::Instance().OpenSample(path);
        Run(0.5);
        if (window) window->CloseNow();
    }
    const std::vector<std::string> second = WhatAnnaFinds(evening);
    RestartKilledGame();
    EXPECT_THAT(second, testing::ElementsAreArray(WhatAnnaFinds(evening)));
}

TEST_F(SecondPlayerTestLong, WhateverIsOnItsWayAtALogoutArrivesOnceAndWithItsPlayer) {
    auto note = [&](int resource, int64_t amount, int64_t, const ItemChangeReasonArgs& why) {
        if (why.reason == Protocol::ITEM_CHANGE_REASON_EMAIL_READ) ++gifts[{Player(), why.data1, resource}];
        if (why.reason == Protocol::ITEM_CHANGE_REASON_IAP) boughtGems += amount;
    };
    GameBIManager::Instance().itemChangeSent.Add(Unowned(note));
    // A letter, a coupon and a payment may arrive while the simple player plays.
    constexpr auto aGem = [] { return ResList{{UserData::Diamond, 1}}; };
    constexpr auto aPack = [] { return ResList{{UserData::Diamond, 80}}; };
    for (PossiblePrize prize : {PossiblePrize{aGem}, {aGem}, {aPack}}) Registry<PossiblePrize>::Add(prize);
    std::string coupons = "{";
    constexpr int rounds = 12;
    for (int i = 0; i < rounds; ++i)
        coupons += Format(R"({0}"CODE{1}": {{"title": {{"en": "T"}}, "rewards": {{"101": 1}}}})", i ? ", " : "", i);
    Server().SetDocument("coupons", coupons + "}");

    Platform::Random random(1);
    for (int round = 0; round < rounds; ++round) {
        SCOPED_TRACE(round);
        // In a random order and at random moments: a payment, a letter, a coupon, an event's prize.
        Play(Format("server account friend{0}", round), "option board", "server event growing_gift",
             "option event-join growing_gift");
        Protocol::Mail letter;
        letter.set_mail_id(Format("letter{0}", round));
        letter.mutable_mail_info()->set_title("A gift");
        auto& gift = *letter.add_rewards();
        gift.set_reward_id(101);
        gift.set_reward_value(1);
        Server().Send(guest, letter);
        Play("option fetch-mail", "run 0.5");
        if (random.Int(0, 2) == 0) Play("server lose /api/payment/fulfill");
        if (random.Int(0, 2) == 0) Play("server lose /api/coupon/claim");
        if (random.Int(0, 2) == 0) Play("server delay 2");
        std::vector<std::string> steps = {"option buy 101", Format("option coupon CODE{0}", round), "claim",
                                          "option event-earn growing_gift", "option play 5"};
        for (size_t i = steps.size(); i > 1; --i) std::swap(steps[i - 1], steps[size_t(random.Int(0, int(i)))]);
        for (const std::string& step : steps) {
            if (step == "claim")
                MailDataModel::Instance().ClaimMail(letter.mail_id());
            else
                Play(step);
            if (step.starts_with("option coupon")) Run(0.3);  // a link that comes at the login is for the next player
            Play(Format("run {0}", random.Int(0, 20) / 10.0));
        }

        if (round % 3 == 0) Play("option logout");
        if (round % 3 == 1) Play("server error 17");  // another device has logged in
        if (round % 3 == 2) ReplaceSave();
        for (int i = 0; i < 120 && SceneFsm::Current() != StatusType::BackLogin; ++i) {
            Play("run 1");
            if (Show("story").As<bool>()) Play("back");  // the notice waits for its end
            if (IsOpen(UINotice)) Play("tap Common/UIPopupNotice Root/ButtonGroup/ButtonNew");
        }
        Play("server well", "run 2");
        if (IsOpen(UINotice)) Play("tap Common/UIPopupNotice Root/ButtonGroup/ButtonNew", "run 1");
        ExpectOnlyTheLogin();
        Play("server event-end growing_gift", "run 60");
        ExpectOnlyTheLogin();

        // Somebody else plays for a while, and the guest comes back.
        SignInAtTheLogin();
        Play("run 70");
        AccountManager::Instance().LogoutWithFacebook(nullptr);
        Play("run 1");
        AccountManager::Instance().Clear();
        Play("option logout", "run 4", "tap Home/UILogin PlayButton");
        TakeProgressOfTheServer();
        ASSERT_EQ(Player(), guest);
        Play("option fetch-mail", "run 70", "until unconfirmed = 0 130");
    }
    for (const auto& [key, count] : gifts) EXPECT_EQ(count, 1) << std::get<0>(key) << " " << std::get<1>(key);
    for (int i = 0; i < rounds; ++i)
        for (const char* gift : {"CODE{0}", "letter{0}"})
            EXPECT_EQ((gifts[{guest, Format(gift, i), UserData::Diamond}]), 1) << gift << i;
    EXPECT_EQ(boughtGems, Show("charges").Count() * 80);
}
