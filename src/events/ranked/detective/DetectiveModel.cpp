#include "events/ranked/detective/DetectiveModel.h"

#include "ads/groups/AdTables.h"
#include "events/core/entries/ActivityDynamicEntryConst.h"
#include "events/kit/model/EventPopUps.h"
#include "events/ranked/detective/DetectiveConfigManager.h"
#include "game/economy/UserData.h"
#include "protocol/EventNames.h"
#include "ui/windows/UINameConst.h"

namespace Game {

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
                            .weeks = &StorageHome::detective,
                            .reason = Protocol::ITEM_CHANGE_REASON_DETECTIVE_LEADER_BOARD_GET,
                            .finishEvent = Protocol::GAME_EVENT_DETECTIVE_LEADER_BOARD},
            .token = DetectiveModel::Biscuit,
            .boardItem = MergeItemType::dogCookies,
            .windows = {.start = UINameConst::UIDetectiveStart,
                        .main = UINameConst::UIDetectiveMain,
                        .leaderBoard = UINameConst::UIDetectiveLeaderBoardMain},
            .entries = {.home = ActivityDynamicEntryConst::Dc_HomeDetective,
                        .board = ActivityDynamicEntryConst::Dc_GameDetective},
            .analytics = {.start = Protocol::GAME_EVENT_DOG_POP, .level = Protocol::GAME_EVENT_DOG_ENTER}};
}

}

DetectiveModel::DetectiveModel() : RankedModel(DetectiveEdition()) {}

void DetectiveModel::PayBiscuits(const ScoreGain& gain) {
    // The reward queue's button follows when they have landed.
    UserData::Instance().AddRes(Biscuit, gain.points, Protocol::ITEM_CHANGE_REASON_MAIN_TASK_REWARD,
                                {.isEvent = false});
}

bool DetectiveModel::UseBiscuit(int worth, Vec3 place) {
    constexpr double untilPrizeHasLanded = 2.5;
    if (!IsRunning()) return false;
    AddScore({worth, place});
    bool hasFoundPie = !Levels().Next(Storage().totalScore);
    if (hasFoundPie && !Storage().isShowEndView) {
        Storage().isShowEndView = true;
        After(this, untilPrizeHasLanded, [this] { OpenMain(); });
    }
    return true;
}

bool DetectiveModel::CanShowUI() {
    constexpr std::string_view daily = "Detective";
    if (CanShowStart()) {
        NoteDailyPopUp(daily);
        return true;
    }
    return IsRunning() && Storage().isPreOpen && PopUpDaily(daily, Edition().windows.main);
}

void DetectiveModel::OpenMain() {
    if (Storage().isPreOpen || !CanShowStart()) RankedModel::OpenMain();
}

}
