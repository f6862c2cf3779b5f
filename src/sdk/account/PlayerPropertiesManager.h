#pragma once
#include <functional>
#include <memory>
#include <string>

#include "framework/Manager.h"
#include "framework/Presence.h"

namespace Protocol {
class Personas;
}

namespace Sdk {

// How likely the player is to buy. A campaign may give any other number above 0.
enum class PlayerPurchaseType { Unknown, Paid, HighPossibility, LowPossibility, NoPossibility };

// The properties by which the server segments players: sent every five minutes, fetched every two.
class PlayerPropertiesManager : public Framework::Manager<PlayerPropertiesManager> {
public:
    void Init();
    void Upload();
    static void Forget();  // before Init for another player

    PlayerPurchaseType GetPlayerPurchaseType() const { return playerType; }
    const Protocol::Personas& PlayerProperties() const { return *personas; }  // as last fetched, in this run or before
    bool IsInitialized() const { return isInitialized; }                      // fetched in this run

    void OnCreate() override;
    void OnFrame() override;

private:
    void Sync();
    void FetchPlayerPurchaseType();
    void FetchMarketingOverrides();
    void OnMarketingGroups(const std::string& json);

    double syncTimer = 0, uploadTimer = 0;
    Framework::OfPlayer<bool> isSyncing;
    bool isInitialized = false;
    PlayerPurchaseType playerType = PlayerPurchaseType::Unknown;
    std::shared_ptr<Protocol::Personas> personas;
};

}
