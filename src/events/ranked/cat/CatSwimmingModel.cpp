#include "events/ranked/cat/CatSwimmingModel.h"

#include "events/kit/guides/EventGuide.h"
#include "events/ranked/cat/CatSwimmingConfigManager.h"
#include "game/economy/UserData.h"
#include "liveops/groups/AdTables.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"

namespace Game {

namespace {

RankedEdition CatEdition() {
    using Sheets = Config::CatSwimmingConfigManager;
    return {.info = {.key = "cat_swim",
                     .type = "OPS_EVENT_TYPE_CAT_SWIMMING",
                     .unlock = FuncUnlockType::CatSwimming,
                     .loadSheets = LoadSheets<Sheets>,
                     .endReason = Protocol::ITEM_CHANGE_REASON_MONKEY_REWARD,
                     .group = &Ad::Common::CatswimmingGroup},
            .sheets = []() -> const RankedSheets& { return Sheets::Instance(); },
            .leaderBoard = {.keyWord = "CatSwimmingLeaderBoard",
                            .window = UINameConst::UICatSwimmingLeaderBoardMain,
                            .weeks = &StorageHome::catSwimming,
                            .reason = Protocol::ITEM_CHANGE_REASON_CLIMB_TREE_LEADER_BOARD_GET,
                            .finishEvent = Protocol::GAME_EVENT_CAT_SWIMMING_LEADER_BOARD,
                            .version = "1",
                            .itemEvent = Protocol::MERGE_EVENT_MERGE,
                            .lesson = CatSwimmingLeaderBoardDescribe},
            .token = UserData::CatSwimming,
            .boardItem = MergeItemType::CatSwimming,
            .windows = {.start = UINameConst::UICatSwimmingStart,
                        .main = UINameConst::UICatSwimmingMain,
                        .help = UINameConst::UICatSwimmingHelp},
            .entries = {.home = "Dc_HomeCatSwimming", .board = "Dc_GameCatSwimming"},
            .analytics = {.start = Protocol::GAME_EVENT_MONKEY_ON,
                          .level = Protocol::GAME_EVENT_MONKEY_REWARD,
                          .items = Protocol::MERGE_EVENT_MERGE,
                          .firstPlay = Protocol::GAME_EVENT_MONKEY_ON},
            .lessons = {.start = CatSwimmingStart,
                        .ranksAtHome = CatSwimmingLeaderBoardHomeEntrance,
                        .ranksOnBoard = CatSwimmingLeaderBoardMergeEntrance,
                        .ranksInWindow = CatSwimmingLeaderBoardMainEntrance}};
}

}

CatSwimmingModel::CatSwimmingModel() : RankedModel(CatEdition()) {}

}
