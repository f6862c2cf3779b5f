#include "events/racing/rounds/SpeedRaceLeaderBoard.h"

#include <string>
#include <vector>

#include "events/kit/model/EventPopUps.h"
#include "events/kit/ranks/UICommonLeaderBoardMainController.h"
#include "events/racing/rounds/SpeedRaceModel.h"
#include "platform/data/Json.h"

namespace Game {

void SpeedRaceLeaderBoard::BeginRun() {
    const auto& rewards = race.Sheets().LeaderBoardRewardList;
    LeaderBoardSetup setup(race);
    setup.jsonRewardConfig = WriteJson(std::vector<LeaderBoardRewardRow>(rewards.begin(), rewards.end()));
    setup.maxPlayerCount = race.GlobalConfig()->MaxPlayerCount;
    setup.leastStarCount = race.GlobalConfig()->InRankMinCoin;
    setup.mainPopupAssetPath = race.Edition().windows.leaderBoard;
    setup.rankArgs.Add("LeaderBoardGroupId", std::to_string(race.Storage().leaderBoardGroupId.Get()));
    InitFromServerData();
    CreateStorage(setup);
}

LeaderBoardRecord SpeedRaceLeaderBoard::Current() const {
    return GetLeaderBoardStorage(race.ActivityId);
}

bool SpeedRaceLeaderBoard::CanShowFirstEnter() {
    LeaderBoardRecord record = race.IsRunning() ? Current() : nullptr;
    return record && CommonLeaderBoardUtils::IsInitFromServer(record) && PopUpOnce(record->isAutoShowLeaderBoard, [&] {
               return UICommonLeaderBoardMainController::Open(record) != nullptr;
           });
}

bool SpeedRaceLeaderBoard::CanDownloadRes(const LeaderBoardRecord& record) const {
    return !race.IsInitFromServer() && CommonLeaderBoardModel::CanDownloadRes(record);
}

}
