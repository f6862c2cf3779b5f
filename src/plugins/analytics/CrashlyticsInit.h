#pragma once
#include <optional>
#include <string>

#include "platform/device/services/AppServices.h"
#include "platform/scene/Component.h"

namespace Bridgekit {

// Starts the mobile app services and keeps them informed for the whole run: it hands them the player's id, passes their
// messages and links on, and registers the push token with the game server.
class CrashlyticsInit : public Platform::Component {
public:
    void OnStart() override;
    void OnFrame() override;

private:
    void OnDependenciesChecked(Platform::AppServices::Status status);
    void OnTokenReceived(const std::string& token);
    void OnMessageReceived(const std::optional<Platform::AppServices::Texts>& data);
    void OnDynamicLink(const std::string& url);
    void SendToken();

    uint64_t toldPlayerId = 0;  // the player whose id the services have
    bool tokenUpdated = false;  // the game server has yet to hear of the token
};

}
