#include "events/album/model/CardCollectionActivityModel.h"

#include <memory>

#include "events/album/model/CardAlbum.h"
#include "events/album/model/CardArt.h"
#include "events/album/model/CardCollectionModel.h"
#include "events/album/windows/CardFace.h"
#include "events/kit/model/EventPopUps.h"
#include "platform/time/Durations.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Home.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

using namespace CardAlbum;

namespace {

const Config::CardCollectionThemeConfig* ChosenTheme() {
    return Config::CardCollectActivityConfigManager::Instance().CardCollectionThemeConfigList.First();
}

// The run's sheets only name its album. Without the tables of the cards, nobody knows what that holds and pays.
bool LoadTheme(std::string_view json) {
    return !Sheets().CardTheme.IsEmpty() && LoadSheets<Config::CardCollectActivityConfigManager>(json);
}

// Returns the latest saved run that has begun and is not over, or null.
std::shared_ptr<StorageCardCollectionActivity> SavedRunOfNow(bool isTimeCertain = true) {
    const int64_t now = APIManager::Now();
    std::shared_ptr<StorageCardCollectionActivity> found;
    for (const auto& [id, run] : SavedHome().cardCollectionActivity)
        if (run->startTime <= now && (now < run->endTime || !isTimeCertain)) found = run;
    return found;
}

}

CardCollectionActivityModel::CardCollectionActivityModel()
    : EventModel({.key = "album",
                  .type = "OPS_EVENT_TYPE_CARD_COLLECTION",
                  .unlock = FuncUnlockType::CardCollection,
                  .loadSheets = {LoadTheme, Config::CardCollectActivityConfigManager::path},
                  .endReason = {Protocol::ITEM_CHANGE_REASON_GET_GALLERY}},
                 &StorageHome::cardCollectionActivity) {}

bool CardCollectionActivityModel::IsOpened(bool hasLog) const {
    return ActivityEntityBase::IsOpened(hasLog) && CardArt::Instance().IsResReady(Storage().themeId);
}

std::optional<CardCollectionCardThemeState> CardCollectionActivityModel::GetThemeOnOpened() const {
    return IsRunning() ? CardCollectionModel::GetCardThemeState(Storage().themeId) : std::nullopt;
}

std::optional<CardCollectionCardThemeState> CardCollectionActivityModel::GetThemeForPacks() const {
    if (ActivityId.empty())
        if (auto run = SavedRunOfNow(IsEndCertain())) return CardCollectionModel::GetCardThemeState(run->themeId);
    const bool isOn =
        CanBePlayed() && IsUnlocked() && !ActivityId.empty() && Now() >= static_cast<int64_t>(StartTime) && !HasEnded();
    return isOn ? CardCollectionModel::GetCardThemeState(Storage().themeId) : std::nullopt;
}

bool CardCollectionActivityModel::CanShowStart() {
    return IsRunning() &&
           PopUpOnce(Storage().isStart, CardUIName::PathOf(Storage().themeId, CardWindow::UIPopupCardStart));
}

// --- The run

// The first pack comes with a lesson, and so again with each run until the player has had that.
void CardCollectionActivityModel::OnRunBegins(StorageCardCollectionActivity&) {
    if (GuideSubSystem::Instance().isFinished(CardLobbyGuideEntrance)) return;
    Album().unOpenPackageList.RemoveAll(
        [](const auto& package) { return package->id == Config::CardCollectionCardPackage::Tutorial; });
}

void CardCollectionActivityModel::OnSheets() {
    const Config::CardCollectionThemeConfig* chosen = ChosenTheme();
    if (!chosen || ActivityId.empty()) return;
    Storage().themeId = chosen->ThemeId;
    Storage().freeWeightTime1 = static_cast<int64_t>(StartTime) + chosen->WeightTime1 * HourMs;
}

void CardCollectionActivityModel::OnScheduled() {
    const int theme = Storage().themeId;
    if (!Album().openThemeList.Contains(theme)) Album().openThemeList.Add(theme);
    if (!Album().isInit) TrimOtherThemes();
    FetchArt();
}

// Once in a save: of each card of the other albums one copy stays.
void CardCollectionActivityModel::TrimOtherThemes() {
    Album().isInit = true;
    for (const auto& row : Sheets().CardTheme) {
        if (row.Id == Storage().themeId) continue;
        for (const CardCollectionCardItemState& card : CardCollectionCardThemeState(row).Cards())
            if (card.SpareCount() > 0) card.ConsumeCard(card.SpareCount());
    }
}

// A download that fails is tried again for as long as the run lasts. Another album may have been chosen meanwhile.
void CardCollectionActivityModel::FetchArt() {
    constexpr double secondsToNextTry = 60;
    if (isFetching || HasEnded() || CardArt::Instance().IsResReady(Storage().themeId)) return;
    isFetching = true;
    auto end = [this](bool isReady) {
        isFetching = false;
        After(this, isReady ? 0 : secondsToNextTry, [this] { FetchArt(); });
    };
    CardArt::Instance().TryDownloadRes(Storage().themeId, {}, {this, end});
}

void CardCollectionActivityModel::OnPhaseBegins(EventPhase phase) {
    if (phase == EventPhase::Running) CardCollectionModel::UnpackBag();
}

// Pays what became full in the last moments. A new run with the same album celebrates what fills up in it.
ResList CardCollectionActivityModel::Settle(StorageCardCollectionActivity& record) {
    if (auto run = SavedRunOfNow(); run && run.get() != &record && run->themeId == record.themeId) return {};
    ResList due;
    auto theme = CardCollectionModel::GetCardThemeState(record.themeId);
    while (auto completed = theme ? CardCollectionModel::CompleteNext(*theme) : std::nullopt)
        due.insert(due.end(), completed->rewards.begin(), completed->rewards.end());
    return due;
}

void CardCollectionActivityModel::DebugReset() {
    StorageBase::Clear(Album());
    RestartRun();
}

}
