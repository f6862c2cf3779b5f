#include "events/ranked/detective/DetectiveModel.h"

#include <ranges>

#include "config/merge/GameConfigManager.h"
#include "events/kit/guides/EventGuide.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/model/SeenWindows.h"
#include "events/ranked/detective/DetectiveConfigManager.h"
#include "game/economy/UserData.h"
#include "liveops/groups/AdTables.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "ui/popups/Unasked.h"
#include "ui/windows/UIManager.h"

namespace Game {

// The steps of its lessons.
constexpr GuideTriggerPosition DetectiveLeaderBoardHomeEntrance{451};
constexpr GuideTriggerPosition DetectiveLeaderBoardMainEntrance{453};
constexpr GuideTriggerPosition DetectiveLeaderBoardDescribe{457};

namespace {

RankedEdition DetectiveEdition() {
    using Sheets = Config::DetectiveConfigManager;
    return {.info = {.key = "detective",
                     .type = "OPS_EVENT_TYPE_DETECTIVE",
                     .unlock = FuncUnlockType::Detective,
                     .loadSheets = LoadSheets<Sheets>,
                     .endReason = Protocol::ITEM_CHANGE_REASON_DETECTIVE_GET},
            .sheets = []() -> const RankedSheets& { return Sheets::Instance(); },
            .leaderBoard = {.keyWord = "DetectiveLeaderBoard",
                            .window = UINameConst::UIDetectiveLeaderBoardMain,
                            .weeks = &StorageHome::detective,
                            .reason = Protocol::ITEM_CHANGE_REASON_DETECTIVE_LEADER_BOARD_GET,
                            .finishEvent = Protocol::GAME_EVENT_DETECTIVE_LEADER_BOARD,
                            .version = "1",
                            .itemEvent = Protocol::MERGE_CHANGE_REASON_DETECTIVE,
                            .lesson = DetectiveLeaderBoardDescribe},
            .token = DetectiveModel::Biscuit,
            .boardItem = MergeItemType::dogCookies,
            .windows = {.start = UINameConst::UIDetectiveStart,
                        .main = UINameConst::UIDetectiveMain,
                        .help = UINameConst::UIDetectiveStartPreview},
            .entries = {.home = "Dc_HomeDetective", .board = "Dc_GameDetective"},
            .analytics = {.start = Protocol::GAME_EVENT_DOG_POP,
                          .level = Protocol::GAME_EVENT_DOG_ENTER,
                          .items = Protocol::MERGE_CHANGE_REASON_DETECTIVE},
            .lessons = {.ranksAtHome = DetectiveLeaderBoardHomeEntrance,
                        .ranksOnBoard = DetectiveLeaderBoardMergeEntrance,
                        .ranksInWindow = DetectiveLeaderBoardMainEntrance},
            .isNewsOnly = true};
}

}

DetectiveModel::DetectiveModel() : RankedModel(DetectiveEdition()) {}

// Each biscuit needs a free cell of the board.
ResList DetectiveModel::BiscuitsFor(int points) {
    using Config::GameConfigManager;
    ResList biscuits;
    const TableMergeItem* smallest = GameConfigManager::GetItemConfig(Biscuit);
    if (!smallest) return biscuits;
    for (const TableMergeItem* size : std::views::reverse(GameConfigManager::GetMergeInLineItems(smallest->in_line))) {
        if (size->value < 1 || size->value > points) continue;
        biscuits.push_back({size->id, points / size->value});
        points %= size->value;
    }
    return biscuits;
}

void DetectiveModel::PayBiscuits(const ScoreGain& gain) {
    UserData::Instance().AddRes(BiscuitsFor(gain.points), Protocol::ITEM_CHANGE_REASON_MAIN_TASK_REWARD);
}

bool DetectiveModel::UseBiscuit(int biscuit, int worth, Vec3 place) {
    constexpr double untilPrizeHasLanded = 2.5;
    if (!IsRunning()) return false;
    GameBIManager::Instance().SendMergeEvent(
        {.MergeEventType = Protocol::MERGE_CHANGE_REASON_DETECTIVE_CONSUME, .itemAId = biscuit, .isChange = true});
    AddScore({worth, place});
    bool hasFoundPie = !Levels().Next(Storage().totalScore);
    if (hasFoundPie && !Storage().isShowEndView) {
        Storage().isShowEndView = true;
        After(Presence::Owner(), untilPrizeHasLanded, [] { Instance().ShowPie(); });
    }
    return true;
}

// The player may have gone home meanwhile, where other windows wait for them.
void DetectiveModel::ShowPie() {
    constexpr double lookAgain = 1;
    const std::string_view main = Edition().windows.main;
    if (!IsRunning() || UIManager::Instance().GetOpenedWindowByPath(main)) return;
    if (MayOpen(Unasked::Answer)) return RankedModel::OpenMain();
    After(Presence::Owner(), lookAgain, [] { Instance().ShowPie(); });
}

// Analytics hear of each item that a clue pays.
void DetectiveModel::ReportLevel(int level) const {
    const RewardTrack levels = Levels();
    for (const RewardTrack::Step& clue : levels.Steps())
        for (const ResData& reward : clue.rewards)
            if (clue.id == level && !UserData::IsResource(reward.id))
                GameBIManager::Instance().SendGameEvent(Edition().analytics.level, std::to_string(reward.id),
                                                        std::to_string(level));
}

bool DetectiveModel::CanShowUI() {
    if (CanShowStart()) return true;
    return IsRunning() && Storage().isPreOpen && !SeenWindows::IsSeenToday(Edition().windows.start) &&
           PopUpDaily("Detective", Edition().windows.main);
}

void DetectiveModel::OpenMain() {
    if (!CanShowStart()) RankedModel::OpenMain();
}

}
