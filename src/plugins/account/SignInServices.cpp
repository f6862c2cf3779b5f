// Lets the account manager, which lies in a lower storey, sign in through the two managers of this folder.
#include "framework/Feature.h"
#include "plugins/account/AppleLoginManager.h"
#include "plugins/account/FacebookManager.h"
#include "sdk/core/OutsideServices.h"

namespace Game {

namespace {

using Answer = Sdk::SignInService::Answer;
using OnAnswer = Callback<const Answer&>;

Answer AnswerOf(const Bridgekit::UserInfo* user, const Bridgekit::SDKError& error) {
    if (error.err == Bridgekit::Constants::kErrorUserCanceled) return {Answer::End::Cancelled};
    if (!error.IsSuccess() || !user) return {Answer::End::Failed};
    return {.end = Answer::End::Success,
            .token = user->appleIdentityToken.empty() ? user->userToken : user->appleIdentityToken,
            .authorizationCode = user->appleAuthorizationCode,
            .limited = user->facebookMode == 1};
}

Sdk::LoginAdapter::Handler Answering(OnAnswer onEnd) {
    return Unowned([onEnd](const std::string&, const Bridgekit::UserInfo* user, const Bridgekit::SDKError& error) {
        onEnd(AnswerOf(user, error));
    });
}

template <class Service, class Adapter>
class AdaptedSignIn : public Service {
    void Login(OnAnswer onEnd) override {
        Adapter& adapter = Adapter::Instance();
        if (adapter.IsLoggedIn()) return onEnd(AnswerOf(adapter.GetUserInfo(), {}));
        adapter.Login(Answering(onEnd));
    }
    bool IsSignedIn() const override { return Adapter::Instance().IsLoggedIn(); }
    void LogOut(Callback<bool> onEnd) override {
        Adapter::Instance().LogOut(Unowned([onEnd](const std::string&, const Bridgekit::UserInfo*,
                                                   const Bridgekit::SDKError& error) { onEnd(error.IsSuccess()); }));
    }
};

class SocialSignIn : public AdaptedSignIn<Sdk::FacebookSignIn, Sdk::FacebookManager> {
    void ReauthFacebookToken(OnAnswer onEnd) override {
        Sdk::FacebookManager::Instance().ReauthFacebookToken(Answering(onEnd));
    }
};

}

void AddSignInServices(Feature& feature) {
    feature.Provide<SocialSignIn>();
    if (Sdk::AppleLoginManager::IsCurrentPlatformSupported())
        feature.Provide<AdaptedSignIn<Sdk::AppleSignIn, Sdk::AppleLoginManager>>();
}

}
