/*
 * Leaves most native calls as a line in the journal. OpenPage goes on to DeviceSystem, and the ad
 * calls go on to Mediation with the unit that Initialize stored for the format.
 */
#include "platform/device/services/NativeHost.h"

#include <stdexcept>

#include "platform/device/DeviceSystem.h"

namespace Platform {

void NativeHost::Initialize(Text interstitial, Text rewarded) {
    Note("initialize [{0}] [{1}]", interstitial, rewarded);
    interstitialUnit = interstitial;
    rewardedUnit = rewarded;
}

void NativeHost::StartActivity(Text action, Text link, Text packageName) {
    if (!HasActivity()) throw std::runtime_error("there is no activity to start from");
    Note("activity {0} {1} {2}", action, link, packageName);
}

void NativeHost::OpenPage(Text network, Text page, Text pageId) {
    Note("page {0} {1} {2}", network, page, pageId);
    DeviceSystem::OpenAddress(page);  // refuses a page that is given by its name alone
}

bool NativeHost::ShareByMessenger(Text link, Text image, Text pageId, Text title, Text subTitle, Text button) {
    Note("share {0}|{1}|{2}|{3}|{4}|{5}", link, image, pageId, title, subTitle, button);
    return isSocialAppInstalled;
}

int NativeHost::PlaySound(Text sound, bool loop) {
    Note("play-sound {0} {1}", sound, loop);
    // Ids count the distinct sounds from 1: the second new sound gets 2, and playing the first
    // again still returns 1, until ReleaseSoundPool starts the count afresh.
    return LoadSound(sound);
}

void NativeHost::LoadAd(AdFormat format) {
    // Both units are empty until Initialize has run, so an earlier call loads nothing.
    if (!UnitOf(format).empty()) Mediation::Get().Load(format, UnitOf(format));
}

void NativeHost::TryShowAd(AdFormat format) {
    if (IsAdReady(format)) Mediation::Get().Show(UnitOf(format), "");
}

}
