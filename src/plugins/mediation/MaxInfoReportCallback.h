#pragma once
// Receives the native side's descriptions of mediation ads, stamps each with the id of its load, and sends it to the
// attribution service in the next frame.
#include <deque>
#include <string>

#include "platform/data/JsonValue.h"
#include "platform/device/services/Mediation.h"
#include "platform/scene/Component.h"

namespace Bridgekit {

class MaxPlugin;

class MaxInfoReportCallback : public Platform::Component, public Platform::NativeMessageReceiver {
public:
    static constexpr const char* CallbackObjectName = "[MaxInfoReport]";
    static void Setup(MaxPlugin& plugin);

    // Each message is a JSON object.
    void OnLoaded(const std::string& message) { Receive("loaded", message); }
    void OnImpression(const std::string& message) { Receive("impression", message); }
    void OnClicked(const std::string& message) { Receive("clicked", message); }
    void OnNativeMessage(std::string_view method, const std::string& message) override;

    // Makes the same reports from the mediation service's own events, for a platform without the native side.
    void OnMediationReport(const Platform::AdReport& report);

    void OnFrame() override;

private:
    using Describe = Platform::Query<Platform::JsonValue>;
    void Receive(const char* kind, const std::string& message);
    void Enqueue(const char* kind, Describe describe);
    Platform::JsonValue Convert(const char* adType, const Platform::AdInfo& ad) const;

    Platform::Ref<MaxPlugin> plugin;
    std::deque<Platform::Callback<>> actions;
};

}
