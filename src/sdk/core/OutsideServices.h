#pragma once
// Third-party services, as far as the SDK itself uses them. The plugin layer provides those that it has started. The
// game runs without any of them, so check first: if (auto* attribution = AttributionService::Find()) ...
#include <map>
#include <string>

#include "framework/Replaceable.h"
#include "platform/core/Callback.h"

namespace Sdk {

using TrackingParameters = std::map<std::string, std::string>;

// Knows which advertisement brought this player here.
class AttributionService : public Framework::Replaceable<AttributionService> {
public:
    struct Source {
        std::string tracker, network, campaign, adGroup, creative, clickLabel, fbInstallReferrer;
    };
    // What it has found out so far; empty until then.
    virtual Source GetSource() const { return {}; }
    virtual std::string GetTrackeeID() const { return {}; }  // its own name for this install
    virtual std::string GetInviteCode() const { return {}; }
    virtual std::string GetIdfa() const { return {}; }
    // What it passes on with everything that it reports.
    virtual void SetSessionParameter(const std::string& /*name*/, const std::string& /*value*/) {}
    virtual void SetPushToken(const std::string& /*token*/) {}
    virtual void TrackEvent(const std::string& name, const TrackingParameters& parameters) = 0;
    virtual void SetPartnerParameter(const std::string& name, const std::string& value) = 0;  // empty: no more
};

// Events, crash reports and values that can be changed without a new build.
class MobileServices : public Framework::Replaceable<MobileServices> {
public:
    virtual void TrackEvent(const std::string& name, const TrackingParameters& parameters) = 0;
    virtual void ReportProblem(const std::string& text) = 0;
    // Values not older than that are not fetched again. Answers on the main thread, with success once the new values
    // hold.
    virtual void FetchValues(int64_t seconds, Platform::Callback<bool> onEnd) = 0;
    virtual std::string Value(const std::string& key) const = 0;  // empty when there is none
};

// The social network's own event log. Provide it once that network's library is initialised.
class FacebookAppEvents : public Framework::Replaceable<FacebookAppEvents> {
public:
    // An event with parameters has the value 0, one without has no value.
    virtual void LogAppEvent(const std::string& name, const TrackingParameters& parameters) = 0;
};

// A social network or a device maker that vouches for the player.
class SignInService {
public:
    struct Answer {
        enum class End { Success, Cancelled, Failed } end = End::Failed;
        std::string token, authorizationCode;  // the code only from device makers
        bool limited = false;                  // the player allowed no tracking
    };
    virtual ~SignInService() = default;
    virtual void Login(Platform::Callback<const Answer&> onEnd) = 0;  // answers at once for who is signed in already
    virtual bool IsSignedIn() const { return false; }
    virtual void LogOut(Platform::Callback<bool> onEnd) = 0;
};

class FacebookSignIn : public SignInService, public Framework::Replaceable<FacebookSignIn> {
public:
    // Asks the player to confirm the sign-in again, and answers with a fresh token.
    virtual void ReauthFacebookToken(Platform::Callback<const Answer&> onEnd) { Login(onEnd); }
};
class AppleSignIn : public SignInService, public Framework::Replaceable<AppleSignIn> {};

}
