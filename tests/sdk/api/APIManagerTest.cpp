#include <set>

#include "protocol/account.pb.h"
#include "protocol/bi.pb.h"
#include "protocol/error_code.pb.h"
#include "protocol/mail.pb.h"
#include "protocol/others.pb.h"
#include "protocol/profile.pb.h"
#include "sdk/ServerTest.h"
#include "sdk/account/AccountManager.h"
#include "sdk/account/ChangeableConfig.h"
#include "sdk/api/BIManager.h"
#include "sdk/storage/records/Common.h"

using namespace Sdk;
using namespace Protocol;

namespace {

class APIManagerTest : public ServerTest {
protected:
    static APIManager& Api() { return APIManager::Instance(); }
    void Login() {
        int result = -1;
        AccountManager::Instance().Login(Platform::Unowned([&](bool success) { result = success; }));
        ASSERT_TRUE(Until([&] { return result >= 0; }));
        ASSERT_EQ(result, 1);
    }
    struct Outcome {
        int calls = 0;
        int error = -1;
        std::string message;
        bool hasResponse = false;
    };
    // Asks for a configuration, which needs no login.
    Outcome Ask(const std::string& route = "minSupportAppVer") {
        Outcome outcome;
        CGetConfig request;
        request.set_route(route);
        Api().Send<CGetConfig, SGetConfig>(
            request, Platform::Unowned([&](const SGetConfig& response) {
                outcome.calls++, outcome.error = 0, outcome.message = response.config().json();
            }),
            Platform::Unowned([&](ErrorCode error, const std::string& message, const SGetConfig* response) {
                outcome = {outcome.calls + 1, error, message, response != nullptr};
            }));
        EXPECT_EQ(outcome.calls, 0);
        Until([&] { return outcome.calls > 0; });
        return outcome;
    }
};

TEST_F(APIManagerTest, EveryRequestHasOneOutcomeWhateverTheServerDoes) {
    ExpectError("not match");
    ExpectError("the answer is no Protocol.SGetConfig");
    services.SetDocument("note", "{\"text\":\"" + std::string(3000, 'a') + "\"}");  // packed on its way
    EXPECT_EQ(Ask("note").message.size(), 3011u);

    struct Case {
        Local::Fault fault;
        int error;
        bool hasResponse;
    };
    const Case cases[] = {{{.status = 500}, UNKNOWN_ERROR, false},      {{.refuse = true}, UNKNOWN_ERROR, false},
                          {{.loseAnswer = true}, UNKNOWN_ERROR, false}, {{.damage = true}, UNKNOWN_ERROR, false},
                          {{.cutAfter = 3}, UNKNOWN_ERROR, false},      {{.error = 77}, 77, true}};
    for (const Case& c : cases) {
        services.Add(c.fault);
        Outcome outcome = Ask("note");
        for (int i = 0; i < 3; i++) Frame();
        EXPECT_EQ(outcome.calls, 1);
        EXPECT_EQ(outcome.error, c.error);
        EXPECT_EQ(outcome.hasResponse, c.hasResponse);
    }
    Platform::Http::PretendReachability(0);
    for (int i = 0; i < 60; i++) Frame();
    EXPECT_EQ(Ask().error, NETWORK_ERROR);

    int wrongPair = 0;
    Api().Send<CHeartBeat, SGetConfig>(
        {}, nullptr, Platform::Unowned([&](ErrorCode error, const std::string&, const auto*) { wrongPair = error; }));
    EXPECT_EQ(wrongPair, PARAMETER_ERROR);
}

TEST_F(APIManagerTest, AnswersThatComeTogetherAreToldFrameByFrameAndAFailingOneHoldsNoneBack) {
    ExpectError("a bad listener");
    std::vector<int64_t> frames;
    for (int i = 0; i < 4; i++)
        Api().Send<CGetConfig, SGetConfig>({}, Platform::Unowned([&, i](const auto&) {
                                               frames.push_back(Platform::Clock::FrameNumber());
                                               if (i == 1) throw std::runtime_error("a bad listener");
                                           }));
    ASSERT_TRUE(Until([&] { return frames.size() == 4; }));
    for (size_t i = 1; i < frames.size(); i++) EXPECT_GT(frames[i], frames[i - 1]);
}

TEST_F(APIManagerTest, AnAnswerForThePlayerBeforeIsAFailureAndEndsNobodysLogin) {
    Login();
    for (int refusal : {int(SUCCESS), int(TOKEN_EXPIRE_ERROR), int(REFRESH_TOKEN_EXPIRE_ERROR)}) {
        services.Add({.path = "/api/mail", .error = refusal});
        int outcome = -1;
        Api().Send<CListMail, SListMail>(
            {}, Platform::Unowned([&](const auto&) { outcome = SUCCESS; }),
            Platform::Unowned([&](ErrorCode error, const std::string&, const auto*) { outcome = error; }));
        SavedCommon().playerId += 1;
        ASSERT_TRUE(Until([&] { return outcome >= 0; }));
        EXPECT_EQ(outcome, TOKEN_EXPIRE_ERROR);
        EXPECT_TRUE(AccountManager::Instance().HasLogin());
    }
}

TEST_F(APIManagerTest, TheServersClockCountsTheHoursThatHaveReallyPassed) {
    using Platform::Clock;
    constexpr int64_t answer = 5'000'000, hour = 3'600'000;
    EXPECT_EQ(Api().GetServerTime(), static_cast<uint64_t>(Clock::DeviceMs()));
    services.SetClockOffset(0);
    Ask();
    EXPECT_NEAR(static_cast<double>(Api().GetServerTime()), static_cast<double>(services.Now()), 3000);

    struct Case {
        int64_t setBy, nightHours, passed;
        bool isInDoubt;
    };
    for (auto [setBy, nightHours, passed, isInDoubt] : {Case{2 * hour, 0, 2 * hour, true},
                                                        {2 * hour + 1, 0, 0, true},
                                                        {-1, 0, 0, false},
                                                        {-9 * hour, 0, 0, true},
                                                        {0, 10, 10 * hour, false},
                                                        {60'000, 10, 10 * hour, true},
                                                        {3 * hour, 10, 10 * hour, true},
                                                        {-9 * hour, 10, 10 * hour, true}}) {
        Api().SaveServerTime(answer);
        for (uint64_t none : {uint64_t{0}, uint64_t{1} << 63}) Api().SaveServerTime(none);
        Clock::Sleep(static_cast<double>(nightHours) * 3600);
        Clock::Shift(setBy);
        EXPECT_EQ(APIManager::Now(), answer + passed) << setBy << " after " << nightHours;
        EXPECT_EQ(Api().IsClockInDoubt(), isInDoubt) << setBy << " after " << nightHours;
    }
}

// What is over counts as over for good, so one server with a wrong clock must not be enough to tell it.
TEST_F(APIManagerTest, AWrongTimeCountsOnlyOnceASecondAnswerAgrees) {
    using Platform::Clock;
    constexpr int64_t day = 24 * 3'600'000, year = 365 * day;
    struct Case {
        std::vector<int64_t> answers;  // so far ahead of the true time
        int64_t believed;
        bool isCertain;
        double secondsApart = 10;
        int64_t device = 0;  // so far ahead is the device's clock
    };
    const Case cases[] = {{{}, 0, false},
                          {{0, year}, 0, false},
                          {{0, -3 * day}, 0, false},
                          {{0, year, 0}, 0, true},
                          {{0, year, 0, year}, 0, false},
                          {{0, day, day}, 0, false},
                          {{0, day, day}, day, true, 200},
                          {{day, day}, day, false, 1},
                          {{day, day}, day, true},
                          {{year}, year, false},
                          {{year, 0}, 0, true},
                          {{0}, 0, false, 10, -9 * day},
                          {{0, 0}, 0, true, 10, -9 * day},
                          {{year, 0, 0}, 0, true, 10, 9 * day}};
    for (const Case& c : cases) {
        SCOPED_TRACE(testing::PrintToString(c.answers) + " on a clock that is ahead by " + std::to_string(c.device));
        Clock::UseManual(today);
        Clock::Shift(c.device);
        Start("phone");
        for (int64_t ahead : c.answers) {
            Clock::Sleep(c.secondsApart);
            services.SetClockOffset(ahead);
            Ask();
        }
        EXPECT_NEAR(double(APIManager::Now() - today - Clock::MsSinceBoot()), double(c.believed), 5000);
        EXPECT_EQ(Api().IsTimeCertain(), c.isCertain);
        EXPECT_EQ(Api().IsClockInDoubt(), !c.isCertain);
    }
}

TEST_F(APIManagerTest, AnAnswerThatArrivedBeforeTheNightDoesNotTakeItBack) {
    Login();
    const int64_t evening = APIManager::Now();
    bool hasAnswer = false;
    services.Add({.delayMs = 1000});
    Api().HeartBeat([&](bool success) { hasAnswer = success; });
    Frame(0.02);
    Platform::Clock::Sleep(36'000);
    EXPECT_TRUE(Until([&] { return hasAnswer; }));
    EXPECT_GE(APIManager::Now(), evening + 36'000'000);
}

TEST_F(APIManagerTest, AServerThatIsDownIsNotAskedForTheTimeAgainAndAgain) {
    using Platform::Clock;
    constexpr const char* path = "/api/heart_beat";
    auto beatsIn = [&](int seconds) {
        const int before = services.CountRequests(path);
        for (int i = 0; i < seconds; ++i) Frame(1);
        return services.CountRequests(path) - before;
    };
    services.SetClockOffset(0);
    Login();
    services.Add({.times = -1, .status = 503});
    Clock::Shift(120'000);
    EXPECT_EQ(beatsIn(4), 1);
    EXPECT_LE(beatsIn(300), 9);
    services.ClearFaults();
    beatsIn(61);
    EXPECT_TRUE(Api().IsTimeCertain());
}

TEST_F(APIManagerTest, AnExceptionIsReportedWithFourOfItsCausesAndSurvivesAKill) {
    ExpectError("Error Type");
    std::function<void(int)> fail = [&](int causes) {
        if (causes == 0) throw std::logic_error("the innermost");
        try {
            fail(causes - 1);
        } catch (...) {
            std::throw_with_nested(std::runtime_error("level " + std::to_string(causes)));
        }
    };
    try {
        fail(5);
    } catch (const std::exception& exception) {
        BIManager::Instance().SendException(exception, 0, "CListMail");
    }
    Frame(3);
    Platform::WaitForWorkers();
    EXPECT_THAT(Platform::Files::Read(folder / "phone/preferences.json").value_or(""), testing::HasSubstr("local_bi"));

    ASSERT_TRUE(Until([&] { return !services.Events().empty(); }, 0.25));
    std::string messages;
    for (const BiEvent& event : services.Events()) {
        BiEventCommon payload;
        if (!payload.ParseFromString(event.payload()) || !payload.has_error_event()) continue;
        EXPECT_EQ(payload.error_event().log_type(), "Exception");
        EXPECT_THAT(payload.error_event().err_no(), testing::HasSubstr("std::runtime_error"));
        messages += payload.error_event().errmsg().back();
    }
    EXPECT_EQ(messages, "54321");
}

TEST_F(APIManagerTest, AHostListsThePlayersWhoFinishedTheirInvite) {
    Login();
    const std::string code = std::to_string(AccountManager::Instance().LoginResult()->player_id());
    Start("tablet");
    Login();
    CInviteFinished finished;
    finished.set_invite_code(code);
    int invited = -1;
    Api().Send<CInviteFinished, SInviteFinished>(finished, Platform::Unowned([&](const auto&) { invited = 0; }));
    ASSERT_TRUE(Until([&] { return invited == 0; }));
    Start("phone");
    Api().Send<CListInvited, SListInvited>(
        {}, Platform::Unowned([&](const SListInvited& list) { invited = list.invited_size(); }));
    EXPECT_TRUE(Until([&] { return invited == 1; }));
}

TEST_F(APIManagerTest, EventsReachTheServerInBatchesAlsoThoseOfARunWithoutANetwork) {
    Platform::Http::PretendReachability(0);
    Start("phone");
    for (int i = 0; i < 300; i++) BIManager::Instance().SendDebugEvent({{"number", std::to_string(i)}});
    for (int i = 0; i < 40; i++) Frame(1);
    Platform::Http::PretendReachability(2);
    Start("phone");
    Login();
    ChangeableConfig::Instance().SetGroupId("7");
    SavedCommon().adsPredictUserGroup = -2;

    auto numbers = [&] {
        std::vector<int> found;
        for (const BiEvent& event : services.Events()) {
            BiEventCommon payload;
            if (event.payload_type() != "BiEventCommon" || !payload.ParseFromString(event.payload()) ||
                !payload.has_debug_event())
                continue;
            found.push_back(std::stoi(payload.debug_event().infos().at("number")));
            EXPECT_EQ(event.common().device_id(), "phone");
            EXPECT_NE(event.common().player_id(), 0u);
            EXPECT_EQ(event.common().abtests(), "7");
            EXPECT_EQ(event.common().user_group_ad(), 0xFFFF'FFFEu);
        }
        return found;
    };
    ASSERT_TRUE(Until([&] { return !services.Events().empty(); }, 0.25));
    EXPECT_EQ(services.Events().size(), 128u);
    services.Add({.path = "/bi", .times = 2, .status = 500});
    ASSERT_TRUE(Until([&] { return numbers().size() >= 300; }, 0.25));
    std::vector<int> all = numbers();
    EXPECT_EQ(std::set<int>(all.begin(), all.end()).size(), 300u);
    EXPECT_EQ(all.size(), 300u);
}

TEST_F(APIManagerTest, SummerTimeDoesNotChangeTheTimeZoneThatEventsName) {
    constexpr int64_t secondDayOfSummerTime = 1'774'864'800'000;  // 30 March 2026
    Platform::Clock::UseManual(secondDayOfSummerTime, "CET-1CEST,M3.5.0,M10.5.0/3");
    Start("phone");
    BIManager::Instance().SendDebugEvent({});
    ASSERT_TRUE(Until([&] { return !services.Events().empty(); }, 0.25));
    EXPECT_EQ(services.Events().front().common().device_timezone(), "1");
}

}
