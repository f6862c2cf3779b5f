#include "events/racing/balloon/CarRacingModel.h"

#include "events/racing/RaceEvents.h"
#include "events/racing/balloon/BalloonRacingConfigManager.h"
#include "game/economy/UserData.h"
#include "liveops/groups/AdTables.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"

namespace Game {

// The steps of its lessons.
constexpr GuideTriggerPosition BalloonRacingStart{2201};
constexpr GuideTriggerPosition BalloonRacingItemResource{2202};
constexpr GuideTriggerPosition BalloonRacingPlay{2203};
constexpr GuideTriggerPosition BalloonRacingSelf{2204};
constexpr GuideTriggerPosition BalloonRacingEnd{2205};

namespace {

SpeedRaceEdition BalloonEdition() {
    using namespace UINameConst;
    using Sheets = Config::BalloonRacingConfigManager;
    return {
        .info = {.key = "balloon_race",
                 .type = "OPS_EVENT_TYPE_BALLOON_RACING",
                 .unlock = FuncUnlockType::BalloonRacing,
                 .loadSheets = LoadSheets<Sheets>,
                 .endReason = Protocol::ITEM_CHANGE_REASON_RACE_GET,
                 .group = &Ad::Common::BalloonRacingGroup},
        .host = RaceHost::Sol,
        .sheets = []() -> const SpeedRaceSheets& { return Sheets::Instance(); },
        .records = &StorageHome::balloonRacingDic,
        .leaderBoard = {.keyWord = "BalloonRacingLeaderBoard",
                        .window = UIBalloonRacingLeaderBoardMain,
                        .storage = &StorageHome::balloonRacingLeaderBoard,
                        .reason = Protocol::ITEM_CHANGE_REASON_RACE_LEADER_BOARD_GET,
                        .finishEvent = Protocol::GAME_EVENT_RACE_LEADER_BOARD},
        .coolTimeKey = "CarRacing",
        .scoreResource = UserData::BalloonRacing,
        .winResource = UserData::RaceWin,
        .windows = {.start = UIBalloonRacingStart,
                    .main = UIBalloonRacingMain,
                    .fail = UIBalloonRacingFail,
                    .openBox = UIBalloonRacingOpenBox,
                    .winning = UIPopupSpeedRaceWinning},
        .entries = {.home = "Dc_HomeBalloonRacing",
                    .board = "Dc_GameBalloonRacing",
                    .homeWins = "Dc_HomeSpeedRaceWinning",
                    .boardWins = "Dc_GameSpeedRaceWinning"},
        .events = {.scoreUpdate = EventEnum::BALLOON_RACING_SCORE_UPDATE,
                   .rankUpdate = EventEnum::BALLOON_RACING_SCORE_UPDATE_RANK,
                   .join = EventEnum::BALLOON_RACING_JOIN,
                   .done = EventEnum::BALLOON_RACING_DONE,
                   .award = EventEnum::BALLOON_RACING_AWARD,
                   .scoreArrived = EventEnum::STAGE_COLLECTION_FLY_SUCCESS},
        .totalWinRefresh = EventEnum::BALLOON_RACING_TOTAL_WIN_REFRESH,
        .analytics = {.start = Protocol::GAME_EVENT_RACE_START,
                      .leader = Protocol::GAME_EVENT_RACE_LEADER,
                      .fail = Protocol::GAME_EVENT_RACE_FAIL,
                      .winNum = Protocol::GAME_EVENT_RACE_WIN_NUM,
                      .prizeReason = Protocol::ITEM_CHANGE_REASON_RACE_GET,
                      .chestReason = Protocol::ITEM_CHANGE_REASON_RACE_WIN_GET,
                      .prizeItem = Protocol::MERGE_CHANGE_REASON_RACE_GET,
                      .chestItem = Protocol::MERGE_CHANGE_REASON_RACE_WIN_GET},
        .tutorial = {.start = BalloonRacingStart,
                     .itemResource = BalloonRacingItemResource,
                     .play = BalloonRacingPlay,
                     .self = BalloonRacingSelf,
                     .end = BalloonRacingEnd},
        .moveSound = SoundId::BalloonRise,
    };
}

}

CarRacingModel::CarRacingModel() : SpeedRaceModel(BalloonEdition()) {}

}
