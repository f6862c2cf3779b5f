#include "events/kit/ranks/CommonLeaderBoardPlayerSortController.h"

#include <algorithm>
#include <cstdint>

#include "protocol/leaderboard_common.pb.h"
#include "sdk/storage/records/LeaderBoards.h"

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

void CommonLeaderBoardPlayerSortController::UpdateMyRank(int rank) {
    _me.Update(CommonLeaderBoardPlayer::Card::OfLocalPlayer(*_storageWeek), rank);
    Players.try_emplace(rank, *this).first->second.Update(_me.GetValue(), rank);
}

void CommonLeaderBoardPlayerSortController::RankByScore(const std::vector<CommonLeaderBoardPlayer::Card>& others) {
    using Card = CommonLeaderBoardPlayer::Card;
    std::map<uint64_t, Card> byId;
    for (const auto& [rank, player] : Players) byId[player.GetValue().PlayerId] = player.GetValue();
    for (const Card& card : others) byId[card.PlayerId] = card;
    const Card mine = Card::OfLocalPlayer(*_storageWeek);
    byId[mine.PlayerId] = mine;

    std::vector<Card> order;
    for (auto& [id, card] : byId) order.push_back(std::move(card));
    std::ranges::stable_sort(order, [](const Card& a, const Card& b) {
        return a.StarCount != b.StarCount ? a.StarCount > b.StarCount : a.StarUpdateTime < b.StarUpdateTime;
    });
    for (int rank = 0; const Card& card : order) {
        ++rank;
        if (card.PlayerId == mine.PlayerId) _me.Update(card, rank);
        Players.try_emplace(rank, *this).first->second.Update(card, rank);
    }
}

void CommonLeaderBoardPlayerSortController::RankMyScore() {
    if (!Players.empty()) return RankByScore();
    _me.Update(CommonLeaderBoardPlayer::Card::OfLocalPlayer(*_storageWeek), _storageWeek->lastRank);
}

void CommonLeaderBoardPlayerSortController::BindRankChangeAction(Listener listener) {
    if (!_onRankChange.Has(listener)) _onRankChange.Add(std::move(listener));
}

}
