#include "sdk/native/SableNativeBridge.h"

#include <stdexcept>

#include "framework/Singleton.h"
#include "platform/assets/Assets.h"
#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "platform/device/DeviceFacts.h"
#include "platform/device/DeviceSystem.h"
#include "platform/device/services/NativeHost.h"
#include "platform/device/services/SignIn.h"
#include "platform/scene/Screen.h"
#include "sdk/core/EncryptDecrypt.h"

namespace Sdk {

using Platform::AdFormat;
using Platform::NativeHost;
using Platform::SocialNetwork;

namespace {

struct NativeAdUnits {
    std::string interstitial, rewarded;
};

// A damaged list costs only these ads: the version code and everything else must still work.
NativeAdUnits ReadNativeAdUnits() {
    auto damaged = [](std::string_view reason) {
        Platform::Log::Error("the ad units of AppLovinSetting {0}", reason);
        return NativeAdUnits{};
    };
    auto file = Platform::Assets::Load<Platform::TextAsset>("Settings/AppLovinSetting");
    if (!file) return {};
    Platform::JsonValue apps;
    if (!Platform::ReadJson(EncryptDecrypt::Decrypt(file->text), apps, {.source = "AppLovinSetting"}) || !apps.IsList())
        return damaged("are not a list");
    for (const auto& [_, app] : apps) {
        for (const char* member : {"package", "inter-i", "rv-i", "inter-a", "rv-a"})
            if (!app.Has(member)) return damaged(Platform::Format("lack {0}", member));
        if (app["package"].As<std::string>() == NativeHost::applicationId)
            return {app["inter-a"].As<std::string>(), app["rv-a"].As<std::string>()};
    }
    return {};
}

// The bridge starts once a run, and remembers a failure.
struct NativeStart : Framework::Singleton<NativeStart> {
    NativeStart() {
        try {
            const NativeAdUnits units = ReadNativeAdUnits();
            if (!NativeHost::Get().HasActivity()) return;
            NativeHost::Get().Initialize(units.interstitial, units.rewarded);
            const Platform::DeviceFacts& device = Platform::DeviceFacts::Get();
            versionName = device.versionName;
            versionCode = device.versionCode;
            deviceType = device.type;
            isBound = true;
        } catch (const std::exception& error) {
            failure = error.what();
        }
    }

    bool isBound = false;
    std::string failure, versionName, deviceType;
    int versionCode = 0;
};

const NativeStart& Started() {
    const NativeStart& start = NativeStart::Instance();
    if (!start.failure.empty()) throw std::runtime_error("the native bridge did not start: " + start.failure);
    return start;
}

void RequireHost() {
    if (!Started().isBound) throw std::runtime_error("the native bridge has no activity");
}

NativeHost& Host() {
    RequireHost();
    return NativeHost::Get();
}

SocialNetwork& HostedNetwork() {
    RequireHost();
    return SocialNetwork::Get();
}

}

// ---- The build and the device

std::string SableNativeBridge::GetVersionName() {
    return Started().versionName;
}
int SableNativeBridge::GetVersionCode() {
    return Started().versionCode;
}
std::string SableNativeBridge::getDeviceType() {
    return Started().deviceType;
}
std::string SableNativeBridge::getDeivceId() {
    RequireHost();
    return Platform::DeviceFacts::Get().id;
}
std::string SableNativeBridge::getIMEI() {
    return Host().GetIMEI();
}
std::string SableNativeBridge::getAndroidID() {
    return Host().GetSystemId();
}
std::string SableNativeBridge::getMacAddress() {
    return Host().GetMacAddress();
}
int SableNativeBridge::GetAndroidSDKVersion() {
    return NativeHost::Get().GetSystemVersion();
}
ScreenOrientation SableNativeBridge::GetScreenOrientation() {
    return Platform::Screen::IsPortrait() ? ScreenOrientation::Portrait : ScreenOrientation::Landscape;
}
bool SableNativeBridge::IsAppInstalled(Text packageName) {
    return Host().IsAppInstalled(packageName);
}

// ---- The system

void SableNativeBridge::OpenNotifycationSetting() {
    Host().OpenNotificationSetting();
}
bool SableNativeBridge::IsUserNotificationEnabled() {
    return Host().areNotificationsEnabled;
}
void SableNativeBridge::ShowPrivacy(Text title, Text message, Text linkTitle, Text linkUrl, Text agreeTitle,
                                    Text cancelTitle, Text receiver) {
    Host().PopupPrivacy(title, message, linkTitle, linkUrl, agreeTitle, cancelTitle, receiver);
}
void SableNativeBridge::RequestInAppUpdate() {
    Host().RequestAppUpdate();
}
void SableNativeBridge::Copy(Text text) {
    RequireHost();
    Platform::DeviceSystem::SetClipboard(text);
}
std::string SableNativeBridge::Paste() {
    RequireHost();
    return Platform::DeviceSystem::Clipboard();
}

// ---- Social networks

bool SableNativeBridge::IsFacebookInstalled() {
    return Host().isSocialAppInstalled;
}
void SableNativeBridge::OpenFacebookAndroid(Text facebookUrl, Text pageId) {
    Host().OpenPage("facebook", facebookUrl, pageId);
}
void SableNativeBridge::OpenTwitterAndroid(Text name, Text pageId) {
    Host().OpenPage("twitter", name, pageId);
}
void SableNativeBridge::OpenInstagramAndroid(Text name, Text pageId) {
    Host().OpenPage("instagram", name, pageId);
}
bool SableNativeBridge::FBMessagerShare(Text linkUrl, Text imageUrl, Text pageId, Text title, Text subTitle,
                                        Text buttonText) {
    return Host().ShareByMessenger(linkUrl, imageUrl, pageId, title, subTitle, buttonText);
}

bool SableNativeBridge::isFaceBookAccessTokenActive() {
    auto token = HostedNetwork().CurrentAccessToken();
    return token && token->expiresAt > Platform::Clock::DeviceMs();
}

bool SableNativeBridge::isFacebookDataAccessExpired() {
    auto token = HostedNetwork().CurrentAccessToken();
    return token && token->dataAccessExpiresAt <= Platform::Clock::DeviceMs();
}

void SableNativeBridge::ReauthorizeFacebookDataAccess(Platform::Callback<int> onEnd) {
    SocialNetwork& network = HostedNetwork();
    network.ReauthorizeDataAccess();
    const Platform::Callback<> answer{&network, [onEnd] { onEnd(isFacebookDataAccessExpired() ? 0 : 1); }};
    network.RefreshCurrentAccessToken({&network, [&network, answer] { network.RefreshCurrentAccessToken(answer); }});
}

// ---- The native sound pool

void SableNativeBridge::InitSound(Text path) {
    Platform::Log::Debug("JJJJ initing Sound");
    Host().InitSoundPool(path);
}
int SableNativeBridge::LoadSound(Text soundName) {
    return Host().LoadSound(soundName);
}
int SableNativeBridge::PlaySound(Text soundName, bool loop) {
    return NativeSoundSwitch::Get().SoundClose() ? -1 : Host().PlaySound(soundName, loop);
}
void SableNativeBridge::StopSound(int soundId) {
    Host().StopSound(soundId);
}
void SableNativeBridge::PauseAllSound() {
    Host().PauseAllSound();
}
void SableNativeBridge::ResumeAllSound() {
    Host().ResumeAllSound();
}
void SableNativeBridge::ReleaseSoundPool() {
    Host().ReleaseSoundPool();
}
void SableNativeBridge::TestSound() {
    Host().TestSound();
}

// ---- Ads

void SableNativeBridge::RequestAndLoadInterstitialAd() {
    Host().LoadAd(AdFormat::Interstitial);
}
bool SableNativeBridge::IsInterstitialAdReady() {
    return Host().IsAdReady(AdFormat::Interstitial);
}
void SableNativeBridge::TryShowInterstitialAd() {
    Host().TryShowAd(AdFormat::Interstitial);
}
void SableNativeBridge::RequestAndLoadRVAd() {
    Host().LoadAd(AdFormat::Rewarded);
}
bool SableNativeBridge::IsRVAdReady() {
    return Host().IsAdReady(AdFormat::Rewarded);
}
void SableNativeBridge::TryShowRVAd() {
    Host().TryShowAd(AdFormat::Rewarded);
}

}
