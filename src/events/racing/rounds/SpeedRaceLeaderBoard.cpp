#include "events/racing/rounds/SpeedRaceLeaderBoard.h"

#include "events/kit/model/EventPopUps.h"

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

bool SpeedRaceLeaderBoard::CanShowFirstEnter() {
    LeaderBoardRecord record = isOpen && race.IsRunning() ? GetActiveLeaderBoard() : nullptr;
    return record && PopUpOnce(record->isAutoShowLeaderBoard, [&] { return OpenMainPopup(record) != nullptr; });
}

bool SpeedRaceLeaderBoard::CanDownloadRes(const LeaderBoardRecord& record) const {
    return !race.IsInitFromServer() && CommonLeaderBoardModel::CanDownloadRes(record);
}

}
