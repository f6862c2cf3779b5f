#include "events/racing/rounds/SpeedRaceLeaderBoard.h"

namespace Game {

void SpeedRaceLeaderBoard::BeginRun(const Config::Table<LeaderBoardRewardRow>& rewards, const SpeedRaceGlobal& global,
                                    int levelGroup) {
    isOpen = global.OpenRank;
    if (!isOpen) return;
    LeaderBoardSetup setup(race, rewards);
    setup.maxPlayerCount = global.MaxPlayerCount;
    setup.leastStarCount = global.InRankMinCoin;
    setup.rankArgs.Add("LeaderBoardGroupId", std::to_string(levelGroup));
    CommonLeaderBoardModel::BeginRun(setup);
}

LeaderBoardRecord SpeedRaceLeaderBoard::Current() const {
    return isOpen ? GetLeaderBoardStorage(race.ActivityId) : nullptr;
}

UIWindow* SpeedRaceLeaderBoard::OpenMainPopup(const LeaderBoardRecord& record) {
    UIWindow* window = CommonLeaderBoardModel::OpenMainPopup(record);
    if (window) record->isAutoShowLeaderBoard = true;  // The player may have been quicker than the pop-up queue.
    return window;
}

bool SpeedRaceLeaderBoard::CanShowFirstEnter() {
    LeaderBoardRecord record = isOpen && race.IsRunning() ? GetActiveLeaderBoard() : nullptr;
    return record && !record->isAutoShowLeaderBoard && OpenMainPopup(record);
}

bool SpeedRaceLeaderBoard::CanDownloadRes(const LeaderBoardRecord& record) const {
    return !race.IsInitFromServer() && CommonLeaderBoardModel::CanDownloadRes(record);
}

}
