#pragma once
// The league's leader board. There is one for each week, and the week's record holds it. Other players' clients write
// the cards, in the form that the league has always had; whatever is none is left out.
#include "events/kit/ranks/CommonLeaderBoardModel.h"
#include "sdk/storage/records/StarRace.h"

namespace Game {

using LeagueWeek = std::shared_ptr<StorageRecoverCoinWeek>;

class StarLeagueBoard : public CommonLeaderBoardModel {
public:
    StarLeagueBoard();

    static LeagueWeek WeekOf(const LeaderBoardRecord& board);

    std::vector<LeaderBoardRecord> Records() const override;
    LeaderBoardRecord GetLeaderBoardStorage(const std::string& activityId) const override;  // of the current week
    std::string WindowOf(const LeaderBoardRecord& record) const override;                   // in the week's skin
    ResList GetRewardsByRank(const LeaderBoardRecord& record, int rank) const override;

    OrderedMap<std::string, std::string> UniqueArgs(const LeaderBoardRecord& record) const override;
    std::string CardOf(const LeaderBoardRecord& record) const override;
    void ShowRanking(const LeaderBoardRecord& record, const Protocol::LeaderboardListItem& list) const override;
    bool RankWithoutServer(const LeaderBoardRecord& record) const override;  // a trial with robots

private:
    LeaderBoardRecord AddRecord(const std::string& activityId) override;
    void DeleteRecord(const LeaderBoardRecord& record) override;
    void Finish(const LeaderBoardRecord& record) override;
    void ReportFinish(const LeaderBoardRecord& record, int rank, const ResList& rewards) const override;
    bool StaysWithPrize() const override;  // whoever collects on the merge board goes home then
};

}
