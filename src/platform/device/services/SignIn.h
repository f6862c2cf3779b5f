#pragma once
// The two sign-in services. Both show the same sheet, on which the player continues as a practice user or cancels. The
// id of the user NAME is "desktop-NAME", and the local game server reads it from the token.
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "platform/data/Field.h"
#include "platform/data/JsonValue.h"
#include "platform/device/services/DeviceService.h"

namespace Platform {

class SignInSheet : public DeviceService<SignInSheet> {
public:
    static constexpr const char* name = "sign-in";

    enum class Outcome { Ask, Accept, Cancel, Fail };
    void Open(Callback<Outcome> onAnswer);  // never answers with Ask
    std::string UserId() const { return "desktop-" + user; }

    // Switches for scripts and tests
    Outcome outcome = Outcome::Ask;
    std::string user = "Robin";

private:
    bool isOpen = false;
};

// The social network. Its access token outlives the run and is valid for sixty days.
class SocialNetwork : public DeviceService<SocialNetwork> {
public:
    static constexpr const char* name = "social";
    using Names = std::vector<std::string>;

    struct AccessToken {
        Field<std::string> text{"text"}, userId{"userId"}, userName{"userName"};
        Field<int64_t> expiresAt{"expiresAt"}, dataAccessExpiresAt{"dataAccessExpiresAt"};  // device milliseconds
        Field<Names> permissions{"permissions"};
    };
    // A limited login gives this JSON web token in place of an access token.
    struct AuthenticationToken {
        std::string text, nonce;
    };
    struct Result {
        bool cancelled = false;
        std::string error;
        JsonValue values;  // of a graph request
    };
    using OnResult = Callback<const Result*>;  // the result may be null

    void Init(std::string appId, Callback<> onInit, Callback<bool /*isGameShown*/> onHideGame);
    bool IsInitialized() const { return isInitialized; }
    const std::string& AppId() const { return appId; }
    void ActivateApp() { Note("activate"); }

    // Signing in
    void LogInWithReadPermissions(const Names& permissions, OnResult onEnd) { LogIn("read", permissions, {}, onEnd); }
    void LogInWithPublishPermissions(const Names& permissions, OnResult onEnd) {
        LogIn("publish", permissions, {}, onEnd);
    }
    void LogInLimited(const Names& permissions, std::string nonce, OnResult onEnd) {
        LogIn("limited", permissions, std::move(nonce), onEnd);
    }
    void LogOut();
    bool IsLoggedIn() const;
    std::optional<AccessToken> CurrentAccessToken() const;
    std::optional<AuthenticationToken> authenticationToken;
    std::string profileUserId;

    // A reauthorisation holds after the next refresh of the token.
    void ReauthorizeDataAccess() { isReauthorized = SignInSheet::Get().outcome <= SignInSheet::Outcome::Accept; }
    void RefreshCurrentAccessToken(Callback<> onEnd);

    // Graph requests and dialogs. Every user has the same two practice friends.
    using Texts = std::map<std::string, std::string>;
    void GraphGet(const std::string& query, OnResult onEnd);
    void GraphPost(const std::string& query, const Texts& form, OnResult onEnd);
    void AppRequest(const std::string& message, OnResult onEnd);
    void ShareLink(const std::string& link, const std::string& title, const std::string& description,
                   const std::string& picture) {
        Note("share {0}|{1}|{2}|{3}", link, title, description, picture);
    }

    // The app's event log
    void LogAppEvent(const std::string& event, std::optional<double> valueToSum, const Texts& parameters);
    void LogPurchase(double price, const std::string& currency, const Texts& parameters);

private:
    void LogIn(const char* kind, Names permissions, std::optional<std::string> nonce, OnResult onEnd);
    void Acknowledge(OnResult onEnd);
    void IssueToken(const Names& permissions, const std::optional<std::string>& nonce);

    std::string appId;
    Callback<bool> onHideGame;
    bool isInitialized = false, isReauthorized = false;
};

// The device maker's sign-in. It holds its answers back until Update is called.
class DeviceSignIn : public DeviceService<DeviceSignIn> {
public:
    static constexpr const char* name = "device-sign-in";

    enum class CredentialState { Revoked, Authorized, NotFound, Transferred };
    enum class ErrorCode { Unknown = 1000, Canceled, InvalidResponse, NotHandled, Failed };
    struct Error {
        ErrorCode code;
        std::string text;
    };
    struct Credential {
        std::string userId;
        bool isAccountId = true;  // false for a saved password, which has nothing but the user
        std::optional<std::string> fullName, email, identityToken, authorizationCode;
    };
    struct Scopes {
        bool fullName = false, email = false;
    };
    using OnSuccess = Callback<const Credential&>;
    using OnError = Callback<const Error&>;

    bool IsSupported() const { return Connect(); }
    void Update();
    void LogIn(Scopes scopes, OnSuccess onSuccess, OnError onError);
    void QuickLogIn(OnSuccess onSuccess, OnError onError);  // works only for somebody who has signed in before
    void GetCredentialState(const std::string& userId, Callback<CredentialState> onAnswer);
    Callback<const std::string&> onCredentialsRevoked;

    void PretendRevoked();  // for scripts and tests

private:
    std::vector<std::function<void()>> answers;
};

}
