#include "plugins/account/FacebookManager.h"

#include "platform/core/Letters.h"
#include "platform/core/Log.h"
#include "platform/data/Json.h"
#include "platform/time/Timers.h"
#include "plugins/SDK.h"
#include "protocol/AnalyticsNames.h"
#include "protocol/bi.pb.h"
#include "sdk/account/AccountManager.h"
#include "sdk/api/BIManager.h"
#include "sdk/core/ConfigurationController.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/native/SableNativeBridge.h"

namespace Sdk {

namespace {

namespace Log = Platform::Log;
using Platform::Field;
using Platform::SocialNetwork;

// The graph's answer to a request for friends.
struct FacebookFriendImageModel {
    Field<int> Height{"Height"}, Width{"Width"};
    Field<bool> Is_sihouette{"Is_sihouette"};
    Field<std::string> Url{"Url"};
};
struct FacebookDataModel {
    Field<FacebookFriendImageModel> Data{"Data"};
};
struct FacebookFriendModel {
    Field<std::string> Id{"Id"}, Name{"Name"};
    Field<FacebookDataModel> Picture{"Picture"};
};
struct FacebookRawDataModel {
    Field<std::vector<FacebookFriendModel>> Data{"Data"};
};

template <class Event>
void ReportReauth(Protocol::CommonGameEventType type) {
    EventManager::Trigger(Event{});
    BIManager::Instance().SendCommonGameEvent(type);
}

void LogRawAnswer(const SocialNetwork::Result* result) {
    if (result) Log::Info("{0}", Platform::WriteJson(result->values));
}

}

// ---- Signing in

FacebookManager::FacebookManager() {
    auto& dispatcher = Bridgekit::SDK::GetInstance().loginDispatcher;
    if (!dispatcher) return;
    dispatcher->onLoginOver.Add(Finisher(this, "facebook登录失败{0}"));
    dispatcher->onLogoutOver.Add(Finisher(this, "解绑facebook失败{0}", "解绑facebook成功"));
    dispatcher->onReauthAccessTokenOver.Add(Finisher(this, "重新绑定facebook失败{0}", "重新绑定facebook成功"));
}

Bridgekit::IUserLogin* FacebookManager::Plugin() const {
    return Bridgekit::SDK::GetInstance().loginService.get();
}

Bridgekit::IUserLogin::Permissions FacebookManager::Permissions() const {
    namespace Codes = Bridgekit::Constants;
    const auto& settings = ConfigurationController::Instance();
    Bridgekit::IUserLogin::Permissions permissions;
    if (settings.kUserPermissionLoginToken) permissions.push_back(Codes::kUserPermissionLoginToken);
    if (settings.kUserPermissionBasicInfo) permissions.push_back(Codes::kUserPermissionBasicInfo);
    if (settings.kUserPermissionPublish) permissions.push_back(Codes::kUserPermissionPublish);
    if (settings.kUserPermissionFriendList) permissions.push_back(Codes::kUserPermissionFriendList);
    return permissions;
}

void FacebookManager::ReauthFacebookToken(Handler handler) {
    if (auto* plugin = Begin(std::move(handler))) plugin->ReauthToken(Permissions());
}

// ---- Friends

void FacebookManager::GetFBFriendInGame(OnFriends handler) {
    if (!AccountManager::Instance().HasBindFacebook()) return handler({});
    auto queue = [this, handler](const Friends& friends) { Platform::After(this, 0, [=] { handler(friends); }); };
    FetchFriends("me/friends?fields=id,name,picture", {this, queue});
}

void FacebookManager::GetFBFriendInvitable(OnFriends handler) {
    if (AccountManager::Instance().HasBindFacebook())
        FetchFriends("/me/invitable_friends?fields=id,name,picture", std::move(handler));
}

void FacebookManager::RequestFBData(Platform::Callback<int> handler) {
    using namespace Protocol;
    if (!SableNativeBridge::isFaceBookAccessTokenActive()) {
        Log::Info(" AccessToken is inactive, need ReauthFacebookAccessToken");
        return ReportReauth<ReauthFacebookAccessTokenComfirmEvent>(
            COMMON_GAME_EVENT_TYPE_REAUTH_FACEBOOK_ACCESS_TOKEN_COMFIRM);
    }
    if (!SableNativeBridge::isFacebookDataAccessExpired()) return handler(Valid);
    Log::Info(" DataAccess is Expired, need ReauthorizeFacebookDataAccess");
    ReportReauth<ReauthFacebookDataAccessPopEvent>(COMMON_GAME_EVENT_TYPE_REAUTH_FACEBOOK_DATA_ACCESS_POP);
    SableNativeBridge::ReauthorizeFacebookDataAccess(std::move(handler));
}

void FacebookManager::FetchFriends(std::string query, OnFriends deliver) {
    auto onAccess = [=, this](int access) {
        if (access == Renewed) {
            ReportReauth<ReauthFacebookDataAccessSuccessEvent>(
                Protocol::COMMON_GAME_EVENT_TYPE_REAUTH_FACEBOOK_DATA_ACCESS_SUCCESS);
        } else if (access != Valid) {
            ReportReauth<ReauthFacebookDataAccessFailureEvent>(
                Protocol::COMMON_GAME_EVENT_TYPE_REAUTH_FACEBOOK_DATA_ACCESS_FAILURE);
            return deliver({});
        }
        SocialNetwork::Get().GraphGet(query,
                                      {this, [=, this](const GraphResult* result) { deliver(ReadFriends(result)); }});
    };
    RequestFBData({this, onAccess});
}

FacebookManager::Friends FacebookManager::ReadFriends(const GraphResult* result) const {
    if (!result) return {};
    if (!result->error.empty()) {
        Log::Info("Error fetching friends : {0}", result->error);
        CheckGraphAPIError(*result);
        return {};
    }
    FacebookRawDataModel answer;
    if (!Platform::ReadJson(Platform::WriteJson(result->values), answer, {.anyCase = true, .source = "friends"}))
        return {};
    Friends friends;
    for (const FacebookFriendModel& each : answer.Data) {
        const FacebookFriendImageModel& image = each.Picture.Data;
        friends.push_back({each.Id, each.Name, image.Url, image.Height, image.Width, image.Is_sihouette});
    }
    Log::Info("Friends Count = {0}", friends.size());
    return friends;
}

void FacebookManager::CheckGraphAPIError(const GraphResult& result) const {
    const std::string raw = Platform::WriteJson(result.values);
    Protocol::BiEventCommon::ErrorEvent event;
    event.set_err_no("FacebookGraphAPIError");
    event.set_errmsg(Platform::Format("error : {0} result : {1}", result.error, raw));
    BIManager::Instance().SendErrorEvent(event);

    if (!result.values.IsObject()) return Log::Info("FB.API error json format = {0}", raw);
    const Platform::JsonValue& error = result.values["error"];
    if (Platform::ToLower(error["type"].As<std::string>()) != "oauthexception") return;
    bool isPasswordChanged =
        error["code"].As<std::string>() == "190" && error["error_subcode"].As<std::string>() == "460";
    if (isPasswordChanged || !ReauthFacebookAccessTokenCareCode)
        EventManager::Trigger(ReauthFacebookAccessTokenComfirmEvent{});
}

// ---- Requests and sharing

bool FacebookManager::SendRequest(const std::vector<std::string>& ids) {
    if (!ids.empty())
        SocialNetwork::Get().GraphPost(Platform::Format("{0}/apprequests", ids.front()),
                                       {{"action_type", "SEND"}, {"message", "Come play"}}, LogRawAnswer);
    return false;
}

bool FacebookManager::AppRequest(Text message) {
    SocialNetwork::Get().AppRequest(message, LogRawAnswer);
    return true;
}

bool FacebookManager::MessangerShare(Text linkUrl, Text imageUrl, Text pageId, Text title, Text subtitle,
                                     Text buttonText) {
    return SableNativeBridge::FBMessagerShare(linkUrl, imageUrl, pageId, title, subtitle, buttonText);
}

bool FacebookManager::FeedShare(Text link, Text linkName, Text, Text linkDescription, Text picture, Text) {
    SocialNetwork::Get().ShareLink(link, linkName, linkDescription, picture);
    return true;
}

}
