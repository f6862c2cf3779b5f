#include "liveops/groups/PayLevelModel.h"

#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdLocalConfigHandle.h"
#include "liveops/groups/sheets/AdConfigManager.h"
#include "platform/time/Durations.h"
#include "protocol/AnalyticsNames.h"
#include "protocol/common.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/core/DeviceHelper.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Shop.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

namespace {

int SegmentPayGroup() {
    const Ad::Common* segment = AdConfigHandle::Instance().GetCommon();
    return segment ? int(segment->FirstDayPack) : 1;
}

// A threshold below 1 is switched off.
bool ReachesThreshold(float value, int threshold) {
    return threshold >= 1 && value >= static_cast<float>(threshold);
}

}

int PayLevelModel::CurDayId() {
    return static_cast<int>(APIManager::Instance().GetServerTime() / DayMs);
}

StoragePayLevel& PayLevelModel::Storage() {
    return *SavedHome().payLevel;
}

int PayLevelModel::PlayLevel() const {
    return Storage().payLevel;
}

const Config::Table<Config::TablePayLevelConfig>& PayLevelModel::PayLevelConfig() {
    return Config::GlobalConfigManager::PayLevels(DeviceHelper::GetPlatform() == Protocol::PLATFORM_IOS ||
                                                  AdLocalConfigHandle::Instance().IsDebugPayLevelForceIos);
}

const Config::TablePayLevelGlobalConfig* PayLevelModel::GlobalConfig() {
    if (Storage().groupId < 1) Storage().groupId = SegmentPayGroup();
    return Config::GlobalConfigManager::PayLevelGroups().Find(Storage().groupId);
}

const Config::TablePayLevelConfig* PayLevelModel::GetCurPayLevelConfig() const {
    return PayLevelConfig().Find(AdLocalConfigHandle::Instance().GetPayLevelTest2Id());
}

void PayLevelModel::OnPaySuccess(const Config::TableShop& shopCfg) {
    UpdateState();
    const float price = shopCfg.price;
    if (price <= 0) return;
    Storage().hasPay = true;
    Storage().curDayPayValue += price;
}

void PayLevelModel::UpdateState() {
    StoragePayLevel& record = Storage();
    if (record.dayId == 0) {
        StartAtGroupLevel();
        if (AdConfigManager::Instance().IsRemote) return;
        // The server may yet put the player into a segment with another start level.
        *unconfirmedStart = {record.dayId, record.payLevel};
        EventManager::Subscribe<ConfigHubUpdatedEvent>({this, &PayLevelModel::OnConfigHubUpdated});
        return;
    }
    const int today = CurDayId();
    if (today > record.dayId) JudgeRecordedDay(today);
    record.dayId = today;
}

void PayLevelModel::StartAtGroupLevel() {
    Storage().dayId = CurDayId();
    if (const auto* group = GlobalConfig()) ChangePayLevel(group->StartLevel);
    Log::Debug("付费等级初始化 Level:{0}", PlayLevel());
}

void PayLevelModel::OnConfigHubUpdated(const ConfigHubUpdatedEvent&) {
    EventManager::Unsubscribe<ConfigHubUpdatedEvent>({this, &PayLevelModel::OnConfigHubUpdated});
    // The answer may come days later, or for another player.
    StoragePayLevel& record = Storage();
    const FirstLevel start = std::exchange(*unconfirmedStart, {});
    if (start.day != CurDayId() || start.day != record.dayId || start.level != record.payLevel) return;
    const float paidToday = record.curDayPayValue;
    record.groupId = SegmentPayGroup();
    StartAtGroupLevel();
    record.curDayPayValue = paidToday;
}

// However many days have passed, a streak that can change the level moves by one.
void PayLevelModel::JudgeRecordedDay(int today) {
    StoragePayLevel& record = Storage();
    const int level = record.payLevel, passDays = today - record.dayId;
    const float pay = record.curDayPayValue;
    const auto* row = PayLevelConfig().Find(level);
    const auto* group = GlobalConfig();
    const bool isProtected = record.hasPay && group && level <= group->MinLevelAfterPay;
    record.curDayPayValue = 0;

    if (pay == 0 && passDays >= 2 && (isProtected || (row && row->downGradeContinueUnPayDays < 0))) {
        Log::Debug("付费等级触发可合并情况 passDay:{0}", passDays);
        record.continueUnPayDays += passDays;
        record.continuePayDays = 0;
        return;
    }
    Log::Debug("付费等级日期更新");
    record.continuePayDays = pay > 0 ? record.continuePayDays + 1 : 0;
    record.continueUnPayDays = pay > 0 ? 0 : record.continueUnPayDays + 1;
    if (!row) return;

    int next = level;
    if (ReachesThreshold(pay, row->upGradeSingleDayPayValue) ||
        ReachesThreshold(static_cast<float>(record.continuePayDays), row->upGradeContinuePayDays))
        next = level + 1;
    else if (!isProtected &&
             ReachesThreshold(static_cast<float>(record.continueUnPayDays), row->downGradeContinueUnPayDays))
        next = level - 1;
    if (PayLevelConfig().Find(next)) ChangePayLevel(next);  // the tier never leaves the table
}

void PayLevelModel::ChangePayLevel(int newPayLevel) {
    StoragePayLevel& record = Storage();
    if (record.payLevel == newPayLevel) return;
    record.payLevel = newPayLevel;
    record.curDayPayValue = 0;
    record.continuePayDays = 0;
    record.continueUnPayDays = 0;
    Log::Debug("付费等级变动 Level:{0}", newPayLevel);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_USER_PAY_LEVEL, std::to_string(newPayLevel));
}

}

template class Framework::Singleton<Game::PayLevelModel>;
