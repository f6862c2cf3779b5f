#include "local/Services.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>

#include "ExpectError.h"
#include "platform/data/Digest.h"
#include "platform/device/DesktopBilling.h"
#include "protocol/Frame.h"
#include "protocol/account.pb.h"
#include "protocol/activity.pb.h"
#include "protocol/error_code.pb.h"
#include "protocol/leaderboard_api.pb.h"
#include "protocol/mail.pb.h"
#include "protocol/payment.pb.h"
#include "protocol/profile.pb.h"

namespace {

using namespace Protocol;
namespace fs = std::filesystem;

struct ServicesTest : testing::Test {
    const fs::path folder = fs::temp_directory_path() / ("services-" + std::to_string(getpid()));
    const std::string secret = "development";
    std::unique_ptr<Local::Services> services;
    std::string token;

    void SetUp() override { Restart(); }
    void TearDown() override {
        services.reset();
        fs::remove_all(folder);
    }
    void Restart() {
        services.reset();
        services = std::make_unique<Local::Services>(
            Local::Options{.dataFolder = folder / "data", .resourceFolder = folder / "files"});
    }

    // The error number of the answer, -1 when none arrived.
    template <class Response, class Request>
    int Call(const char* verb, const char* path, const Request& request, Response& response) {
        httplib::Headers headers{{"x-method", verb}, {"x-token", token}};
        auto answer = httplib::Client(services->GameAddress())
                          .Post(path, headers, Protocol::SealFrame(request.SerializeAsString(), secret, false),
                                "application/octet-stream");
        if (!answer || !answer->has_header("x-errno")) return -1;
        auto body = Protocol::OpenFrame(answer->body, secret, answer->has_header("x-gzip"));
        if (!body || !response.ParseFromString(*body)) return -2;
        return std::stoi(answer->get_header_value("x-errno"));
    }
    uint64_t Login(const std::string& device) {
        CLogin request;
        SLogin response;
        request.set_device_id(device);
        request.set_checksum(Platform::Hex(Platform::Sha1(device + secret)));
        EXPECT_EQ(Call("POST", "/api/account/login", request, response), SUCCESS);
        token = response.token();
        return response.player_id();
    }
    int Upload(uint64_t known, uint64_t version, const std::string& json, SUpdateProfile& response) {
        CUpdateProfile request;
        request.set_old_version(known);
        request.mutable_profile()->set_version(version);
        request.mutable_profile()->set_json(json);
        return Call("PUT", "/api/profile", request, response);
    }
};

TEST_F(ServicesTest, ASocialTokenWithoutAnIdIsNobodys) {
    Login("phone");
    SUnbindFacebook unbound;
    EXPECT_EQ(Call("POST", "/api/account/facebook/logout", CUnbindFacebook(), unbound), SUCCESS);
    CLogin request;
    SLogin response;
    request.set_facebook_token("|Eve");
    EXPECT_EQ(Call("POST", "/api/account/login", request, response), FACEBOOK_AUTH_EXPIRE_ERROR);
}

TEST_F(ServicesTest, AProfileIsReplacedOnlyByThoseWhoKnowItAndSurvivesARestart) {
    uint64_t player = Login("phone");
    CGetProfile get;
    SGetProfile got;
    EXPECT_EQ(Call("GET", "/api/profile", get, got), PROFILE_NOT_EXISTS_ERROR);

    CCreateProfile create;
    SCreateProfile created;
    const std::string big(5000, 'x');  // packed on the way back
    create.mutable_profile()->set_json(big);
    create.mutable_profile()->set_version(3);
    EXPECT_EQ(Call("POST", "/api/profile", create, created), SUCCESS);

    SUpdateProfile updated;
    EXPECT_EQ(Upload(2, 9, "stale", updated), PROFILE_VERSION_CONFLICTION_ERROR);
    EXPECT_EQ(updated.profile().json(), big);

    services->Add({.path = "PUT /api/profile", .loseAnswer = true});
    EXPECT_EQ(Upload(3, 4, "new", updated), -1);
    Restart();
    EXPECT_EQ(Login("phone"), player);
    EXPECT_EQ(Call("GET", "/api/profile", get, got), PROFILE_VERSION_CONFLICTION_ERROR);
    EXPECT_EQ(got.profile().json(), "new");

    services->ExpireTokens();
    EXPECT_EQ(Call("GET", "/api/profile", get, got), TOKEN_EXPIRE_ERROR);
}

TEST_F(ServicesTest, ALetterToEverybodyCanBeTakenBack) {
    const fs::path documents = folder / "documents";
    fs::create_directories(documents / "schedule");
    std::ofstream(documents / "mail_places.json") << "{}";
    ExpectError("mails.json is refused");
    const char* documentsOfAWeek[] = {R"([{"mail_id": "slip"}, {"mail_id": "news"}])", R"([{"mail_id": "news"}])",
                                      R"([{"mail_id": "news"}, {"mail_id": "copy"}, {"mail_id": "copy"}])"};
    for (const char* mails : documentsOfAWeek) {
        std::ofstream(documents / "mails.json") << R"({"mails": )" << mails << "}";
        services.reset();
        services = std::make_unique<Local::Services>(
            Local::Options{.dataFolder = folder / "data", .documentsFolder = documents});
        Login("phone");
        SListMail list;
        EXPECT_EQ(Call("GET", "/api/mail", CListMail(), list), SUCCESS);
        const bool isFirst = mails == documentsOfAWeek[0];
        EXPECT_EQ(list.mails_size(), isFirst ? 2 : 1) << mails;
        CClaimMail claim;
        SClaimMail claimed;
        claim.set_mail_id("slip");  // The first answer may have got lost.
        EXPECT_EQ(Call("POST", "/api/mail/claim", claim, claimed), SUCCESS);
        claim.set_mail_id("copy");
        EXPECT_EQ(Call("POST", "/api/mail/claim", claim, claimed), HOME_NO_MAIL_ERROR);
    }
}

TEST_F(ServicesTest, SlipsInTheDocumentsAreToldAtTheStart) {
    const fs::path documents = folder / "documents";
    fs::create_directories(documents / "schedule");
    const char* slips[][3] = {
        {"minSupportAppVer.json", R"({"gogle": 5, "force": {"google": true}})", "has gogle, which no program knows"},
        {"announcements.json", R"({"announcement": [{"image_url": "/pictures/lane.jpg"}]})", "document announcements"},
        {"schedule/piggy.json", R"({"sheet": [)", "piggy.json: sheet"},
        {"schedule/bell_found.json", "{}", "bell_found.json: no run has"},
        {"schedule/bell_fnd.tsv", "run\tday\tlength_h\n1\t1\t5\n", "bell_fnd.tsv: the game has no event of that name"},
        {"schedule/combo.tsv", "run\tday\tlength_h\ttype\n3\t29\t5\tOPS_EVENT_TYPE_COMBO_PLAY\n",
         "combo.tsv: the run '3' begins on day 29"},
        {"schedule/piggy.tsv", "run\tday\tlength_h\ttype\n2\t1\t5\tPIGY\n",
         "by the type OPS_EVENT_TYPE_PIGGY_BANK, not PIGY"},
    };
    for (const auto& [file, text, told] : slips) {
        std::ofstream(documents / file) << text;
        ExpectError(told);
    }
    services = std::make_unique<Local::Services>(Local::Options{.documentsFolder = documents});
}

TEST_F(ServicesTest, FilesAreServedFromAnyByteOnAndNothingBesideTheFolder) {
    fs::create_directories(folder / "files/android");
    std::string content(200000, '\0');
    for (size_t i = 0; i < content.size(); i++) content[i] = static_cast<char>(i * 7 + i / 256);
    std::ofstream(folder / "files/android/a.ab", std::ios::binary) << content;

    httplib::Client client(services->GameAddress());
    const char* path = "/resources/android/a.ab";
    EXPECT_EQ(client.Head(path)->get_header_value("Content-Length"), "200000");
    auto rest = client.Get(path, {{"Range", "bytes=70000-200000"}});
    EXPECT_EQ(rest->status, 206);
    EXPECT_EQ(rest->body, content.substr(70000));
    EXPECT_EQ(client.Get(path, {{"Range", "bytes=200000-200000"}})->status, 416);
    EXPECT_EQ(client.Get("/resources/../data/server.db")->status, 404);
    EXPECT_EQ(client.Get("/resources/%2e%2e/data/server.db")->status, 404);

    services->Add({.path = path, .damage = true});
    EXPECT_NE(client.Get(path)->body, content);
    services->Add({.path = path, .cutAfter = 100000});
    EXPECT_FALSE(client.Get(path));
    EXPECT_EQ(client.Get(path)->body, content);

    services->SetOnline(false);
    EXPECT_EQ(client.Get(path).error(), httplib::Error::Connection);
    services->SetOnline(true);
    EXPECT_EQ(client.Get(path)->body, content);
}

TEST_F(ServicesTest, AnEventsFileIsServedAsItWasWhenItWasListed) {
    for (const char* version : {"v1", "v2"}) {
        fs::create_directories(folder / "files/android" / version / "prefabs");
        std::ofstream(folder / "files/android" / version / "prefabs/pond.ab") << version;
    }
    httplib::Client client(services->GameAddress());
    for (const char* version : {"v1", "v2"}) {
        const std::string digest = ::Platform::Hex(::Platform::Md5(version));
        EXPECT_EQ(client.Get("/resources/android/activities/7-1/prefabs_pond_new_" + digest + ".ab")->body, version);
    }
}

TEST_F(ServicesTest, AnUnfinishedPurchaseIsRememberedUntilItIsFulfilled) {
    Login("phone");
    CPreparePayment prepare;
    SPreparePayment prepared;
    prepare.set_product_id("gems_1");
    Call("POST", "/api/payment/prepare", prepare, prepared);  // given up
    ASSERT_EQ(Call("POST", "/api/payment/prepare", prepare, prepared), SUCCESS);
    CVerifyPayment verify;
    SVerifyPayment verified;
    verify.set_payment_id(prepared.payment().payment_id());
    verify.set_transaction_id("t1");
    EXPECT_EQ(Call("POST", "/api/payment/verify", verify, verified), PAYMENT_VERIFY_ERROR);
    verify.set_receipt(::Platform::DesktopBilling::ReceiptOf("gems_2", "t1"));
    EXPECT_EQ(Call("POST", "/api/payment/verify", verify, verified), PAYMENT_VERIFY_ERROR);
    verify.set_receipt(::Platform::DesktopBilling::ReceiptOf("gems_1", "t1"));
    EXPECT_EQ(Call("POST", "/api/payment/verify", verify, verified), SUCCESS);
    EXPECT_FALSE(verified.payment().is_duplicate());
    EXPECT_EQ(Call("POST", "/api/payment/verify", verify, verified), SUCCESS);  // the first answer was lost
    EXPECT_TRUE(verified.payment().is_duplicate());

    Restart();
    CListUnfulfilledPayments list;
    SListUnfulfilledPayments unfulfilled;
    Call("GET", "/api/payment/unfulfilled", list, unfulfilled);
    ASSERT_EQ(unfulfilled.payments_size(), 1);
    CFulfillPayment fulfill;
    SFulfillPayment fulfilled;
    fulfill.set_payment_id(unfulfilled.payments(0).payment_id());
    EXPECT_EQ(Call("POST", "/api/payment/fulfill", fulfill, fulfilled), SUCCESS);
    Call("GET", "/api/payment/unfulfilled", list, unfulfilled);
    EXPECT_EQ(unfulfilled.payments_size(), 0);
    EXPECT_EQ(Call("POST", "/api/payment/verify", verify, verified), PAYMENT_ALREADY_FULFILLED_ERROR);
    Call("POST", "/api/payment/prepare", prepare, prepared);  // a used receipt pays for nothing else
    verify.set_payment_id(prepared.payment().payment_id());
    EXPECT_EQ(Call("POST", "/api/payment/verify", verify, verified), PAYMENT_ALREADY_FULFILLED_ERROR);
}

TEST_F(ServicesTest, PlayersOfOneEventMeetOnABoardAndLeaveTheOldestFirst) {
    auto ask = [&](const std::string& week, int score) {
        CListMultipleLeaderboards request;
        auto& query = *request.add_query_list();
        query.set_leaderboard_type("Race");
        query.set_count(20);
        query.mutable_update_data()->set_leaderboard_type("Race");
        query.mutable_update_data()->set_score(std::to_string(score));
        query.mutable_update_data()->set_extra("{\"StarCount\": " + std::to_string(score) + " }");
        query.mutable_update_data()->set_global_extra("{\"Week\":\"" + week + "\"}");
        SListMultipleLeaderboards response;
        EXPECT_EQ(Call("GET", "/api/leaderboard/mul", request, response), SUCCESS);
        return response.leaderboards().at("Race");
    };
    Login("phone");
    ask("1", 50);
    std::string phone = token;
    Login("tablet");
    auto board = ask("1", 700);
    EXPECT_EQ(board.leaderboard_entries_size(), 20);
    EXPECT_EQ(board.info().extra(), "{\"Week\":\"1\"}");
    EXPECT_EQ(board.me().rank(), 1u);
    EXPECT_EQ(std::ranges::count(board.leaderboard_entries(), "{\"StarCount\": 50 }", &LeaderboardEntry::extra), 1);
    for (int i = 0; i < 20; i++) EXPECT_EQ(board.leaderboard_entries(i).rank(), static_cast<uint64_t>(i + 1));
    services->SetClockOffset(6 * 24 * 3600 * 1000);
    Login("tablet");
    board = ask("1", 700);  // The others have played to the end.
    EXPECT_NEAR(board.leaderboard_entries(0).score(), 1.6 * 1200, 150);
    EXPECT_NEAR(board.leaderboard_entries(9).score(), 1200, 150);
    services->SetClockOffset(6 * 24 * 3600 * 1000 + 12 * 3600 * 1000);
    EXPECT_EQ(ask("1", 700).leaderboard_entries(3).extra(), board.leaderboard_entries(3).extra());

    ask("2", 5);
    CQuitMultipleLeaderboards quit;
    SQuitMultipleLeaderboards left;
    quit.add_leaderboard_type_list("Race");
    EXPECT_EQ(Call("POST", "/api/leaderboard/mul_quit", quit, left), SUCCESS);
    EXPECT_EQ(ask("2", 5).me().score(), 5u);
    token = phone;
    services->SetClockOffset(0);
    EXPECT_LT(ask("1", 50).leaderboard_entries(0).score(), 700u);
}

class CalendarTest : public ServicesTest {
protected:
    static constexpr int64_t hour = 3'600'000, day = 24 * hour;
    static constexpr int64_t round = 4 * day + 800 * 28 * day;  // the start of round 800

    void GoTo(int64_t time) {
        services->SetClockOffset(0);
        services->SetClockOffset(time - services->Now());
        Login("phone");
    }
    SGetResActivities Runs() {
        SGetResActivities schedule;
        EXPECT_EQ(Call("GET", "/api/activity/res_activity", CGetResActivities(), schedule), SUCCESS);
        return schedule;
    }
    // Returns a run without an id if the event is not listed.
    ResActivity RunOf(const std::string& key) {
        const SGetResActivities schedule = Runs();
        for (const ResActivity& run : schedule.activities())
            if (run.activity_type() == services->EventType(key)) return run;
        return {};
    }
};

TEST_F(CalendarTest, EachEventListsARunUntilAnHourBeforeTheNextBegins) {
    const struct {
        int64_t now;
        const char *key, *id;
        int64_t start;
    } cases[] = {
        {hour, "piggy", "2-800", 0},
        {19 * day - 2 * hour, "piggy", "2-800", 0},          // it has ended, and may be prolonged
        {19 * day - hour, "piggy", "46-800", 19 * day},      // it has not begun
        {28 * day - hour, "piggy", "2-801", 28 * day},       // the next round
        {day, "mole_race", "63-799", -3 * day + 10 * hour},  // the round before
        {7 * day - hour / 2, "star_league", "69-800", 0},    // its reward window lasts until the next run begins
    };
    for (const auto& test : cases) {
        GoTo(round + test.now);
        const ResActivity run = RunOf(test.key);
        EXPECT_EQ(run.activity_id(), test.id);
        EXPECT_EQ(run.start_time(), static_cast<uint64_t>(round + test.start)) << test.id;
    }
    std::set<std::string> types, ids;
    const SGetResActivities schedule = Runs();
    for (const ResActivity& run : schedule.activities()) {
        EXPECT_TRUE(types.insert(run.activity_type()).second) << run.activity_type();
        EXPECT_TRUE(ids.insert(run.activity_id()).second) << run.activity_id();
    }
    EXPECT_TRUE(types.contains(""));
}

TEST_F(CalendarTest, ARunStartedByHandReplacesTheScheduledOneUntilTheNextBegins) {
    GoTo(round + hour);
    services->SetDocument("schedule/piggy", "sheets");
    EXPECT_FALSE(services->StartEvent("no_such_event"));
    ASSERT_TRUE(services->StartEvent("piggy", hour));
    const ResActivity first = RunOf("piggy");
    EXPECT_EQ(first.end_time() - first.start_time(), static_cast<uint64_t>(hour));
    EXPECT_EQ(first.config(), "sheets");
    GoTo(round + 10 * day);
    EXPECT_EQ(RunOf("piggy").activity_id(), first.activity_id());
    GoTo(round + 20 * day);
    EXPECT_EQ(RunOf("piggy").activity_id(), "46-800");

    services->SetCalendar(false);
    EXPECT_TRUE(Runs().activities().empty());
    EXPECT_FALSE(services->EndEvent("piggy"));
    services->StartEvent("OPS_EVENT_TYPE_PIGGY_BANK");
    ASSERT_EQ(Runs().activities_size(), 1);
    EXPECT_NE(RunOf("piggy").activity_id(), first.activity_id());
}
TEST_F(CalendarTest, ARunListsTheBundlesThatWerePublishedLast) {
    Login("phone");
    fs::create_directories(folder / "files/android");
    for (const std::string& md5 : {std::string(32, 'a'), std::string(32, 'b')}) {
        std::ofstream(folder / "files/android/Version.0.txt")
            << R"({"ResGroups":{"Event-piggy":{"AssetBundles":{"art/pig.ab":{"Md5":")" << md5 << R"("}}}}})";
        const ResActivity run = RunOf("piggy");
        ASSERT_EQ(run.resource_path_size(), 1);
        EXPECT_EQ(run.resource_path(0), "art_pig_" + md5.substr(0, 8) + "_" + md5 + ".ab");
    }
}

}
