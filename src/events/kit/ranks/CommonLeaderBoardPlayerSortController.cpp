#include "events/kit/ranks/CommonLeaderBoardPlayerSortController.h"

#include "protocol/leaderboard_common.pb.h"

namespace Game {

CommonLeaderBoardPlayerSortController::CommonLeaderBoardPlayerSortController(LeaderBoardRecord storageWeek)
    : _storageWeek(std::move(storageWeek)), _me(*this, CommonLeaderBoardPlayer::Card::OfLocalPlayer(*_storageWeek)) {
    _me.RefreshValue();
}

void CommonLeaderBoardPlayerSortController::UpdateAllPlayerState(const Protocol::LeaderboardListItem& list) {
    for (const Protocol::LeaderboardEntry& entry : list.leaderboard_entries())
        if (const auto rank = static_cast<int>(entry.rank()); rank >= 1)
            Players.try_emplace(rank, *this).first->second.UpdateStateWithServerData(entry);
}

void CommonLeaderBoardPlayerSortController::BindRankChangeAction(Listener listener) {
    if (!_onRankChange.Has(listener)) _onRankChange.Add(std::move(listener));
}

}
