#pragma once
// The account's way to the social network: signing in, and the friends, requests and sharing that it offers. Do not use
// it before the plugins have started. Everything runs on the main thread.
#include <string>
#include <vector>

#include "framework/Singleton.h"
#include "platform/device/services/SignIn.h"
#include "plugins/account/LoginAdapter.h"

namespace Sdk {

struct FacebookFriendInfoModel {
    std::string Id, Name, AvatarUrl;
    int AvatarHeight = 0, AvatarWidth = 0;
    bool Is_sihouette = false;
};

class FacebookManager : public Framework::Singleton<FacebookManager>, public LoginAdapter {
    using Text = const std::string&;

public:
    using Friends = std::vector<FacebookFriendInfoModel>;
    using OnFriends = Platform::Callback<const Friends&>;
    using GraphResult = Platform::SocialNetwork::Result;
    enum DataAccess : int { Refused = 0, Renewed = 1, Valid = 100 };

    FacebookManager();
    void ReauthFacebookToken(Handler handler = {});

    // Friends. Failures give an empty list, but an inactive token gives no answer at all.
    void GetFBFriendInGame(OnFriends handler);     // answers at once without a bound account, else in a later frame
    void GetFBFriendInvitable(OnFriends handler);  // does not answer without a bound account
    void RequestFBData(Platform::Callback<int /*DataAccess*/> handler);
    // Reports a failed graph request, and asks for a new token if that is the cure.
    void CheckGraphAPIError(const GraphResult& result) const;
    bool ReauthFacebookAccessTokenCareCode = true;  // asks only after a changed password

    // Requests and sharing.
    bool SendRequest(const std::vector<std::string>& ids);
    bool AppRequest(Text message);
    bool MessangerShare(Text linkUrl, Text imageUrl, Text pageId, Text title, Text subtitle, Text buttonText);
    bool FeedShare(Text link, Text linkName, Text linkCaption, Text linkDescription, Text picture, Text mediaSource);

    // The game has nothing to do on these.
    void OnFacebookAuthExpire() {}
    void HandleFacebookDelegate(const GraphResult*) {}
    void HandleFacebookDelegate1(const GraphResult*) {}

private:
    Bridgekit::IUserLogin* Plugin() const override;
    Bridgekit::IUserLogin::Permissions Permissions() const override;
    void FetchFriends(std::string query, OnFriends deliver);
    Friends ReadFriends(const GraphResult* result) const;
};

}
