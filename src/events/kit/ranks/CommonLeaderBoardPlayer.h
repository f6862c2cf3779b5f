#pragma once
// One rank of a leader board and the person who holds it now. Its sort controller owns it.
#include <cstdint>
#include <optional>
#include <string>

#include "game/economy/ResData.h"
#include "platform/core/Object.h"
#include "services/player/HeadIconUtils.h"

namespace Protocol {
class LeaderboardEntry;
}
namespace Sdk {
class StorageCommonLeaderBoard;
}

namespace Game {

class CommonLeaderBoardPlayerSortController;

// The player's card, which the server stores with each entry as JSON.
struct CommonLeaderBoardPlayerServerStruct {
    bool IsFake = false;  // The server made this player up.
    int StarCount = 0;
    uint64_t StarUpdateTime = 0, PlayerId = 0;
    std::string PlayerName;
    int AvatarIconId = 0, AvatarIconFrameId = 0;
    std::optional<AvatarViewState> ViewState;

    bool operator==(const CommonLeaderBoardPlayerServerStruct&) const = default;

    static CommonLeaderBoardPlayerServerStruct OfLocalPlayer(const StorageCommonLeaderBoard& record);
    // Reads an entry's card and gives a robot its name and looks. An unreadable card counts as a robot's.
    static CommonLeaderBoardPlayerServerStruct HandleServerRobotData(const Protocol::LeaderboardEntry& entry);
    std::string ToJson() const;
};

class CommonLeaderBoardPlayer : public Object {
public:
    using Card = CommonLeaderBoardPlayerServerStruct;

    explicit CommonLeaderBoardPlayer(CommonLeaderBoardPlayerSortController& controller) : ranking(controller) {}

    int Rank = 0;
    virtual bool IsMe() const = 0;
    const Card& GetValue() const { return ownCard; }
    uint64_t GetUpdateTime() const { return ownCard.StarUpdateTime; }
    AvatarViewState GetAvatarViewState() const;
    ResList Rewards() const;  // of the rank

    void UpdateStateWithServerData(const Protocol::LeaderboardEntry& entry);
    void Update(Card card, int rank);
    void RefreshValue();  // tells the controller's listeners if the card or the rank has changed

protected:
    Card ownCard;

private:
    CommonLeaderBoardPlayerSortController& ranking;
    std::optional<Card> toldCard;  // these two were announced last
    int toldRank = 0;
};

// The local player. Until the server tells the rank, it is the last known one, or 1.
class CommonLeaderBoardPlayerMe : public CommonLeaderBoardPlayer {
public:
    CommonLeaderBoardPlayerMe(CommonLeaderBoardPlayerSortController& controller, Card card);
    bool IsMe() const override { return true; }
};

// An entry of the server's list. One of them is the local player's.
class CommonLeaderBoardPlayerOtherRealPeople : public CommonLeaderBoardPlayer {
public:
    using CommonLeaderBoardPlayer::CommonLeaderBoardPlayer;
    bool IsMe() const override;
};

}
