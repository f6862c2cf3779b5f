#include "sdk/account/GameProfileServer.h"

#include "platform/core/Clock.h"
#include "protocol/Names.h"
#include "protocol/error_code.pb.h"
#include "protocol/profile.pb.h"
#include "sdk/account/AccountManager.h"
#include "sdk/api/APIManager.h"
#include "sdk/api/BIManager.h"

namespace Sdk {

using namespace Protocol;

namespace {

ServerProfile Read(const Profile& profile) {
    return {profile.json(), profile.version(), profile.force()};
}

void Write(const ServerProfile& from, Profile& to) {
    to.set_json(from.json);
    to.set_version(from.version);
}

// A heart beat is answered every minute. If that goes on, it is not the connection that fails.
bool IsServerThere() {
    constexpr uint64_t recently = 90'000;  // ms
    return static_cast<uint64_t>(Platform::Clock::DeviceMs()) - APIManager::Instance().GetLastSyncLocalTime() <
           recently;
}

template <class Request, class Response>
void Send(const Request& request, ProfileServer::OnAnswer onAnswer) {
    using Result = ProfileServer::Result;
    APIManager::Instance().Send<Request, Response>(
        request, Platform::Unowned([=](const Response& response) {
            ProfileServer::Answer answer{.result = Result::Success};
            if constexpr (requires { response.profile(); }) answer.profile = Read(response.profile());
            onAnswer(answer);
        }),
        Platform::Unowned([=](ErrorCode error, const std::string& message, const Response* response) {
            ProfileServer::Answer answer{.error = NameOf(error), .message = message};
            const bool isForAll = error == SERVER_MAINTAINING_ERROR || error == TOKEN_EXPIRE_ERROR;
            if (IsServerThere() && !isForAll) answer.result = Result::Refused;
            if (error == PROFILE_NOT_EXISTS_ERROR) answer.result = Result::NoProfile;
            if constexpr (requires { response->profile(); })
                if (error == PROFILE_VERSION_CONFLICTION_ERROR && response && response->has_profile()) {
                    answer.result = Result::OtherVersion;
                    answer.profile = Read(response->profile());
                }
            onAnswer(answer);
        }));
}

}

bool GameProfileServer::HasNetwork() const {
    return APIManager::Instance().HasNetwork();
}
bool GameProfileServer::HasLogin() const {
    return AccountManager::Instance().HasLogin();
}

void GameProfileServer::Get(uint64_t oldVersion, OnAnswer onAnswer) {
    CGetProfile request;
    request.set_old_version(oldVersion);
    Send<CGetProfile, SGetProfile>(request, onAnswer);
}

void GameProfileServer::Create(const ServerProfile& profile, OnAnswer onAnswer) {
    CCreateProfile request;
    Write(profile, *request.mutable_profile());
    Send<CCreateProfile, SCreateProfile>(request, onAnswer);
}

void GameProfileServer::Update(const ServerProfile& profile, uint64_t oldVersion, OnAnswer onAnswer) {
    CUpdateProfile request;
    Write(profile, *request.mutable_profile());
    request.set_old_version(oldVersion);
    Send<CUpdateProfile, SUpdateProfile>(request, onAnswer);
}

void GameProfileServer::Report(CommonGameEventType event, std::vector<std::string> texts) {
    BIManager::Instance().SendCommonGameEvent(event, std::move(texts));
}

}
