/*
 * Signs a practice user in for two services that share one sheet. SignInSheet::Open delivers an
 * outcome; SocialNetwork turns an acceptance into a token, and DeviceSignIn into a credential.
 * Preferences hold the access token and the device user's id, so later calls read the login from
 * there. SocialNetwork refuses a login until Init has finished, and DeviceSignIn queues its
 * answers until Update runs them.
 */
#include "platform/device/services/SignIn.h"

#include <algorithm>
#include <utility>

#include "platform/core/Clock.h"
#include "platform/data/Base64.h"
#include "platform/data/Json.h"
#include "platform/data/Preferences.h"
#include "platform/net/Http.h"

namespace Platform {

namespace {

// Sixty days are 5,184,000,000 ms, which does not fit into 32 bits.
constexpr int64_t signInDayMs = 86'400'000, accessTokenMs = 60 * signInDayMs, dataAccessMs = 90 * signInDayMs;

// Only the middle of the three parts carries data: the expiry in whole seconds, so
// 1,700,000,000,123 ms gives {"exp":1700000000}. JSON web tokens use the URL alphabet of base64
// without padding, hence the three replacements.
std::string WebTokenExpiringAt(int64_t deviceMs) {
    std::string payload = ToBase64(Format(R"({{"exp":{0}}})", deviceMs / 1000));
    std::erase(payload, '=');
    std::ranges::replace(payload, '+', '-');
    std::ranges::replace(payload, '/', '_');
    return "desktop." + payload + ".unsigned";
}

std::string PracticeEmail(const std::string& user) {
    return user + "@orchard.example";
}

// Only the first of them has a picture.
JsonValue PracticeFriends() {
    JsonValue image, picture, first, second, friends;
    image.Set("width", 50);
    image.Set("height", 50);
    image.Set("url", "https://orchard.example/alex.png");
    picture.Set("data", image);
    first.Set("id", "desktop-Alex");
    first.Set("name", "Alex");
    first.Set("picture", picture);
    second.Set("id", "desktop-Sam");
    second.Set("name", "Sam");
    friends.Add(first);
    friends.Add(second);
    return friends;
}

// Each pair brings its own leading blank, so the text can follow other words directly, and an
// empty map adds nothing.
std::string PairsText(const SocialNetwork::Texts& pairs) {
    std::string text;
    for (const auto& [key, value] : pairs) text += Format(" {0}={1}", key, value);
    return text;
}

}

void SignInSheet::Open(Callback<Outcome> onAnswer) {
    auto answer = [this, onAnswer](Outcome result) { Later([=] { onAnswer(result); }); };
    // A request made while the sheet is up fails by itself and leaves the open sheet to its first
    // caller.
    if (isOpen || Http::Reachability() == 0) return answer(Outcome::Fail);
    // An outcome set in advance answers without showing the sheet.
    if (outcome != Outcome::Ask) return answer(outcome);
    auto onChoice = [this, answer](bool accepted) {
        // Cleared before the answer goes out, so that whoever receives it can open the sheet
        // again.
        isOpen = false;
        answer(accepted ? Outcome::Accept : Outcome::Cancel);
    };
    isOpen = DeviceScreens::Get().openSheet({DeviceScreens::SheetKind::SignIn, user, {this, onChoice}});
    if (!isOpen) answer(Outcome::Fail);
}

// ---- The social network

void SocialNetwork::Init(std::string id, Callback<> onInit, Callback<bool> onHide) {
    appId = std::move(id);
    onHideGame = std::move(onHide);
    // The connection is tested when Init is called, but isInitialized changes only just before
    // onInit, which may therefore log in straight away.
    Later(
        [this, onInit, isWorking = Connect()] {
            isInitialized = isWorking;
            onInit();
        },
        0);
}

// The kind serves the journal only; it is the nonce that decides which token an acceptance yields.
void SocialNetwork::LogIn(const char* kind, Names permissions, std::optional<std::string> nonce, OnResult onEnd) {
    std::string asked;
    for (const std::string& permission : permissions) asked += ' ' + permission;
    Note("login {0}{1}", kind, asked);
    if (!isInitialized)
        return Later([onEnd, result = Result{.error = "the service has not started"}] { onEnd(&result); });

    // The token is issued first, so that both callbacks already see the new login. The result
    // lives on the stack here: a receiver must copy what it wants to keep beyond the call.
    auto onAnswer = [this, permissions, nonce, onEnd](SignInSheet::Outcome outcome) {
        if (outcome == SignInSheet::Outcome::Accept) IssueToken(permissions, nonce);
        onHideGame(true);
        const Result result{.cancelled = outcome == SignInSheet::Outcome::Cancel,
                            .error = outcome == SignInSheet::Outcome::Fail ? "the sign-in has failed" : ""};
        onEnd(&result);
    };
    // Paired with the onHideGame(true) in onAnswer, which follows every outcome, a failure
    // included.
    onHideGame(false);
    SignInSheet::Get().Open({this, onAnswer});
}

void SocialNetwork::IssueToken(const Names& permissions, const std::optional<std::string>& nonce) {
    const SignInSheet& sheet = SignInSheet::Get();
    profileUserId = sheet.UserId();
    // A limited login keeps its token in memory only, so it ends with the run and leaves
    // Preferences untouched.
    if (nonce) {
        authenticationToken = {WebTokenExpiringAt(Clock::DeviceMs() + accessTokenMs), *nonce};
        return;
    }
    AccessToken token;
    token.text = Format("{0}|{1}|{2}", profileUserId, sheet.user, PracticeEmail(sheet.user));
    token.userId = profileUserId;
    token.userName = sheet.user;
    token.expiresAt = Clock::DeviceMs() + accessTokenMs;
    token.dataAccessExpiresAt = Clock::DeviceMs() + dataAccessMs;
    token.permissions = permissions;
    Preferences::SetText(PreferenceKey("token"), WriteJson(token));
}

void SocialNetwork::LogOut() {
    Note("logout");
    Preferences::Delete(PreferenceKey("token"));
    authenticationToken.reset();
    profileUserId.clear();
}

bool SocialNetwork::IsLoggedIn() const {
    auto token = CurrentAccessToken();
    // An expired access token no longer counts as a login, though CurrentAccessToken still returns
    // it and a refresh can renew it.
    return authenticationToken || (token && token->expiresAt > Clock::DeviceMs());
}

std::optional<SocialNetwork::AccessToken> SocialNetwork::CurrentAccessToken() const {
    AccessToken token;
    std::string text = Preferences::GetText(PreferenceKey("token"));
    // A missing token and one that cannot be read look the same to the caller.
    if (text.empty() || !ReadJson(text, token, {.source = "the social network's token"})) return std::nullopt;
    return token;
}

void SocialNetwork::RefreshCurrentAccessToken(Callback<> onEnd) {
    Note("refresh");
    Later([this, onEnd] {
        // The token is read when the delayed part runs, so a logout made in the meantime is not
        // undone. Without a token or network nothing is renewed, yet onEnd is still called.
        if (auto token = CurrentAccessToken(); token && Http::Reachability() != 0) {
            token->expiresAt = Clock::DeviceMs() + accessTokenMs;
            // The reauthorisation is used up only by a refresh that takes place; one that fails
            // offline leaves it for the next.
            if (std::exchange(isReauthorized, false)) token->dataAccessExpiresAt = Clock::DeviceMs() + dataAccessMs;
            Preferences::SetText(PreferenceKey("token"), WriteJson(*token));
        }
        onEnd();
    });
}

void SocialNetwork::GraphGet(const std::string& query, OnResult onEnd) {
    Note("get {0}", query);
    Later([this, query, onEnd] {
        Result result;
        if (Http::Reachability() == 0) {
            result.error = "no network";
        } else if (query.find("friends") != query.npos) {
            result.values.Set("data", PracticeFriends());
        } else if (auto token = CurrentAccessToken()) {
            result.values.Set("id", token->userId.c_str());
            result.values.Set("name", token->userName.c_str());
            result.values.Set("email", PracticeEmail(token->userName));
        }
        onEnd(&result);
    });
}

void SocialNetwork::GraphPost(const std::string& query, const Texts& form, OnResult onEnd) {
    Note("post {0}{1}", query, PairsText(form));
    Acknowledge(onEnd);
}

void SocialNetwork::AppRequest(const std::string& message, OnResult onEnd) {
    Note("request {0}", message);
    Acknowledge(onEnd);
}

void SocialNetwork::Acknowledge(OnResult onEnd) {
    Later([onEnd] {
        Result result;
        if (Http::Reachability() == 0) result.error = "no network";
        // Success is simply the absence of an error, so offline the result holds both an error and
        // a false success.
        result.values.Set("success", result.error.empty());
        onEnd(&result);
    });
}

void SocialNetwork::LogAppEvent(const std::string& event, std::optional<double> valueToSum, const Texts& parameters) {
    Note("event {0}{1}{2}", event, valueToSum ? Format(" {0}", *valueToSum) : "", PairsText(parameters));
}

void SocialNetwork::LogPurchase(double price, const std::string& currency, const Texts& parameters) {
    Note("purchase {0} {1}{2}", price, currency, PairsText(parameters));
}

// ---- The device maker

void DeviceSignIn::Update() {
    // The list is emptied before the answers run, because an answer may queue another, for example
    // by logging in again. That one waits for the next Update.
    for (const auto& answer : std::exchange(answers, {})) answer();
}

void DeviceSignIn::LogIn(Scopes scopes, OnSuccess onSuccess, OnError onError) {
    Note("login");
    // Runs during Update and reads the sheet's user only then. Name and address stay unset, not
    // empty, unless the scopes ask for them.
    auto answer = [this, scopes, onSuccess, onError](SignInSheet::Outcome outcome) {
        if (outcome == SignInSheet::Outcome::Cancel) return onError({ErrorCode::Canceled, "the player has cancelled"});
        if (outcome == SignInSheet::Outcome::Fail) return onError({ErrorCode::Failed, "the sign-in has failed"});
        const SignInSheet& sheet = SignInSheet::Get();
        Credential credential{
            .userId = sheet.UserId(), .identityToken = sheet.UserId(), .authorizationCode = "desktop"};
        if (scopes.fullName) credential.fullName = sheet.user;
        if (scopes.email) credential.email = PracticeEmail(sheet.user);
        Preferences::SetText(PreferenceKey("user"), credential.userId);
        onSuccess(credential);
    };
    // The sheet's outcome is only queued here; acting on it is left to Update.
    SignInSheet::Get().Open(
        {this, [this, answer](SignInSheet::Outcome outcome) { answers.push_back([=] { answer(outcome); }); }});
}

void DeviceSignIn::QuickLogIn(OnSuccess onSuccess, OnError onError) {
    Note("quick-login");
    // Still shows the sheet, but with empty scopes, so the credential has neither name nor
    // address.
    if (!Preferences::GetText(PreferenceKey("user")).empty()) return LogIn({}, onSuccess, onError);
    answers.push_back([onError] { onError({ErrorCode::Unknown, "nobody has signed in before"}); });
}

void DeviceSignIn::GetCredentialState(const std::string& userId, Callback<CredentialState> onAnswer) {
    const std::string key = PreferenceKey("user"), known = Preferences::GetText(key);
    // With "desktop-Robin" stored, that id is Authorized and "desktop-Sam" is NotFound. A key that
    // exists with an empty text is the mark PretendRevoked leaves, and means Revoked.
    const auto state = known == userId                          ? CredentialState::Authorized
                       : Preferences::Has(key) && known.empty() ? CredentialState::Revoked
                                                                : CredentialState::NotFound;
    answers.push_back([=] { onAnswer(state); });
}

void DeviceSignIn::PretendRevoked() {
    // The id is captured before the next line empties it; in the other order the callback would
    // get an empty user.
    answers.push_back([this, user = Preferences::GetText(PreferenceKey("user"))] { onCredentialsRevoked(user); });
    Preferences::SetText(PreferenceKey("user"), "");
}

}
