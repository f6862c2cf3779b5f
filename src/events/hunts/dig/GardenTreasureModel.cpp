#include "events/hunts/dig/GardenTreasureModel.h"

#include <algorithm>
#include <string>

#include "config/global/ShopTables.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/model/PhaseLength.h"
#include "events/kit/packs/PackRows.h"
#include "game/economy/UserData.h"
#include "liveops/groups/AdTables.h"
#include "platform/core/Format.h"
#include "platform/core/Random.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

constexpr std::string_view CoolTimeKey = "GardenTreasureKey";
constexpr int WorthOfLawn = 100;

int Draw(const std::vector<int>& ids) {
    return ids[static_cast<size_t>(Random::Shared().Int(0, static_cast<int>(ids.size())))];
}

// Remembers the tools that a run leaves behind. They are taken away when the next one begins; what arrives in between,
// such as a pack that is verified after the end, stays.
void NoteLeftTools(StorageGardenTreasure& record) {
    if (!record.leftTools.IsEmpty()) return;
    for (int tool : {UserData::GardenShovel, UserData::GardenBomb})
        record.leftTools.Set(tool, UserData::Instance().GetRes(tool));
}

}

GardenTreasureModel::GardenTreasureModel()
    : EventModel({.key = "big_dig",
                  .type = "OPS_EVENT_TYPE_GARDEN_TREASURE",
                  .unlock = FuncUnlockType::GardenTreasure,
                  .loadSheets = LoadSheets<GardenTreasureConfigManager>,
                  .group = &Ad::Common::GardenTreasureGroupId},
                 &StorageHome::gardenTreasure),
      Hunt({.tools = {UserData::GardenShovel, UserData::GardenBomb},
            .start = UINameConst::UIPopupGardenTreasureStart,
            .main = UINameConst::UIGardenTreasureMain,
            .packs = UINameConst::UIPopupGardenTreasureGift,
            .homeIcon = "Dc_HomeGardenTreasure",
            .boardIcon = "Dc_GameGardenTreasure",
            .startLesson = GardenTreasureStart}),
      EventPacks(*this, {.product = eProductType::GardenTreasure}) {}

// --- The run

// The player's group is not chosen yet when the preview begins.
int64_t GardenTreasureModel::PreviewLength() const {
    return MinutesIn(Sheets().GetSettingConfig(0), &GardenTreasureSetingConfig::PreheatTime);
}

void GardenTreasureModel::ClearForNewRun(StorageGardenTreasure& record) {
    for (const auto& [tool, count] : record.leftTools.Copy())
        if (count > 0) UserData::Instance().ConsumeRes(tool, count, {Protocol::ITEM_CHANGE_REASON_DEBUG});
    StorageBase::Clear(record);
}

void GardenTreasureModel::OnRunBegins(StorageGardenTreasure& record) {
    record.payLevelGroup = PlayerGroup();
    record.showLevelId = 1;
    record.randomLevelId = Sheets().RandomLevel().Id;
    DealOut(record, *Sheets().NormalLevels().front());
    UserData::Instance().AddRes(UserData::GardenShovel, Rules().InitShovel,
                                {Protocol::ITEM_CHANGE_REASON_GARDEN_TREASURE_INIT_GET});
    ReportLawn();
}

// Other things may lie in the lawn now.
void GardenTreasureModel::FollowSheets() {
    const std::optional<Lawn> lawn = CurrentLawn();
    if (!lawn) return;
    Storage().getShapes.Clear();
    for (int i = 0; i < std::ssize(lawn->things); ++i)
        if (LiesBare(lawn->things[static_cast<size_t>(i)])) Storage().getShapes.Add(i);
}

// A run's sheets may change under it. If they have lost the lawn in play, another one takes its place, and without any
// lawn behind it the dig is done. If all that it hides now lies bare already, there may be nothing left to dig at.
void GardenTreasureModel::OnScheduled() {
    if (CanPlay()) {  // the end may have been a mistake of the clock
        Storage().leftTools.Clear();
        Storage().isActivityEnd = false;
    }
    const std::optional<Lawn> lawn = CurrentLawn();
    const Level* level = GetCurrentLevelConfig();
    if (lawn && level) {
        DigResult found;
        if (IsRunning()) FindThings(*lawn, found);
        if (found.prizes) found.prizes->ShowLater();
    } else if (level) {
        DealOut(Storage(), *level);
    } else if (const auto levels = Sheets().NormalLevels(); !IsFinished() && LawnsDone() < levels.size()) {
        DealOut(Storage(), *levels[LawnsDone()]);
    } else {
        GoToRandomLawn();
    }
}

ResList GardenTreasureModel::Settle(StorageGardenTreasure& record) {
    NoteLeftTools(record);
    return {};
}

// --- Lawns

int GardenTreasureModel::GetNormalIndex() const {
    const auto levels = Sheets().NormalLevels();
    return static_cast<int>(std::ranges::find(levels, GetCurrentLevelConfig()) - levels.begin());
}

// No random lawn comes twice running.
void GardenTreasureModel::DealOut(StorageGardenTreasure& record, const Level& level) const {
    (level.IsRandom ? record.randomLevelId : record.normalLevelId) = level.Id;
    Config::Ints boards = level.BoardConfigIds, others = boards;
    if (level.IsRandom) std::erase(others, record.boardId.Get());
    record.boardId = Draw(others.empty() ? boards : others);
    record.openGrids.Clear();
    record.getShapes.Clear();
}

RewardTrack GardenTreasureModel::Track() const {
    RewardTrack track;
    const Level* random = IsFinished() ? GetCurrentLevelConfig() : nullptr;
    for (const Level* level : random ? std::vector{random} : Sheets().NormalLevels())
        track.AddAfterLast(level->Id, WorthOfLawn, level->Rewards());
    return track;
}

int GardenTreasureModel::GetProgress() const {
    const std::optional<Lawn> lawn = CurrentLawn();
    int found = static_cast<int>(Storage().getShapes.Count());
    int share = lawn ? WorthOfLawn * found / static_cast<int>(lawn->things.size()) : 0;
    return (IsFinished() ? 0 : GetNormalIndex() * WorthOfLawn) + share;
}

// --- Tools

void GardenTreasureModel::TryProductShovel(const EnergyTap& tap) {
    if (!CanPlay() || !Meter().Fill(tap)) return;
    UserData::Instance().AddRes(UserData::GardenShovel, 1, {Protocol::ITEM_CHANGE_REASON_GARDEN_TREASURE_GET});
    FlyTool();
}

EnergyMeter GardenTreasureModel::Meter() const {
    return {Storage().energyCost, Rules().Energy};
}

std::optional<DigResult> GardenTreasureModel::Dig(int tool, int cell) {
    const std::optional<Lawn> lawn = CurrentLawn();
    if (!IsRunning() || !lawn || !lawn->Has(cell) || IsOpen(cell) || !UserData::Instance().CanAfford(tool, 1))
        return {};
    UserData::Instance().ConsumeRes(tool, 1, {});
    StorageGardenTreasure& record = Storage();
    record.recordConsume.Set(tool, record.recordConsume.Get(tool) + 1);
    if (int left = record.leftTools.Get(tool); left > 0) record.leftTools.Set(tool, left - 1);

    DigResult result;
    for (int hit : tool == UserData::GardenBomb ? lawn->BlastAt(cell) : std::vector{cell}) {
        if (IsOpen(hit)) continue;
        record.openGrids.Add(hit);
        result.cells.push_back(hit);
    }
    FindThings(*lawn, result);
    return result;
}

bool GardenTreasureModel::LiesBare(const BuriedThing& thing) const {
    return std::ranges::all_of(thing.cells, [this](int cell) { return IsOpen(cell); });
}

void GardenTreasureModel::FindThings(const Lawn& lawn, DigResult& result) {
    bool isAllFound = true;
    for (int i = 0; i < std::ssize(lawn.things); ++i) {
        if (IsFound(i)) continue;
        if (LiesBare(lawn.things[static_cast<size_t>(i)])) {
            Storage().getShapes.Add(i);
            result.things.push_back(i);
        } else {
            isAllFound = false;
        }
    }
    result.progress = GetProgress();
    if (isAllFound) FinishLawn(result);
    if (isAllFound || !result.things.empty())
        StorageManager::Instance().SaveToLocal();  // a kill must not bury it again
}

void GardenTreasureModel::FinishLawn(DigResult& result) {
    StorageGardenTreasure& record = Storage();
    const Level& level = *GetCurrentLevelConfig();
    int entries = record.recordEnterLevelCount.Get(level.Id), allEntries = 0;
    for (const auto& [id, count] : record.recordEnterLevelCount) allEntries += count;
    GameBIManager& analytics = GameBIManager::Instance();
    const std::string id = std::to_string(level.Id), entered = std::to_string(entries);
    analytics.SendGameEvent(Protocol::GAME_EVENT_GARDEN_TREASURE_LEVEL_FINISH, id, entered, std::to_string(allEntries));
    analytics.SendGameEvent(Protocol::GAME_EVENT_GARDEN_TREASURE_REWARD, id, entered,
                            Format("{0}_{1}", record.recordConsume.Get(UserData::GardenShovel),
                                   record.recordConsume.Get(UserData::GardenBomb)));

    ++record.showLevelId;
    const auto levels = Sheets().NormalLevels();
    if (auto next = static_cast<size_t>(GetNormalIndex()) + 1; !IsFinished() && next < levels.size())
        DealOut(record, *levels[next]);
    else
        GoToRandomLawn();
    result.prizes.emplace(level.Rewards(), ItemChangeReasonArgs{Protocol::ITEM_CHANGE_REASON_GARDEN_TREASURE_GET});
    analytics.SendMergeEvent(level.Rewards(), Protocol::MERGE_CHANGE_REASON_GARDEN_TREASURE_GET);
    ReportLawn();
}

// The event counts as over from the first one on.
void GardenTreasureModel::GoToRandomLawn() {
    StorageGardenTreasure& record = Storage();
    if (!record.isRandomLevel) NoteLeftTools(record);
    record.activityStatus = Completed;
    record.isRandomLevel = true;
    DealOut(record, Sheets().RandomLevel());
}

void GardenTreasureModel::ReportLawn() const {
    const StorageGardenTreasure& record = Storage();
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_GARDEN_TREASURE_CREATE_BOARD,
                                            std::to_string(GetCurrentLevelId()), std::to_string(record.boardId));
}

// --- Windows

void GardenTreasureModel::Start() {
    if (Storage().activityStatus < Incomplete) Storage().activityStatus = Incomplete;
}

bool GardenTreasureModel::CanShowUI() {
    if (!IsAvailable() || !GuideSubSystem::Instance().isFinished(GardenTreasureStart)) return false;
    if (!PopUpDaily(CoolTimeKey, HasStarted() ? GetFace().main : GetFace().start)) return false;
    Start();
    return true;
}

bool GardenTreasureModel::SayGoodbye() {
    const bool isOver = HasEnded() || (IsFinished() && IsInitFromServer());  // not weeks ago
    return HasSearched() && isOver && PopUpOnce(Storage().isActivityEnd, GoodbyeWindow);
}

void GardenTreasureModel::RecordEnterLevelCount() {
    auto& entries = Storage().recordEnterLevelCount;
    int level = GetCurrentLevelId(), all = 0;
    entries.Set(level, entries.Get(level) + 1);
    for (const auto& [id, count] : entries) all += count;
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_GARDEN_TREASURE_LEVEL_ENTER, std::to_string(level),
                                            std::to_string(entries.Get(level)), std::to_string(all));
}

// --- Packs

void GardenTreasureModel::OpenPacks(bool isOutOfTools) const {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_GARDEN_TREASURE_PACKAGE, isOutOfTools ? "0" : "1");
    Hunt::OpenPacks(isOutOfTools);
}

std::vector<Deal> GardenTreasureModel::Packs() const {
    using Pack = GardenTreasurePackageConfig;
    return PackRows::All(Sheets().GardenTreasurePackageConfigList, &Pack::ShopId, &Pack::RewardId, &Pack::RewardCount);
}

// The run may have ended since the last look at the schedule.
void GardenTreasureModel::GrantPack(const Deal& deal) {
    StorageGardenTreasure& record = Storage();
    if (!record.activityId.Get().empty() && Now() >= record.activityEndTime) NoteLeftTools(record);
    EventPacks::GrantPack(deal);
}

}
