#include "events/racing/mole/MoleBurrowingRacingModel.h"

#include "events/racing/RaceEvents.h"
#include "events/racing/mole/MoleBurrowingRacingConfigManager.h"
#include "game/economy/UserData.h"
#include "liveops/groups/AdTables.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"

namespace Game {

// The steps of its lessons.
constexpr GuideTriggerPosition MoleBurrowingRacingStart{2501};
constexpr GuideTriggerPosition MoleBurrowingRacingItemResource{2502};
constexpr GuideTriggerPosition MoleBurrowingRacingPlay{2503};
constexpr GuideTriggerPosition MoleBurrowingRacingSelf{2504};
constexpr GuideTriggerPosition MoleBurrowingRacingEnd{2505};

namespace {

SpeedRaceEdition MoleEdition() {
    using namespace UINameConst;
    using Sheets = Config::MoleBurrowingRacingConfigManager;
    return {
        .info = {.key = "mole_race",
                 .type = "OPS_EVENT_TYPE_MOLE_BURROWING_RACING",
                 .unlock = FuncUnlockType::MoleBurrowing,
                 .loadSheets = LoadSheets<Sheets>,
                 .endReason = Protocol::ITEM_CHANGE_REASON_MOLE_RACE_GET,
                 .group = &Ad::Common::MoleBurrowingGroup},
        .host = RaceHost::Pip,
        .sheets = []() -> const SpeedRaceSheets& { return Sheets::Instance(); },
        .records = &StorageHome::moleBurrowingRacingDic,
        .leaderBoard = {.keyWord = "MoleBurrowingLeaderBoard",
                        .window = UIMoleBurrowingLeaderBoardMain,
                        .storage = &StorageHome::moleBurrowingLeaderBoard,
                        .reason = Protocol::ITEM_CHANGE_REASON_MOLE_RACE_LEADER_BOARD_GET,
                        .finishEvent = Protocol::GAME_EVENT_MOLE_RACE_LEADER_BOARD},
        .coolTimeKey = "MoleBurrowingRacing",
        .scoreResource = UserData::MoleRacing,
        .winResource = UserData::MoleRaceWin,
        .windows = {.start = UIMoleBurrowingRacingStart,
                    .main = UIMoleBurrowingRacingMain,
                    .fail = UIMoleBurrowingRacingFail,
                    .openBox = UIMoleBurrowingRacingOpenBox,
                    .winning = UIPopupMoleBurrowingWinning},
        .entries = {.home = "Dc_HomeMoleBurrowiRacing",
                    .board = "Dc_GameMoleBurrowiRacing",
                    .homeWins = "Dc_HomeMoleBurrowingWinning",
                    .boardWins = "Dc_GameMoleBurrowingWinning"},
        .events = {.scoreUpdate = EventEnum::MOLE_BURROWING_RACING_SCORE_UPDATE,
                   .rankUpdate = EventEnum::MOLE_BURROWING_RACING_SCORE_UPDATE_RANK,
                   .join = EventEnum::MOLE_BURROWING_RACING_JOIN,
                   .done = EventEnum::MOLE_BURROWING_RACING_DONE,
                   .award = EventEnum::MOLE_BURROWING_RACING_AWARD,
                   .scoreArrived = EventEnum::MOLE_BURROWING_STAGE_COLLECTION_FLY_SUCCESS},
        .totalWinRefresh = EventEnum::MOLE_BURROWING_RACING_TOTAL_WIN_REFRESH,
        .analytics = {.start = Protocol::GAME_EVENT_MOLE_RACE_START,
                      .leader = Protocol::GAME_EVENT_MOLE_RACE_LEADER,
                      .fail = Protocol::GAME_EVENT_MOLE_RACE_FAIL,
                      .winNum = Protocol::GAME_EVENT_MOLE_RACE_WIN_NUM,
                      .prizeReason = Protocol::ITEM_CHANGE_REASON_MOLE_RACE_GET,
                      .chestReason = Protocol::ITEM_CHANGE_REASON_MOLE_RACE_WIN_GET,
                      .prizeItem = Protocol::MERGE_CHANGE_REASON_MOLE_RACE_GET,
                      .chestItem = Protocol::MERGE_CHANGE_REASON_MOLE_RACE_WIN_GET},
        .tutorial = {.start = MoleBurrowingRacingStart,
                     .itemResource = MoleBurrowingRacingItemResource,
                     .play = MoleBurrowingRacingPlay,
                     .self = MoleBurrowingRacingSelf,
                     .end = MoleBurrowingRacingEnd},
        .moveSound = SoundId::MoleRise,
        .boxSound = SoundId::MolePrize,
        .pauses = {.beforeBox = 0.9, .beforeNextStart = 0},
    };
}

}

MoleBurrowingRacingModel::MoleBurrowingRacingModel() : SpeedRaceModel(MoleEdition()) {}

int MoleBurrowingRacingModel::ShowBgIndex() const {
    constexpr int firstInClay = 4, firstInRock = 7;
    int round = Storage().runRounds;
    return round < firstInClay ? 0 : round < firstInRock ? 1 : 2;
}

}
