#pragma once
// The gateway to the application's native side. It starts at the first call. If that start fails, every call that needs
// the native side throws for the rest of the run. Main thread only.
#include <string>

#include "framework/Replaceable.h"
#include "platform/core/Callback.h"

namespace Sdk {

// The audio player says whether the player has switched sounds off.
class NativeSoundSwitch : public Framework::Replaceable<NativeSoundSwitch> {
public:
    virtual bool SoundClose() const { return false; }
};

enum class ScreenOrientation { Portrait, Landscape };

class SableNativeBridge {
    using Text = const std::string&;

public:
    // The build and the device
    static std::string GetVersionName();
    static int GetVersionCode();
    static std::string getDeviceType();
    static std::string getDeivceId();
    static std::string getIMEI();
    static std::string getAndroidID();
    static std::string getMacAddress();
    static int GetAndroidSDKVersion();  // 0 when it is unknown
    static ScreenOrientation GetScreenOrientation();
    static bool IsAppInstalled(Text packageName);

    // The system
    static void OpenNotifycationSetting();
    static bool IsUserNotificationEnabled();
    static void ShowPrivacy(Text title, Text message, Text linkTitle, Text linkUrl, Text agreeTitle, Text cancelTitle,
                            Text receiver);
    static void RequestInAppUpdate();
    static void Copy(Text text);
    static std::string Paste();

    // Social networks
    static bool IsFacebookInstalled();
    static void OpenFacebookAndroid(Text facebookUrl, Text pageId);
    static void OpenTwitterAndroid(Text name, Text pageId);
    static void OpenInstagramAndroid(Text name, Text pageId);
    static bool FBMessagerShare(Text linkUrl, Text imageUrl, Text pageId, Text title, Text subTitle, Text buttonText);
    static bool isFaceBookAccessTokenActive();
    static bool isFacebookDataAccessExpired();
    static void ReauthorizeFacebookDataAccess(Platform::Callback<int> onEnd);  // 1 when access holds again, else 0

    // The native sound pool
    static void InitSound(Text path);
    static int LoadSound(Text soundName);
    static int PlaySound(Text soundName, bool loop);  // -1 while sounds are switched off
    static void StopSound(int soundId);
    static void PauseAllSound();
    static void ResumeAllSound();
    static void ReleaseSoundPool();
    static void TestSound();

    // Ads that bypass the ads manager
    static void RequestAndLoadInterstitialAd();
    static bool IsInterstitialAdReady();
    static void TryShowInterstitialAd();
    static void RequestAndLoadRVAd();
    static bool IsRVAdReady();
    static void TryShowRVAd();

    // These have an effect only on iOS.
    static void OpenSettingIOS() {}
    static void OpenAppStoreRate(Text /*rateUrl*/) {}
    static void ShowRateUsViewController(Text /*url*/, Text /*title*/, Text /*message*/, Text /*rate*/, Text /*later*/,
                                         Text /*never*/, Text /*receiver*/) {}
    static void SaveDataToKeyChain(Text /*key*/, Text /*data*/) {}
    static std::string GetDataFromKeyChain(Text /*key*/) { return {}; }
    static bool IsNotificationPermissionOpen() { return true; }
    static void RequestTrackingAuthorization(Text /*receiver*/) {}
    static bool NeedTrackingAuthorization() { return false; }
    static bool IOSSAvailableFourteenFive() { return false; }
    static int ATTStatus() { return -1; }
};

}
