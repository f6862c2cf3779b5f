#include "liveops/groups/AdLocalConfigHandle.h"

#include <algorithm>
#include <cmath>

#include "common/time/Calendar.h"
#include "config/global/ShopTables.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/CampaignGroup.h"
#include "liveops/groups/GamePlayTimeTracker.h"
#include "liveops/groups/PayLevelModel.h"
#include "liveops/groups/UserGroupManager.h"
#include "liveops/groups/sheets/AdConfigManager.h"
#include "liveops/groups/sheets/AdLocalConfigManager.h"
#include "liveops/groups/sheets/FindRow.h"
#include "liveops/groups/sheets/ServerSheets.h"
#include "platform/core/Letters.h"
#include "platform/time/Timers.h"
#include "protocol/common.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/api/ServerDay.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/storage/records/Ads.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"

namespace Game {

namespace {

constexpr std::string_view PassInGamePlayTimeKey = "_passInGamePlayTimeKey";
constexpr int NewSavePasses = 10;  // how often a new save may be assigned
constexpr float MissedDay = -1;

const AdLocalConfigManager& GroupRules() {
    return AdLocalConfigManager::Instance();
}

StorageAdConfigLocal& GroupRecord() {
    return AdLocalConfigHandle::Storage();
}

int64_t ServerNow() {
    return APIManager::Now();
}

const Ad::UserTypeConfig* GroupRow(int group) {
    return Ad::FindRow(GroupRules().UserTypeConfigList, &Ad::UserTypeConfig::UserTypeId, group);
}

const Ad::UserTypeInto* EntryRow(int serverGroup) {
    return Ad::FindRow(GroupRules().UserTypeIntoList, &Ad::UserTypeInto::GroupId, serverGroup);
}

const Ad::UserTypeConfig* GetUserTypeConfigByPay(float pay) {
    const float cents = pay * 100;
    for (const Ad::UserTypeConfig& row : GroupRules().UserTypeConfigList) {
        const Config::Ints& bounds = row.PayPowerInterval;
        if (bounds.size() >= 2 && static_cast<float>(bounds[0]) <= cents &&
            (bounds[1] == -1 || cents <= static_cast<float>(bounds[1])))
            return &row;
    }
    return nullptr;
}

// Histories.

template <class T>
void AddToHistory(StorageList<T>& history, T value, size_t capacity) {
    if (history.Count() >= capacity) history.RemoveRange(0, history.Count() - capacity + 1);
    history.Add(value);
}

// Where a window of `days` begins in a history; today is one of them and is not in the history yet.
template <class T>
auto WindowStart(const StorageList<T>& history, int days) {
    return history.end() - std::clamp(days - 1, 0, static_cast<int>(history.Count()));
}

int GetListMax(const StorageList<int>& history, int days, int today) {
    for (auto day = WindowStart(history, days); day != history.end(); ++day) today = std::max(today, *day);
    return today;
}

// Entering a group.

void ResetJudgingData() {
    StorageAdJudgingData& counters = *GroupRecord().judgingData;
    counters.enterGroupActiveDay = 0;
    counters.completeOrderNum = 0;
    counters.closeShopNum = 0;
    counters.skipRvNum = 0;
    counters.energyNum = 0;
}

void SetGroup(int group) {
    GroupRecord().curGroup = group;
    GroupRecord().enterCurGroupTime = ServerNow();
    AdConfigManager::Instance().ServePlayer();
}

void MoveToGroup(int group) {
    ResetJudgingData();
    SetGroup(group);
}

void ClearToday() {
    GroupRecord().curDayPay = 0;
    GroupRecord().curDayRvNum = 0;
    GroupRecord().curDayInNum = 0;
}

void ClearHistories() {
    StorageAdConfigLocal& record = GroupRecord();
    record.hasMetAdBreak = AdLocalConfigHandle::HasMetAdBreak();
    ClearToday();
    record.curLowTimes = 0;
    record.lastPayTime = 0;
    record.lastPayData.Clear();
    record.lastPlayRvNum.Clear();
    record.lastPlayInNum.Clear();
}

// The entry lists hold four country tiers for iOS, then four for the other platforms.
size_t EntryIndex(const Ad::UserTypeInto& entry) {
    const auto& common = SavedCommon();
    const std::string country = ToLower(common.country);
    auto isIn = [&](const std::string& tier) { return ToLower(tier).find(country) != std::string::npos; };
    size_t tier = isIn(entry.CountryT0) ? 0 : isIn(entry.CountryT1) ? 1 : isIn(entry.CountryT2) ? 2 : 3;
    return common.platform == Protocol::PLATFORM_IOS ? tier : tier + 4;
}

int ChooseEntryGroup(const Ad::UserTypeInto& entry) {
    const bool isPayEntry = entry.IntoType != 0;
    size_t index = EntryIndex(entry);
    if (isPayEntry && !GroupRecord().isNewUser) {
        index = static_cast<size_t>(std::max(PayLevelModel::Instance().PlayLevel() - 1, 0));
        GroupRecord().isOldUserSpecialInit = true;
    }
    const Config::Ints& groups = isPayEntry ? entry.PayUserInto : entry.FreeUserInto;
    if (!groups.empty())
        if (int group = groups[std::min(index, groups.size() - 1)]; GroupRow(group)) return group;
    return isPayEntry ? AdLocalConfigHandle::FallbackPayGroup : AdLocalConfigHandle::FallbackFreeGroup;
}

bool IsPollingTarget() {
    const Ad::NewUserIntoPolling* polling = GroupRules().NewUserIntoPollingList.First();
    return polling && Ad::Contains(polling->GroupIDPollingTarget, AdConfigHandle::Instance().GetCommonID());
}

// Leaving a group.

bool IsFreeGroup(const Ad::UserTypeConfig& group) {
    return Ad::Entry(group.PayPowerInterval, 0) == -1;
}

bool CanUserExport(const Config::Ints& thresholds) {
    const StorageAdJudgingData& data = *GroupRecord().judgingData;
    const int counters[] = {data.enterGroupActiveDay, data.completeOrderNum, data.closeShopNum, data.skipRvNum,
                            data.energyNum};
    for (size_t i = 0; i < std::size(counters); ++i)
        if (int threshold = Ad::Entry(thresholds, i); threshold != -1 && counters[i] >= threshold) return true;
    return false;
}

// A free player moves by the best recent day's appetite for videos and interstitials.
const Ad::UserTypeConfig* FreeGroupExit(const Ad::UserTypeConfig& current) {
    enum Target : size_t { ManyVideos, SomeVideos, ManyInterstitials, Neither };
    if (!CanUserExport(current.UserExportCondition)) return nullptr;
    const StorageAdConfigLocal& record = GroupRecord();
    auto days = [&](int cycle) { return cycle == -1 ? Ad::Entry(current.UserExportCondition, 0) + 1 : cycle; };
    int videos = GetListMax(record.lastPlayRvNum, days(current.WatchRvMaxCycle), record.curDayRvNum);
    int interstitials = GetListMax(record.lastPlayInNum, days(current.Watch5sInterMaxCycle), record.curDayInNum);
    Target target = videos > Ad::Entry(current.WatchRvNum, 1)               ? ManyVideos
                    : videos > Ad::Entry(current.WatchRvNum, 0)             ? SomeVideos
                    : interstitials > Ad::Entry(current.Watch5sInterNum, 1) ? ManyInterstitials
                                                                            : Neither;
    return GroupRow(Ad::Entry(current.FreeExportTarger, target));
}

}

StorageAdConfigLocal& AdLocalConfigHandle::Storage() {
    return *SavedHome().adConfigLocal;
}

void AdLocalConfigHandle::InitImmediately() {
    Every(this, "TryRefreshData", 0, 1, [this] { TryRefreshData(); });
    EventManager::Subscribe<ConfigHubUpdatedEvent>({this, &AdLocalConfigHandle::OnConfigHubUpdated});
}

void AdLocalConfigHandle::OnConfigHubUpdated(const ConfigHubUpdatedEvent&) {
    if (IsInitConfig) InitGroup();
}

// The rule tables.

void AdLocalConfigHandle::InitConfig() {
    AdLocalConfigManager::Instance().InitConfig(AdLocalServerSheets.ReadCache());
    IsInitConfig = true;
    InitServerConfig();
}

void AdLocalConfigHandle::InitServerConfig() {
    AdLocalServerSheets.Request(this, {this, &AdLocalConfigHandle::OnServerText});
}

void AdLocalConfigHandle::OnServerText(const std::string& text) {
    AdLocalConfigManager& rules = AdLocalConfigManager::Instance();
    rules.InitConfig(text);
    if (rules.ConfigFromRemote)
        AdLocalServerSheets.WriteCache(text);
    else if (AdLocalServerSheets.IsCached())  // a broken answer must not displace the last good one
        rules.InitConfig(AdLocalServerSheets.ReadCache());
}

// The entry group.

void AdLocalConfigHandle::TryInitLastLoginTime() {
    if (Storage().lastLoginTime == 0) Storage().lastLoginTime = ServerNow();
}

int AdLocalConfigHandle::GetServerUserGroup() const {
    return FindCampaignGroup(*SavedCommon().marketing).value_or(UserGroupManager::Instance().UserGroup());
}

bool AdLocalConfigHandle::TryAssignOldSaveByPay() {
    StorageAdConfigLocal& record = Storage();
    if (record.isNewUser || record.initCount < 1 || record.isOldUserSpecialInit) return false;
    record.isOldUserSpecialInit = true;
    const Ad::UserTypeInto* entry = EntryRow(UserGroupManager::Instance().UserGroup());
    if (!entry || entry->IntoType != 1) return false;
    const Ad::UserTypeConfig* group = GetUserTypeConfigByPay(GetDayAveragePayment(RecordPayDay));
    if (!group) return false;
    ++record.initCount;
    MoveToGroup(group->UserTypeId);
    return true;
}

void AdLocalConfigHandle::InitGroup() {
    StorageAdConfigLocal& record = Storage();
    if (TryAssignOldSaveByPay() || record.initCount >= (record.isNewUser ? NewSavePasses : 1)) return;

    const auto& common = SavedCommon();
    int serverGroup = GetServerUserGroup();
    if (serverGroup == UserGroupManager::NoUserGroup && common.remoteGroupIdDatas.ContainsKey(AdConfigManager::guid))
        serverGroup = static_cast<int>(common.remoteGroupIdDatas.Get(AdConfigManager::guid));
    const Ad::UserTypeInto* entry = EntryRow(serverGroup);
    int group = entry ? ChooseEntryGroup(*entry) : common.revenueUSDCents != 0 ? FallbackPayGroup : FallbackFreeGroup;

    // The attribution arrives late, so a new save is assigned again while it still sits in an entry segment.
    bool isSettled = entry && record.isNewUser && record.initCount >= 1 && (entry->IntoType != 0 || !IsPollingTarget());
    ++record.initCount;
    if (isSettled) return;
    SetGroup(group);
    ClearHistories();
}

// Every second.

void AdLocalConfigHandle::TryRefreshData() {
    if (!IsInitConfig) return;
    CheckRefreshLastData();
    CheckGamePlayTime();
}

void AdLocalConfigHandle::CheckRefreshLastData() {
    StorageAdConfigLocal& record = Storage();
    const int64_t now = ServerNow();
    if (record.lastLoginTime == 0 || ServerDay::IsToday(record.lastLoginTime)) return;

    AddToHistory<float>(record.lastPayData, record.curDayPay, RecordPayDay);
    AddToHistory<int>(record.lastPlayRvNum, record.curDayRvNum, RecordPayDay);
    AddToHistory<int>(record.lastPlayInNum, record.curDayInNum, RecordPayDay);
    ClearToday();
    int days = CommonUtils::GetDayInterval(record.lastLoginTime / 1000, now / 1000);
    for (int day = 1; day < std::min(days, RecordPayDay); ++day)
        AddToHistory(record.lastPayData, MissedDay, RecordPayDay);
    record.lastLoginTime = now;

    ++record.judgingData->enterGroupActiveDay;
    TrySwitchGroup();
}

// Ends the pause that a rewarded video grants from passive interstitials.
void AdLocalConfigHandle::CheckGamePlayTime() {
    auto& lastVideo = SavedHome().adData->playRvTodayTime;
    if (Storage().initCount < 1 || lastVideo == 0) return;
    const Ad::Common* segment = AdConfigHandle::Instance().GetCommon();
    if (!segment || std::abs(Clock::DeviceMs() - lastVideo) < segment->RvShowPause * int64_t{1000}) return;
    PausePassInGamePlayTime(false);
    lastVideo = 0;
}

// Moves between groups.

void AdLocalConfigHandle::RefreshJudgingData(AdLocalDataType dataType, int add, bool isSkipRv) {
    StorageAdJudgingData& counters = *Storage().judgingData;
    switch (dataType) {
        case AdLocalDataType::CompletedOrder: counters.completeOrderNum += add; break;
        case AdLocalDataType::CloseShop: counters.closeShopNum += add; break;
        case AdLocalDataType::SkipRv: counters.skipRvNum = isSkipRv ? counters.skipRvNum + add : 0; break;
        case AdLocalDataType::CostEnergy: counters.energyNum += add; break;
    }
    TrySwitchGroup();
}

void AdLocalConfigHandle::RefreshAdPlayNum(bool isRv) {
    ++(isRv ? Storage().curDayRvNum : Storage().curDayInNum);
    if (!isRv) Storage().hasMetAdBreak = true;
}

bool AdLocalConfigHandle::HasMetAdBreak() {
    const StorageAdConfigLocal& record = Storage();
    return record.hasMetAdBreak || record.curDayInNum > 0 ||
           std::ranges::any_of(record.lastPlayInNum, [](int breaks) { return breaks > 0; });
}

void AdLocalConfigHandle::TrySwitchGroup() {
    StorageAdConfigLocal& record = Storage();
    const Ad::UserTypeConfig* current = GroupRow(record.curGroup);
    if (!current) return;
    const bool isFree = IsFreeGroup(*current);
    const Ad::UserTypeConfig* next = isFree ? FreeGroupExit(*current) : PayGroupExit(*current);
    if (!next) return;
    record.curLowTimes = !isFree && record.curLowTimes == 0 && current->PayUserWaitPayExport == -1 ? 1 : 0;
    MoveToGroup(next->UserTypeId);
}

const Ad::UserTypeConfig* AdLocalConfigHandle::PayGroupExit(const Ad::UserTypeConfig& current) const {
    const StorageAdConfigLocal& record = Storage();
    if (!record.isNewUser && current.OldUserInto != -1 && record.lastPayTime == 0)
        return CanUserExport(current.OldUserExport) ? GroupRow(current.OldUserInto) : nullptr;
    if (record.curLowTimes >= 1)
        return CanUserExport(current.PayUserFreeExport) ? GroupRow(current.PayUserSecondExport) : nullptr;
    if (!CanUserExport(current.UserExportCondition)) return nullptr;
    if (current.PayUserWaitPayExport != -1) return GroupRow(current.PayUserWaitPayExport);
    return GetUserTypeConfigByPay(GetDayAveragePayment(Ad::Entry(current.PayPowerCycle, 2)));
}

// Purchases.

void AdLocalConfigHandle::OnPaySuccess(const Config::TableShop& shopCfg) {
    const float price = shopCfg.price;
    if (price <= 0) return;
    StorageAdConfigLocal& record = Storage();
    record.lastPayTime = ServerNow();
    record.curDayPay += price;
    record.curLowTimes = 0;
    PayTrySwitchGroup();
    AddToHistory(record.lastSinglePay, price, RecordSinglePayNum);
}

void AdLocalConfigHandle::PayTrySwitchGroup() {
    const Ad::UserTypeConfig* current = GroupRow(Storage().curGroup);
    if (!current) return;
    const int shortCycle = Ad::Entry(current->PayPowerCycle, 0), longCycle = Ad::Entry(current->PayPowerCycle, 1);
    float pay = shortCycle == -1 ? Storage().curDayPay.Get()
                                 : std::max(GetDayAveragePayment(shortCycle), GetDayAveragePayment(longCycle));
    if (const Ad::UserTypeConfig* next = GetUserTypeConfigByPay(pay)) MoveToGroup(next->UserTypeId);
}

float AdLocalConfigHandle::GetDayAveragePayment(int days) const {
    const StorageAdConfigLocal& record = Storage();
    double sum = 0;
    int paidDays = 0;
    auto count = [&](float pay) {
        if (pay <= 0) return;
        sum += pay;
        ++paidDays;
    };
    std::for_each(WindowStart(record.lastPayData, days), record.lastPayData.end(), count);
    count(record.curDayPay);
    if (paidDays == 0) return 0;
    return static_cast<float>(std::nearbyint(sum / paidDays * 100) / 100);  // ties go to even
}

int AdLocalConfigHandle::GetPayLevelTest2Id() const {
    if (IsForcePayLevel) return ForcePayLevelId;
    const Ad::Common* segment = AdConfigHandle::Instance().GetCommonByUserTypeId();
    if (!segment || segment->PayLevelPack2.empty()) return 1;
    const Config::Ints &limits = segment->UsualPurchase, &levels = segment->PayLevelPack2;
    if (Ad::Entry(limits, 0) == -1) return levels.front();

    float largest = 0;
    for (float price : Storage().lastSinglePay) largest = std::max(largest, price);
    const int cents = static_cast<int>(std::ceil(largest * 100));
    for (size_t i = 0; i < std::min(limits.size(), levels.size()); ++i)
        if (cents <= limits[i]) return levels[i];
    return levels.back();
}

// The play time between two passive interstitials.

void AdLocalConfigHandle::StartPassInGamePlayTime(bool isReset) {
    GamePlayTimeTracker::Instance().StartTracking(PassInGamePlayTimeKey, isReset);
}
void AdLocalConfigHandle::PausePassInGamePlayTime(bool pause) {
    GamePlayTimeTracker::Instance().PauseTracking(PassInGamePlayTimeKey, pause);
}
void AdLocalConfigHandle::StopPassInGamePlayTime() {
    GamePlayTimeTracker::Instance().StopTracking(PassInGamePlayTimeKey);
}
float AdLocalConfigHandle::GetPassInGamePlayTime() const {
    return GamePlayTimeTracker::Instance().GetTotalPlayTime(PassInGamePlayTimeKey);
}

// The debug panel.

void AdLocalConfigHandle::SetOneDayPayNumDebug(float pay) {
    AddToHistory(Storage().lastPayData, pay, RecordPayDay);
}
void AdLocalConfigHandle::AddActiveDayDebug(int days) {
    Storage().judgingData->enterGroupActiveDay += days;
    TrySwitchGroup();
}
void AdLocalConfigHandle::SetGroupDebug(int group) {
    MoveToGroup(group);
}
void AdLocalConfigHandle::ClearCurDayDataDebug() {
    ClearToday();
}
void AdLocalConfigHandle::ClearDataDebug() {
    ClearToday();
    Storage().lastPayData.Clear();
    Storage().lastPlayRvNum.Clear();
    Storage().lastPlayInNum.Clear();
}

}

template class Framework::Manager<Game::AdLocalConfigHandle>;
