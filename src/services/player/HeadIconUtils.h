#pragma once
// Turns a player's avatar into the rows and sprites of its head and frame.
#include <memory>
#include <string>

#include "framework/Game.h"

namespace Config {
struct TableAvatar;
struct TableAvatarFrame;
}
namespace Platform {
class Sprite;
}
namespace Sdk {
class StorageAvatar;
class StorageRacer;
}

namespace Game {

// What a view needs to show one player.
struct AvatarViewState {
    static constexpr int NoFrame = -1;
    int HeadIconId = 0;
    int HeadIconFrameId = 0;
    std::string UserName;
    bool IsMe = false;

    bool operator==(const AvatarViewState&) const = default;
};

class HeadIconUtils {
public:
    using Picture = std::shared_ptr<const Sprite>;
    static constexpr int LeaderBoardMyDefaultFrameId = 10, LeaderBoardPlayerDefaultFrameId = 11;

    static AvatarViewState GetViewState(const Sdk::StorageAvatar& avatar);
    static AvatarViewState GetViewState(const Sdk::StorageRacer& racer);
    static AvatarViewState GetMyViewState();

    // The player's other device, or a rival's, may have a newer version, whose heads are unknown here. They look like
    // the first one. All four return null if the tables have no row for them.
    static const Config::TableAvatar* GetUserAvatar(const AvatarViewState& state);
    static Picture GetHeadIcon(const AvatarViewState& state);
    // A specified frame wins. Otherwise the player's own frame must outrank the head's default frame to be chosen.
    static const Config::TableAvatarFrame* GetUserAvatarFrame(const AvatarViewState& state,
                                                              int specifyFrameId = AvatarViewState::NoFrame);
    static Picture GetHeadIconFrame(const AvatarViewState& state, int specifyFrameId = AvatarViewState::NoFrame);

    static const Config::TableAvatar* GetUserAvatar(const Sdk::StorageAvatar& avatar) {
        return GetUserAvatar(GetViewState(avatar));
    }
    static const Config::TableAvatarFrame* GetUserAvatarFrame(const Sdk::StorageAvatar& avatar,
                                                              int specifyFrameId = AvatarViewState::NoFrame) {
        return GetUserAvatarFrame(GetViewState(avatar), specifyFrameId);
    }
    static Picture GetMyHead() { return GetHeadIcon(GetMyViewState()); }
    static Picture GetMyHeadFrame() { return GetHeadIconFrame(GetMyViewState()); }
    // Returns the frame that a leader board forces on a row. The player is anything with a member `IsMe`.
    template <class Player>
    static int GetLeaderBoardPlayerDefaultFrameId(const Player& player) {
        return player.IsMe ? LeaderBoardMyDefaultFrameId : LeaderBoardPlayerDefaultFrameId;
    }
    static bool SameAs(const AvatarViewState* a, const AvatarViewState* b) { return a && b ? *a == *b : a == b; }

    // Robots get their looks from these two.
    static int GetRandomHead();
    static int GetRandomHeadFrame();

    static void GetAvatar(int avatarId);  // adds a head to the player's collection
};

}
