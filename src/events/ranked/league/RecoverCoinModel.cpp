#include "events/ranked/league/RecoverCoinModel.h"

#include <algorithm>
#include <functional>
#include <utility>

#include "common/events/EventEnum.h"
#include "common/time/TimeTexts.h"
#include "config/NewWorld.h"
#include "decoration/room/model/RoomManager.h"
#include "decoration/world/model/DecoManager.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/model/SeenWindows.h"
#include "events/kit/views/EventNotice.h"
#include "events/kit/views/EventSkins.h"
#include "events/ranked/league/StarLeagueRobots.h"
#include "framework/SceneFsm.h"
#include "game/economy/UserData.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/core/Number.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "platform/time/Durations.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "ui/popups/Unasked.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

constexpr std::string_view Daily = "RecoverCoin";

const Config::RecoverCoinConfigManager& Sheets() {
    return Config::RecoverCoinConfigManager::Instance();
}

// The weeks are dates, so a run may bring them alone; the other sheets ship with the game.
bool LoadLeagueSheets(std::string_view json) {
    using Sheets = Config::RecoverCoinConfigManager;
    JsonValue text;
    if (!json.empty() && !ReadJson(json, text, {.source = "the server's league"})) return false;
    if (text.Count() != 1) return LoadSheets<Sheets>(json);
    struct {
        Config::Table<Config::RecoverCoinTimeConfig> weeks{"recovercointimeconfig"};
    } dates;
    if (!ReadJson(json, dates, {.anyCase = true, .source = "the server's weeks"}) || dates.weeks.IsEmpty())
        return false;
    return Sheets::Instance().TakeShipped([&dates](Sheets& next) {
        next.TimeList = std::move(dates.weeks);
        const std::string slip = SheetCheck::FindSlip(next);
        if (!slip.empty()) Log::Warning("[sheets] the server's weeks are refused: {0}", slip);
        return slip.empty();
    });
}

int64_t TimeOf(const std::string& text) {
    return ParseNumber<int64_t>(text).value_or(0);
}

// Offers each dated week to `change` until it returns true, and returns whether it did.
bool ChangeDates(const std::function<bool(Config::RecoverCoinTimeConfig&)>& change) {
    auto& sheet = Config::RecoverCoinConfigManager::Instance().TimeList;
    std::vector<Config::RecoverCoinTimeConfig> rows(sheet.begin(), sheet.end());
    return std::ranges::any_of(rows, change) && sheet.Read(WriteJson(rows));
}

// The last room of the chapter, or the last place on the lane.
int LastOfHome() {
    return Config::isNewWorld() ? DecoManager::Instance().LastNodeId() : RoomManager::Instance().LastNodeId();
}

bool IsFinishedAllTarget() {
    return Config::isNewWorld() ? DecoManager::Instance().IsEverythingDone()
                                : RoomManager::Instance().IsFinishLastNode();
}

}

RecoverCoinModel::RecoverCoinModel()
    : EventModel({.key = "star_league", .type = "OPS_EVENT_TYPE_RECOVER_COIN", .loadSheets = LoadLeagueSheets},
                 &StorageHome::recoverCoin) {
    EventEnum::FinishNode.Listen({this, &RecoverCoinModel::NoteFinished});
    // The place itself may be gone by now: the lane is built anew for another player.
    EventEnum::OwnDecoNode.Listen({this, [this](DecoNode*) {
                                       if (Config::isNewWorld() && IsFinishedAllTarget()) NoteFinished(LastOfHome());
                                   }});
}

// --- Weeks

std::vector<RecoverCoinModel::Dates> RecoverCoinModel::Weeks() const {
    const auto runStart = static_cast<int64_t>(StartTime), runEnd = static_cast<int64_t>(EndTime);
    if (!IsInitFromServer()) return {};
    if (Sheets().TimeList.IsEmpty()) return {{static_cast<int>(runStart / MinuteMs), runStart, runEnd}};
    std::vector<Dates> weeks;
    for (const auto& row : Sheets().TimeList)
        weeks.push_back({row.Week, TimeOf(row.StarTimeSec), std::min(TimeOf(row.EndTimeSec), runEnd)});
    return weeks;
}

// A week that has paid is over for the player, also if the server prolongs it.
RecoverCoinModel::Dates RecoverCoinModel::ThisWeek() const {
    const int64_t now = Now();
    for (const Dates& week : Weeks()) {
        const LeagueWeek saved = Storage().storageByWeek.Get(week.week);
        if (now >= week.start && now < week.end && !(saved && saved->isFinish)) return week;
    }
    return {};
}

LeagueWeek RecoverCoinModel::CurrentWeek() const {
    const int week = ThisWeek().week;
    return week > 0 ? Storage().storageByWeek.Get(week) : nullptr;
}

bool RecoverCoinModel::IsStart() const {
    const LeagueWeek week = IsRunning() ? CurrentWeek() : nullptr;
    return week && week->isStart;
}

std::string RecoverCoinModel::SkinName() const {
    if (const LeagueWeek week = CurrentWeek(); week && !week->skinName.Get().empty()) return week->skinName;
    const auto* skin = Sheets().SkinList.First();
    return std::string(skin ? std::string_view(skin->SkinName) : EventSkins::Default);
}

// A week that waits to be collected is shown in its own skin.
std::vector<std::string> RecoverCoinModel::SkinsInUse() const {
    std::vector<std::string> skins = {SkinName()};
    for (const auto& [id, week] : Storage().storageByWeek)
        if (week && CommonLeaderBoardUtils::CanStorageCommonLeaderBoardGetReward(week)) skins.push_back(week->skinName);
    return skins;
}

int64_t RecoverCoinModel::WeekTimeLeft() const {
    const Dates week = ThisWeek();
    return week.week > 0 ? week.end - Now() : 0;
}

std::string RecoverCoinModel::WeekTimeText() const {
    return CommonUtils::IconTimeStr(WeekTimeLeft());
}

void RecoverCoinModel::PushActionAfterWeekEnd(Callback<> action) {
    afterWeekEnd->push_back(std::move(action));
}

void RecoverCoinModel::OnWeekCollected() {
    for (const Callback<>& action : std::exchange(*afterWeekEnd, {})) action();
    ChooseFiles();
}

// Another week may have another skin.
void RecoverCoinModel::ChooseFiles() {
    EventSkins::Use(*this, SkinName());
    if (ActivityManager::Instance().GetActivityAllMd5List(ActivityId))
        UpdateActivityUsingResList(ActivityId, Download::Now);
}

// A week keeps the files of a skin that the run of now does not have.
void RecoverCoinModel::NoteFiles() {
    const auto* all = ActivityManager::Instance().GetActivityAllMd5List(ActivityId);
    if (!all) return;
    for (const auto& [number, week] : Storage().storageByWeek) {
        if (!week || week->isFinish) continue;
        std::vector<std::string> files = *all;
        std::erase_if(files,
                      [&](const std::string& file) { return !EventSkins::IsFileOf(week->skinName.Get(), file); });
        if (!files.empty()) StarLeagueBoard::NoteFiles(week, files);
    }
}

// Another run may give its weeks the same numbers. A week that still owes its prize waits for the player below them.
void RecoverCoinModel::FreeNumbers() {
    auto& saved = Storage().storageByWeek;
    const std::vector<Dates> weeks = Weeks();
    for (const auto& [number, week] : saved.Copy()) {
        if (!week || week->activityId.Get() == ActivityId) continue;
        const bool isOwed = !week->activityId.Get().empty() && std::ranges::count(weeks, number, &Dates::week) > 0 &&
                            CommonLeaderBoardUtils::CanStorageCommonLeaderBoardGetReward(week);
        if (!week->isFinish && !isOwed) continue;
        saved.Remove(number);
        int place = -1;
        while (saved.ContainsKey(place)) --place;
        if (isOwed) saved.Set(place, week);
    }
}

void RecoverCoinModel::OnScheduled() {
    if (!watching.IsRunning()) watching = Every(this, "Watch", 1, 1, [this] { Watch(); });
    FreeNumbers();
    NoteFiles();
    const std::string rewards = LeaderBoardSetup(*this, Sheets().RewardList).jsonRewardConfig;
    for (const Dates& dates : Weeks())
        if (const LeagueWeek week = Storage().storageByWeek.Get(dates.week)) {
            week->startTime = dates.start;
            week->endTime = dates.end;
            week->jsonRewardConfig = rewards;
        }
    ChooseFiles();
    if (const LeagueWeek week = CurrentWeek()) CommonLeaderBoardUtils::ForceUpdateLeaderBoardFromServer(week);
}

void RecoverCoinModel::BeginWeek() {
    const Dates dates = ThisWeek();
    LeaderBoardSetup setup(*this, Sheets().RewardList);
    setup.startTime = dates.start;
    setup.endTime = dates.end;
    setup.maxPlayerCount = Sheets().RobotCountList[0].MaxPlayerCount;
    board.CreateStorage(setup);

    const int coins = UserData::Instance().GetRes(UserData::Coin);
    const auto groups = Sheets().PlayerGroupList.Where(
        [coins](const auto& row) { return coins >= row.CoinMin && coins <= row.CoinMax; });
    const LeagueWeek week = CurrentWeek();
    week->weekId = dates.week;
    week->isStart = false;
    week->skinName = SkinName();
    week->playerCoinCountGroupIndex = groups.empty() ? 0 : int{groups.front()->Id};
    if (isUseRobot) StarLeagueRobots::Fill(*week);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_COINOVER_LEADERTOPGROUP,
                                            std::to_string(week->playerCoinCountGroupIndex));
    ChooseFiles();
    CommonLeaderBoardUtils::ForceUpdateLeaderBoardFromServer(week);
}

void RecoverCoinModel::Join() {
    if (!IsRunning() || ThisWeek().week == 0) return;
    if (!CurrentWeek()) BeginWeek();
    if (IsStart()) return;
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_COINOVER_ON);
    CurrentWeek()->isStart = true;
}

void RecoverCoinModel::NoteFinished(int nodeId) {
    *lastFinishNodeId = nodeId;
    *hasJustFinished = true;
}

void RecoverCoinModel::Watch() {
    const int week = ThisWeek().week;
    const bool isOwed = board.GetFirstWeekCanGetReward() != nullptr;
    // What ended before the player came has its turn in the pop-up queue. A week that begins is noted at once: it may
    // end before the player rests.
    if (!*watchedWeek || (week != 0 && !isOwed)) *watchedWeek = week;
    if (*watchedWeek == week && !*hasJustFinished) return;
    if (!MayOpen(Unasked::News)) return;
    if (isOwed && !IsEndCertain()) return;  // its turn comes when the server answers again
    if (std::exchange(*watchedWeek, week) != week && board.CanShowUnCollectRewardsUI()) return;
    if (!SceneFsm::IsAtHome()) return;
    *hasJustFinished = false;
    CanShowAllNodeFinishUI();
}

// --- Trials

void RecoverCoinModel::SetWeekEnd(int seconds) {
    const int current = ThisWeek().week;
    const bool isDated = ChangeDates([current, end = Now() + seconds * SecondMs](Config::RecoverCoinTimeConfig& row) {
        if (row.Week == current) row.EndTimeSec = std::to_string(end);
        return row.Week == current;
    });
    isDated ? InitServerDataFinish() : SetTempEndTime(seconds);
}

int RecoverCoinModel::SecondsToNextWeek() const {
    if (ThisWeek().week != 0) return 0;
    for (const Dates& week : Weeks())
        if (week.start > Now()) return static_cast<int>((week.start - Now()) / SecondMs);
    return 0;
}

void RecoverCoinModel::SetNextWeekStart(int seconds) {
    if (SecondsToNextWeek() == 0) return;
    const int64_t start = Now() + seconds * SecondMs;
    const bool isDated = ChangeDates([start](Config::RecoverCoinTimeConfig& row) {
        if (TimeOf(row.StarTimeSec) <= Now()) return false;
        row.StarTimeSec = std::to_string(start);
        return true;
    });
    if (!isDated) StartTime = static_cast<uint64_t>(start);
    InitServerDataFinish();
}

// --- Stars

int RecoverCoinModel::GetStar() const {
    return IsStart() ? CurrentWeek()->starCount.Get() : 0;
}

int RecoverCoinModel::MyRank() const {
    const LeagueWeek week = IsStart() ? CurrentWeek() : nullptr;
    const bool isKnown = week && (CommonLeaderBoardUtils::IsInitFromServer(week) || !week->robotList.IsEmpty());
    return isKnown ? CommonLeaderBoardUtils::SortController(week).MyRank() : 0;
}

void RecoverCoinModel::AddStar(int count) {
    if (count == 0 || !IsStart()) return;
    const LeagueWeek week = CurrentWeek();
    count = std::max(count, -int{week->starCount});
    CommonLeaderBoardUtils::CollectStar(week, count);
    CommonLeaderBoardUtils::SortController(week).RankMyScore();
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_COINOVER_GETSTAR2, std::to_string(count),
                                            std::to_string(week->starCount), std::to_string(Now()));
}

const Config::RecoverCoinExchangeStarConfig& RecoverCoinModel::NextOffer() const {
    const LeagueWeek week = CurrentWeek();
    const auto& offers = Sheets().ExchangeStarList;
    return offers[std::min(static_cast<size_t>(week ? week->buyTimes.Get() : 0), offers.Count() - 1)];
}

bool RecoverCoinModel::BuyStars() {
    const Config::RecoverCoinExchangeStarConfig offer = NextOffer();
    if (!IsStart() || !UserData::Instance().CanAfford(UserData::Coin, offer.Coin)) return false;
    StorageRecoverCoinWeek& week = *CurrentWeek();
    UserData::Instance().ConsumeRes(UserData::Coin, offer.Coin, {Protocol::ITEM_CHANGE_REASON_COINOVER_USE});
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_COINOVER_STARTCLICK, std::to_string(week.buyTimes),
                                            std::to_string(offer.Star), std::to_string(offer.Coin));
    week.buyTimes += 1;
    AddStar(offer.Star);
    return true;
}

// --- Windows

bool RecoverCoinModel::CanShowNewNodeTipUI() {
    const auto isPlayed = [](const auto& entry) { return !entry.value->isFinish && entry.value->startTime < Now(); };
    const bool isDue = IsRunning() && std::ranges::any_of(Storage().storageByWeek, isPlayed) && !IsFinishedAllTarget();
    if (!isDue || Storage().lastDecoNodeId == LastOfHome()) return false;
    if (!UIManager::Instance().OpenHomeWindow(
            EventSkins::PathOf(UINameConst::UIPopupRecoverCoinNewDecoArea, SkinName())))
        return false;
    Storage().lastDecoNodeId = LastOfHome();
    return true;
}

bool RecoverCoinModel::CanShowAllNodeFinishUI() {
    auto& told = Storage().lastFinishNodeList;
    if (!IsRunning() || !IsFinishedAllTarget() || told.Contains(*lastFinishNodeId)) return false;
    if (!UIManager::OpenAt<EventNotice>(EventSkins::PathOf(UINameConst::UIPopupRecoverCoinFinish, SkinName()),
                                        {.then = {this, [this] { CanShowActivityStartUI(); }}}))
        return false;
    told.Clear();
    if (*lastFinishNodeId != 0) told.Add(*lastFinishNodeId);
    told.Add(0);
    return true;
}

bool RecoverCoinModel::CanShowActivityStartUI() {
    if (!IsRunning() || IsStart() || ThisWeek().week == 0 || !IsFinishedAllTarget()) return false;
    if (board.GetFirstWeekCanGetReward()) return false;
    if (!CurrentWeek()) BeginWeek();
    if (!IsRunning()) return false;  // the week's skin is still on its way
    return UIManager::Instance().OpenHomeWindow(EventSkins::PathOf(UINameConst::UIRecoverCoinStart, SkinName()));
}

bool RecoverCoinModel::CanShowMainUIPerDay() {
    const LeagueWeek week = IsStart() ? CurrentWeek() : nullptr;
    return week && !SeenWindows::IsSeenToday(EventSkins::PathOf(UINameConst::UIRecoverCoinStart, SkinName())) &&
           PopUpDaily(Daily, board.WindowOf(week), [&] { return board.OpenMainPopup(week) != nullptr; });
}

void RecoverCoinModel::OpenMain() {
    if (const LeagueWeek week = CurrentWeek()) board.OpenMainPopup(week);
}

}
