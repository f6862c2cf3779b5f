#pragma once
#include <string>

#include "framework/SubSystem.h"

namespace Framework {

// Starts the plugin layer, once the gameplay subsystems exist, and the native sound pool.
class SDKManagerPack : public GlobalSystem<SDKManagerPack>, public IInitable {
public:
    void Init() override;
    void InitNativeSound();

    std::string AdvertisingId;  // empty until it is known

private:
    void GetID(const std::string& advertisingId, bool trackingEnabled, const std::string& error);

    bool triedNativeSound = false;
};

}
