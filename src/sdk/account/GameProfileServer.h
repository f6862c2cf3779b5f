#pragma once
#include "sdk/storage/ProfileServer.h"

namespace Sdk {

// The server's copy of the save, through the game server's door.
class GameProfileServer : public ProfileServer {
public:
    bool HasNetwork() const override;
    bool HasLogin() const override;
    void Get(uint64_t oldVersion, OnAnswer onAnswer) override;
    void Create(const ServerProfile& profile, OnAnswer onAnswer) override;
    void Update(const ServerProfile& profile, uint64_t oldVersion, OnAnswer onAnswer) override;
    void Report(Protocol::CommonGameEventType event, std::vector<std::string> texts) override;
};

}
