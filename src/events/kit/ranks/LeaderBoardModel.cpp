#include "events/kit/ranks/LeaderBoardModel.h"

#include <stdexcept>
#include <type_traits>

#include "framework/Presence.h"
#include "platform/core/Log.h"
#include "platform/data/Json.h"
#include "platform/time/Timers.h"
#include "protocol/leaderboard_api.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/SaveComparison.h"

namespace Game {
namespace {

void FillBoardData(Protocol::LeaderboardData& data, const LeaderBoardPost& post) {
    data.set_leaderboard_type(post.type);
    data.set_score(std::to_string(post.score));
    data.set_extra(post.extraInfo);
    data.set_global_extra(post.gloablData);
    for (const auto& [key, value] : post.uniqueArgs) (*data.mutable_unique_args())[key] = value;
}

template <class Response, class Request>
void SendBoardRequest(const Request& request, LeaderBoardModel::RequestType requestType, const std::string& type,
                      const LeaderBoardModel::Answer& callback) {
    auto onResponse = [callback, requestType, type]([[maybe_unused]] const Response& response) {
        const Protocol::LeaderboardListItem* item = nullptr;
        if constexpr (std::is_same_v<Response, Protocol::SListMultipleLeaderboards>)
            if (auto found = response.leaderboards().find(type); found != response.leaderboards().end())
                item = &found->second;
        callback(true, requestType, item);
    };
    auto onError = [callback, requestType](Protocol::ErrorCode, const std::string& message, const Response*) {
        callback(false, requestType, nullptr);
        Log::Warning("### {0} response Error ###{1}", Response::descriptor()->name(), message);
    };
    APIManager::Instance().Send<Request, Response>(request, Unowned(onResponse), Unowned(onError));
}

}

bool LeaderBoardModel::CanRequest() {
    return Presence::IsThere() && SaveComparison::IsDone();
}

void LeaderBoardModel::Request(RequestType requestType, const LeaderBoardPost& post, Answer callback) {
    if (!CanRequest()) {
        After(Presence::Owner(), 0, [=] { callback(false, requestType, nullptr); });
        return;
    }
    switch (requestType) {
        case RequestType::CreateOrGet: return RequestByCreateOrGet(post, std::move(callback));
        case RequestType::Update: return RequestByUpdate(post, std::move(callback));
        case RequestType::Logout: return RequestByLogout(post.type, std::move(callback));
    }
    throw std::out_of_range(Format("requestType {0}", static_cast<int>(requestType)));
}

std::string LeaderBoardModel::WriteUniqueArgs(const OrderedMap<std::string, std::string>& uniqueArgs) {
    return WriteJson(uniqueArgs);
}

void LeaderBoardModel::RequestByCreateOrGet(const LeaderBoardPost& post, Answer callback) {
    Protocol::CListMultipleLeaderboards request;
    Protocol::LeaderboardQueryItem& query = *request.add_query_list();
    query.set_leaderboard_type(post.type);
    query.set_count(post.leadBoardLength);
    FillBoardData(*query.mutable_update_data(), post);
    Log::Debug("GlobalExtra:{0}", post.gloablData);
    Log::Debug("uniqueArgs:{0}", WriteUniqueArgs(post.uniqueArgs));
    SendBoardRequest<Protocol::SListMultipleLeaderboards>(request, RequestType::CreateOrGet, post.type, callback);
}

void LeaderBoardModel::RequestByUpdate(const LeaderBoardPost& post, Answer callback) {
    Protocol::CUpdateMultipleLeaderboards request;
    FillBoardData(*request.add_data_list(), post);
    SendBoardRequest<Protocol::SUpdateMultipleLeaderboards>(request, RequestType::Update, post.type, callback);
}

void LeaderBoardModel::RequestByLogout(const std::string& type, Answer callback) {
    Protocol::CQuitMultipleLeaderboards request;
    request.add_leaderboard_type_list(type);
    SendBoardRequest<Protocol::SQuitMultipleLeaderboards>(request, RequestType::Logout, type, callback);
}

}
