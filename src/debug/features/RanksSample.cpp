// A leader board without an event, to try the shared one: `option ranks-start SECONDS`, `option ranks-score N`,
// `option ranks-open` and `show ranks`. It also shows all that an event has to do for its own board.
#include "events/hunts/dig/GardenTreasureModel.h"
#include "events/kit/EventTrial.h"
#include "events/kit/ranks/CommonLeaderBoardModel.h"
#include "events/kit/ranks/UICommonLeaderBoardMainController.h"
#include "framework/Feature.h"
#include "game/economy/UserData.h"
#include "platform/data/JsonValue.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Home.h"

namespace Game {
namespace {

constexpr std::string_view SampleBoardWindow = "Samples/LeaderBoard";

class SampleBoard : public Singleton<SampleBoard> {
public:
    // No event uses this dictionary of the save.
    CommonLeaderBoardModel ranks{{.keyWord = "SampleLeaderBoard",
                                  .window = SampleBoardWindow,
                                  .storage = &StorageHome::gardenTreasureLeaderBoard,
                                  .reason = Protocol::ITEM_CHANGE_REASON_RACE_LEADER_BOARD_GET,
                                  .finishEvent = Protocol::GAME_EVENT_RACE_LEADER_BOARD}};

    void Start(int seconds) {
        LeaderBoardSetup setup;
        setup.startTime = APIManager::Now();
        setup.endTime = setup.startTime + seconds * 1000ll;
        setup.activityId = std::to_string(setup.startTime);
        setup.jsonRewardConfig = R"([{"RankMin":1,"RankMax":3,"RewardId":[101,201,102],"RewardNum":[10,50,300]},
                                     {"RankMin":4,"RankMax":10,"RewardId":[101,201],"RewardNum":[3,15]},
                                     {"RankMin":11,"RankMax":20,"RewardId":[201],"RewardNum":[10]}])";
        setup.maxPlayerCount = 30;
        setup.leastStarCount = 20;
        setup.collectItemResourceId = UserData::Coin;
        ranks.BeginRun(setup);
    }

    LeaderBoardRecord Newest() const {
        std::vector<LeaderBoardRecord> records = ranks.Records();
        if (records.empty()) throw ScriptFailure("there is no board; say option ranks-start SECONDS");
        return records.back();
    }

    JsonValue Standing() const {
        auto& ranking = CommonLeaderBoardUtils::SortController(Newest());
        JsonValue standing;
        standing.Set("score", Newest()->starCount.Get());
        standing.Set("rank", ranking.MyRank());
        standing.Set("players", ranking.PlayerCount());
        return standing;
    }
};

}

void AddRanksSample(Feature& feature) {
    feature.OnInit([] { SampleBoard::Instance(); });
    feature.Window<UICommonLeaderBoardMainController>(
        SampleBoardWindow, [] { return LeaderBoardArgs::Sample(SampleBoard::Instance().ranks); });
    // Big Dig has a window for a leader board, but no contest that would open it.
    feature.Window<UICommonLeaderBoardMainController>("Activity/GardenTreasure/UIGardenTreasureLeaderBoardMain", [] {
        EventTrials::StartAndJoin(GardenTreasureModel::Instance());
        return LeaderBoardArgs::Sample(SampleBoard::Instance().ranks);
    });
    feature.Option("ranks-start", [](int seconds) { SampleBoard::Instance().Start(seconds); });
    feature.Option("ranks-score",
                   [](int score) { CommonLeaderBoardUtils::CollectStar(SampleBoard::Instance().Newest(), score); });
    feature.Option("ranks-open", [] { SampleBoard::Instance().ranks.OpenMainPopup(SampleBoard::Instance().Newest()); });
    feature.ScriptKey("ranks", [] { return SampleBoard::Instance().Standing(); });
}

}
