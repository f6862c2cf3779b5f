#include "local/Services.h"

#include <gtest/gtest.h>
#include <httplib.h>

#include <filesystem>
#include <fstream>

#include "platform/data/Digest.h"
#include "protocol/Frame.h"
#include "protocol/account.pb.h"
#include "protocol/error_code.pb.h"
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
        services = std::make_unique<Local::Services>(Local::Options{.dataFolder = folder / "data", .resourceFolder = folder / "files"});
    }

    // The error number of the answer, -1 when none arrived.
    template <class Response, class Request>
    int Call(const char* verb, const char* path, const Request& request, Response& response) {
        httplib::Headers headers{{"x-method", verb}, {"x-token", token}};
        auto answer = httplib::Client(services->GameAddress())
                          .Post(path, headers, Protocol::SealFrame(request.SerializeAsString(), secret, false), "application/octet-stream");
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

}
