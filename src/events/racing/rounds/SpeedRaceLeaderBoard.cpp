#include "events/racing/rounds/SpeedRaceLeaderBoard.h"

#include <vector>

#include "events/kit/model/EventPopUps.h"
#include "events/kit/ranks/UICommonLeaderBoardMainController.h"
#include "events/kit/views/EventViewCache.h"
#include "platform/data/Json.h"

namespace Game {

void SpeedRaceLeaderBoard::AddWindow(Feature& feature) {
    feature.Window<UICommonLeaderBoardMainController>(window, [this] { return LeaderBoardArgs::Sample(*this); });
    feature.Add(EventViewRow{window, &race});
    feature.Add(EventViewRow{"Common/HeadIconNode", &race});
}

void SpeedRaceLeaderBoard::BeginRun(const Config::Table<LeaderBoardRewardRow>& rewards, const SpeedRaceGlobal& global,
                                    int levelGroup) {
    LeaderBoardSetup setup(race);
    setup.jsonRewardConfig = WriteJson(std::vector<LeaderBoardRewardRow>(rewards.begin(), rewards.end()));
    setup.maxPlayerCount = global.MaxPlayerCount;
    setup.leastStarCount = global.InRankMinCoin;
    setup.mainPopupAssetPath = window;
    setup.rankArgs.Add("LeaderBoardGroupId", std::to_string(levelGroup));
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
