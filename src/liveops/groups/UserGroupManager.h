#pragma once
// Keeps the player's two commercial segments: the user group that the server assigned, and the sub user group, which
// tells how soon after the install the player first paid. The sub user group only rises.
#include <cstdint>
#include <string>

#include "framework/Game.h"
#include "framework/Singleton.h"

namespace Game {

enum class CommercialUserType : int {
    JustEntered = 101,
    NotPaidWithin96hours = 201,
    FirstPayBetween24To48Hours = 301,
    FirstPayBetween48To72Hours = 302,
    FirstPayBetween72To96Hours = 303,
    FirstPayOver96Hours = 304,
    FirstPayWithin24hours = 401,
};
const char* NameOf(CommercialUserType type);

class UserGroupManager : public Singleton<UserGroupManager> {
public:
    static constexpr int NoUserGroup = 100;

    void Init();

    int UserGroup() const;
    int SubUserGroup() const;                        // a CommercialUserType
    std::string GetPlatformUserGroupString() const;  // "100_101"
    int64_t TimeAfterInstall() const;                // milliseconds

    void UpdateSubUserGroup();  // on every home entry and scene transition
    void OnConfigHubUpdated();

private:
    void OnIAPItemPaid();
    void SetSubUserGroup(CommercialUserType type);

    bool isInited = false;
};

}

extern template class Framework::Singleton<Game::UserGroupManager>;
