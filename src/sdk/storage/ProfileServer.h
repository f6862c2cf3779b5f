#pragma once
// The copy of the save that the game server keeps, as StorageManager asks for it.
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "framework/Singleton.h"
#include "sdk/core/SdkEvents.h"

namespace Protocol {
enum CommonGameEventType : int;
}

namespace Sdk {

class ProfileServer {
public:
    enum class Result {
        Success,
        NoProfile,     // the server has no copy of this player
        OtherVersion,  // it has one of another version than the client named, and sends it along
        Refused,       // the server answers other requests, and not this one
        Failed,
    };
    struct Answer {
        Result result = Result::Failed;
        std::string error, message;  // the error's name, and what the server or the connection says about it
        ServerProfile profile;
    };
    // Exactly one answer, in a later frame.
    using OnAnswer = std::function<void(const Answer&)>;

    virtual ~ProfileServer() = default;
    virtual bool HasNetwork() const = 0;
    virtual bool HasLogin() const = 0;
    virtual void Get(uint64_t oldVersion, OnAnswer onAnswer) = 0;
    virtual void Create(const ServerProfile& profile, OnAnswer onAnswer) = 0;
    virtual void Update(const ServerProfile& profile, uint64_t oldVersion, OnAnswer onAnswer) = 0;
    // Analytics.
    virtual void Report(Protocol::CommonGameEventType event, std::vector<std::string> texts = {}) = 0;
};

// Whether the server goes on refusing the copy of the save, though it can be reached. Then something is wrong with the
// save, and nobody would notice before the player changes devices.
class RefusedCopy : public Framework::Singleton<RefusedCopy> {
public:
    void Note(const ProfileServer::Answer& answer);  // for each request that is about the copy
    void OnUploaded();
    bool IsNews() const { return isNews; }
    void SetTold();  // no news any more, until the server has taken a copy again

private:
    std::optional<double> since;  // real time of the first refusal in a row
    bool isNews = false;
};

}
