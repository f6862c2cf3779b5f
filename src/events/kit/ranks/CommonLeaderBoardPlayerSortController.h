#pragma once
// The ranking of one board as the server last sent it. It lives in memory only; get it from
// CommonLeaderBoardUtils::SortController.
#include <map>
#include <memory>
#include <vector>

#include "events/kit/ranks/CommonLeaderBoardPlayer.h"
#include "platform/core/Callback.h"

namespace Protocol {
class LeaderboardListItem;
}

namespace Game {

using LeaderBoardRecord = std::shared_ptr<StorageCommonLeaderBoard>;

class CommonLeaderBoardPlayerSortController {
public:
    using Listener = Callback<const CommonLeaderBoardPlayer&>;

    explicit CommonLeaderBoardPlayerSortController(LeaderBoardRecord storageWeek);
    CommonLeaderBoardPlayerSortController(const CommonLeaderBoardPlayerSortController&) = delete;

    const LeaderBoardRecord& StorageWeek() const { return week; }
    const CommonLeaderBoardPlayer& Me() const { return me; }
    int MyRank() const { return me.Rank; }
    int PlayerCount() const { return static_cast<int>(Players.size()); }

    // By rank. A rank that a later list lacks keeps its player.
    std::map<int, CommonLeaderBoardPlayerOtherRealPeople> Players;

    void UpdateAllPlayerState(const Protocol::LeaderboardListItem& list);
    void UpdateMe(const Protocol::LeaderboardEntry& entry) { me.UpdateStateWithServerData(entry); }
    void UpdateMyRank(int rank);
    // For boards that are ranked here: orders everybody by score, then by who had it first. Players who are not among
    // `others` keep their last card. The local player's card is made anew.
    void RankByScore(const std::vector<CommonLeaderBoardPlayer::Card>& others = {});
    // The same after a score of the player's own. Until the others are known, nobody is first: the rank is the last
    // known one, or 0.
    void RankMyScore();

    // A listener hears of every player whose card or rank has changed. It is bound once, however often it is given.
    void BindRankChangeAction(Listener listener);
    void UnBindRankChangeAction(const Listener& listener) { rankChanged.Remove(listener); }
    void OnRankChange(const CommonLeaderBoardPlayer& player) const { rankChanged.Raise(player); }

private:
    LeaderBoardRecord week;
    CallbackList<const CommonLeaderBoardPlayer&> rankChanged;
    CommonLeaderBoardPlayerMe me;
};

}
