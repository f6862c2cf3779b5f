#include "plugins/SDKManagerPack.h"

#include "framework/Feature.h"
#include "plugins/SDK.h"
#include "plugins/ads/AdsManager.h"
#include "plugins/mediation/MaxPlugin.h"
#include "plugins/services/GooglePlayReviewManager.h"
#include "sdk/core/Utils.h"
#include "sdk/native/SableNativeBridge.h"
#include "services/audio/AudioPlayer.h"
#include "services/player/StoreReview.h"

namespace Framework {

void SDKManagerPack::Init() {
    constexpr bool isLowPowerDevice = false;
    Bridgekit::SDK::GetInstance().Initialize(isLowPowerDevice);
    Sdk::Utils::GetADIDByPlatformAsync({this, &SDKManagerPack::GetID});
}

void SDKManagerPack::GetID(const std::string& advertisingId, bool trackingEnabled, const std::string& error) {
    AdvertisingId = advertisingId;
    Platform::Log::Debug("advertisingId {0} {1} {2}", advertisingId, trackingEnabled ? "True" : "False", error);
}

void SDKManagerPack::InitNativeSound() {
    if (std::exchange(triedNativeSound, true)) return;
    Sdk::SableNativeBridge::InitSound("Export/Audios/Sound");
}

}

namespace Game {

namespace {

class PlayerSoundSwitch : public NativeSoundSwitch {
    bool SoundClose() const override { return AudioPlayer::Instance().SoundClose(); }
};

class ReviewPrompt : public StoreReview {
    void Prepare() override { Bridgekit::GooglePlayReviewManager::Instance().Prepare(); }
    void OpenReview() override { Bridgekit::GooglePlayReviewManager::Instance().OpenReview(); }
};

}

void AddPlugins(Feature& feature) {
    using namespace Bridgekit;
    feature.SubSystem<SDKManagerPack>(SubSystemOrder::SDKManagerPack);
    feature.OnLoad(LoadStep::NativeSound, [] { SDKManagerPack::Instance().InitNativeSound(); });
    feature.Provide<PlayerSoundSwitch>();
    feature.Provide<ReviewPrompt>();
    feature.Add(
        AdsProviderRow{AdsProviderOrder::Mediation, Constants::MAX, [] { return std::make_shared<MaxPlugin>(); }});
}

}
