#include "events/kit/ranks/CommonLeaderBoardPlayerSortController.h"

#include <algorithm>
#include <cstdint>

#include "protocol/leaderboard_common.pb.h"
#include "sdk/storage/records/LeaderBoards.h"

namespace Game {

CommonLeaderBoardPlayerSortController::CommonLeaderBoardPlayerSortController(LeaderBoardRecord storageWeek)
    : week(std::move(storageWeek)), me(*this, CommonLeaderBoardPlayer::Card::OfLocalPlayer(*week)) {
    me.RefreshValue();
}

void CommonLeaderBoardPlayerSortController::UpdateAllPlayerState(const Protocol::LeaderboardListItem& list) {
    for (const Protocol::LeaderboardEntry& entry : list.leaderboard_entries())
        if (const auto rank = static_cast<int>(entry.rank()); rank >= 1)
            Players.try_emplace(rank, *this).first->second.UpdateStateWithServerData(entry);
}

void CommonLeaderBoardPlayerSortController::UpdateMyRank(int rank) {
    me.Update(CommonLeaderBoardPlayer::Card::OfLocalPlayer(*week), rank);
    Players.try_emplace(rank, *this).first->second.Update(me.GetValue(), rank);
}

void CommonLeaderBoardPlayerSortController::RankByScore(const std::vector<CommonLeaderBoardPlayer::Card>& others) {
    using Card = CommonLeaderBoardPlayer::Card;
    std::map<uint64_t, Card> byId;
    for (const auto& [rank, player] : Players) byId[player.GetValue().PlayerId] = player.GetValue();
    for (const Card& card : others) byId[card.PlayerId] = card;
    const Card mine = Card::OfLocalPlayer(*week);
    byId[mine.PlayerId] = mine;

    std::vector<Card> order;
    for (auto& [id, card] : byId) order.push_back(std::move(card));
    std::ranges::stable_sort(order, [](const Card& a, const Card& b) {
        return a.StarCount != b.StarCount ? a.StarCount > b.StarCount : a.StarUpdateTime < b.StarUpdateTime;
    });
    for (int rank = 0; const Card& card : order) {
        ++rank;
        if (card.PlayerId == mine.PlayerId) me.Update(card, rank);
        Players.try_emplace(rank, *this).first->second.Update(card, rank);
    }
}

void CommonLeaderBoardPlayerSortController::RankMyScore() {
    if (!Players.empty()) return RankByScore();
    me.Update(CommonLeaderBoardPlayer::Card::OfLocalPlayer(*week), week->lastRank);
}

void CommonLeaderBoardPlayerSortController::BindRankChangeAction(Listener listener) {
    if (!rankChanged.Has(listener)) rankChanged.Add(std::move(listener));
}

}
