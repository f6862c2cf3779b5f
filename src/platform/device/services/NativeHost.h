#pragma once
// The application's native side. The desktop has a clipboard and a browser; it has no other apps, no phone ids and no
// native sound pool, so those calls are only recorded.
#include <map>
#include <string>

#include "platform/device/services/DeviceService.h"
#include "platform/device/services/Mediation.h"

namespace Platform {

class NativeHost : public DeviceService<NativeHost> {
    using Text = const std::string&;

public:
    static constexpr const char* name = "native";
    static constexpr const char* applicationId = "com.brightwell.quietorchardlane";

    bool HasActivity() const { return Connect(); }
    void Initialize(Text interstitialUnit, Text rewardedUnit);

    // The device and the system
    std::string GetIMEI() const { return {}; }
    std::string GetSystemId() const { return InstallId("system").substr(0, 16); }
    std::string GetMacAddress() const { return "02:00:00:00:00:00"; }  // what a phone answers without permission
    int GetSystemVersion() const { return 0; }
    bool IsAppInstalled(Text packageName) const { return packageName == applicationId; }
    void OpenNotificationSetting() { Note("notification-setting"); }
    void PopupPrivacy(Text title, Text message, Text linkTitle, Text linkUrl, Text agree, Text cancel, Text receiver) {
        Note("privacy {0}|{1}|{2}|{3}|{4}|{5}|{6}", title, message, linkTitle, linkUrl, agree, cancel, receiver);
    }
    void StartActivity(Text action, Text link, Text packageName);  // throws if it cannot be started
    void RequestAppUpdate() { Note("app-update"); }

    // Social networks
    void OpenPage(Text network, Text page, Text pageId);
    bool ShareByMessenger(Text link, Text image, Text pageId, Text title, Text subTitle, Text button);

    // Sounds
    void InitSoundPool(Text path) { Note("sound-pool {0}", path); }
    int LoadSound(Text sound) { return soundIds.try_emplace(sound, soundIds.size() + 1).first->second; }
    int PlaySound(Text sound, bool loop);
    void StopSound(int soundId) { Note("stop-sound {0}", soundId); }
    void PauseAllSound() { Note("pause-sounds"); }
    void ResumeAllSound() { Note("resume-sounds"); }
    void ReleaseSoundPool() { soundIds.clear(); }
    void TestSound() { Note("test-sound"); }

    // Ads of the two units that Initialize named
    void LoadAd(AdFormat format);
    bool IsAdReady(AdFormat format) const { return Mediation::Get().IsReady(UnitOf(format)); }
    void TryShowAd(AdFormat format);

    // Switches for scripts and tests
    bool areNotificationsEnabled = true, isSocialAppInstalled = false;

private:
    Text UnitOf(AdFormat format) const { return format == AdFormat::Rewarded ? rewardedUnit : interstitialUnit; }

    std::string interstitialUnit, rewardedUnit;
    std::map<std::string, int> soundIds;
};

}
