#pragma once
#include <string>

#include "framework/SubSystem.h"

namespace Framework {

// Starts the plugin layer, once the gameplay subsystems exist, and tells the native side when the game pauses.
class SDKManagerPack : public GlobalSystem<SDKManagerPack>, public IInitable, public IOnApplicationPause {
public:
    void Init() override;
    void Release() override { OnApplicationPause(false); }
    void OnApplicationPause(bool paused) override;
    void InitNativeSound();

    std::string AdvertisingId;  // empty until it is known

private:
    void GetID(const std::string& advertisingId, bool trackingEnabled, const std::string& error);

    bool hasNativeSound = false, triedNativeSound = false;
};

}
