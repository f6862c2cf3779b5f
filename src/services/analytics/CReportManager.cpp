#include "services/analytics/CReportManager.h"

#include <chrono>
#include <optional>

#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "platform/data/Json.h"
#include "platform/data/Preferences.h"
#include "platform/time/Timers.h"
#include "protocol/AnalyticsNames.h"
#include "protocol/Names.h"
#include "protocol/error_code.pb.h"
#include "protocol/fernhold_api.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/StorageCurrency.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Game.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Order.h"

namespace Game {

namespace {

constexpr const char* statsKey = "bi_stats";
constexpr double saveInterval = 30;
constexpr int diamondId = 101, coinId = 102, expId = 104, energyId = 201, anyResource = 0;

using Counter = Field<int> CReportStats::*;

constexpr std::pair<Protocol::MergeEventType, Counter> mergeCounters[] = {
    {Protocol::MERGE_EVENT_MERGE, &CReportStats::merge_item_count},
    {Protocol::MERGE_EVENT_SPLIT, &CReportStats::split_item_count},
    {Protocol::MERGE_ITEM_CHANGE_MAIN_TASK_USE, &CReportStats::main_task_merge_count},
    {Protocol::MERGE_ITEM_CHANGE_BUBBLE_CREATE, &CReportStats::bubble_create_count},
    {Protocol::MERGE_ITEM_CHANGE_BALLOON, &CReportStats::balloon_merge_count},
    {Protocol::MERGE_CHANGE_REASON_BP1, &CReportStats::bp1_merge_count},
    {Protocol::MERGE_ITEM_CHANGE_SHOP_FLASH_SALE, &CReportStats::flash_sale_count},
    {Protocol::MERGE_ITEM_CHANGE_BUBBLE, &CReportStats::bubble_merge_count},
    {Protocol::MERGE_ITEM_CHANGE_SALE_ITEM, &CReportStats::sale_item_count},
    {Protocol::MERGE_ITEM_CHANGE_TASK_BONUS, &CReportStats::task_bonus_count},
    {Protocol::MERGE_CHANGE_REASON_SURPRISEBOX_GET, &CReportStats::surprisebox_count},
    {Protocol::MERGE_CHANGE_REASON_COMBO_GET, &CReportStats::combo_get_count},
};

constexpr struct {
    int resource;
    Counter gained, used;
} resourceTotals[] = {
    {energyId, &CReportStats::total_energy_gain, &CReportStats::total_energy_used},
    {coinId, &CReportStats::total_coin_gain, &CReportStats::total_coin_used},
    {diamondId, &CReportStats::total_diamond_gain, &CReportStats::total_diamond_used},
    {expId, &CReportStats::total_exp_gain, &CReportStats::total_exp_used},
};

enum class Adds { Amount, Magnitude, One };
constexpr struct {
    int resource;
    Protocol::ItemChangeReason reason;
    Adds adds;
    Counter counter;
} reasonCounters[] = {
    {energyId, Protocol::ITEM_CHANGE_REASON_TIME_ENERGY, Adds::Amount, &CReportStats::energy_from_time},
    {energyId, Protocol::ITEM_CHANGE_REASON_ADV, Adds::Amount, &CReportStats::energy_from_adv},
    {energyId, Protocol::ITEM_CHANGE_REASON_HARVEST_MERGE_ITEM, Adds::Amount, &CReportStats::energy_from_harvest},
    {energyId, Protocol::ITEM_CHANGE_REASON_RVSHOP_GET, Adds::Amount, &CReportStats::energy_from_rvshop},
    {energyId, Protocol::ITEM_CHANGE_REASON_COMBO_GET, Adds::Amount, &CReportStats::energy_from_combo},
    {energyId, Protocol::ITEM_CHANGE_REASON_SHOP_BUY_ENERGY, Adds::Amount, &CReportStats::energy_from_shop},
    {energyId, Protocol::ITEM_CHANGE_REASON_USE_BUILDING, Adds::Magnitude, &CReportStats::energy_used_building},
    {coinId, Protocol::ITEM_CHANGE_REASON_MAIN_TASK_REWARD, Adds::Amount, &CReportStats::coin_from_tasks},
    {coinId, Protocol::ITEM_CHANGE_REASON_HARVEST_MERGE_ITEM, Adds::Amount, &CReportStats::coin_from_harvest},
    {coinId, Protocol::ITEM_CHANGE_REASON_DECORATE_REWARD, Adds::Amount, &CReportStats::coin_from_decorate},
    {coinId, Protocol::ITEM_CHANGE_REASON_DECORATE, Adds::Magnitude, &CReportStats::coin_used_decorate},
    {diamondId, Protocol::ITEM_CHANGE_REASON_HARVEST_MERGE_ITEM, Adds::Amount, &CReportStats::diamond_from_harvest},
    {diamondId, Protocol::ITEM_CHANGE_REASON_SHOP_BUY_ENERGY, Adds::Magnitude, &CReportStats::diamond_used_buy_energy},
    {expId, Protocol::ITEM_CHANGE_REASON_DECORATE_REWARD, Adds::Amount, &CReportStats::exp_from_decorate},
    {expId, Protocol::ITEM_CHANGE_REASON_LEVEL_UP, Adds::Magnitude, &CReportStats::exp_used_level_up},
    {anyResource, Protocol::ITEM_CHANGE_REASON_SHOP_BUY_ENERGY, Adds::One, &CReportStats::energy_purchase_count},
    {anyResource, Protocol::ITEM_CHANGE_REASON_USE_BUILDING, Adds::One, &CReportStats::building_use_count},
    {anyResource, Protocol::ITEM_CHANGE_REASON_HARVEST_MERGE_ITEM, Adds::One, &CReportStats::harvest_count},
};

struct PredictionResult {
    Field<std::string> PlayerId{"PlayerId"};
    Field<double> Prediction{"Prediction"};
    Field<int> TimeUsage{"TimeUsage"};
    Field<std::string> Version{"Version"};
};

void AddClamped(int& counter, int64_t amount) {
    counter = ToWhole(static_cast<double>(counter) + static_cast<double>(amount));
}

uint64_t CurrentPlayer() {
    return SavedCommon().playerId;
}

std::string UtcNow() {
    namespace chrono = std::chrono;
    chrono::sys_time<chrono::milliseconds> now{chrono::milliseconds(Clock::DeviceMs())};
    auto midnight = chrono::floor<chrono::days>(now);
    chrono::year_month_day date(midnight);
    chrono::hh_mm_ss time(now - midnight);
    return Format("{0}-{1:D2}-{2:D2} {3:D2}:{4:D2}:{5:D2}", int(date.year()), unsigned(date.month()),
                  unsigned(date.day()), time.hours().count(), time.minutes().count(), time.seconds().count());
}

void OnPrediction(const Protocol::SGetPrediction& answer) {
    Log::Info("获取预测结果成功: {0}", answer.prediction());
    std::optional<PredictionResult> result;
    if (!ReadJson(answer.prediction(), result, {.anyCase = true, .source = "the churn prediction"}))
        return Log::Info("解析预测结果失败: {0}", answer.prediction());
    if (!result) return;
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_CHURNPREDICTION_CHURNVALUE, "1", result->Version,
                                            NumberText(static_cast<double>(result->Prediction)));
    Log::Info("解析预测结果: PlayerId={0}, Prediction={1}, TimeUsage={2}ms, Version={3}", result->PlayerId,
              result->Prediction, result->TimeUsage, result->Version);
}

void OnNoPrediction(Protocol::ErrorCode error, const std::string& message, const Protocol::SGetPrediction*) {
    Log::Info("获取预测结果失败: {0} - {1}", Protocol::NameOf(error), message);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_CHURNPREDICTION_CHURNVALUE, "0",
                                            Protocol::NameOf(error));
}

}

void CReportManager::InitImmediately() {
    GameBIManager& analytics = GameBIManager::Instance();
    analytics.mergeEventSent.Add({this, &CReportManager::ReportMergeEvent});
    analytics.itemChangeSent.Add({this, &CReportManager::ReportItemChangeEvent});
    analytics.gameEventSent.Add({this, &CReportManager::ReportGameEvent});
}

// Runs again when another save has taken the place of this one. The counters lie outside the save.
void CReportManager::InitStats() {
    const uint64_t player = CurrentPlayer(), before = countedPlayer.value_or(0);
    if (!countedPlayer) {
        LoadStatsFromLocal();
        statsDirty = false;
    } else if (before != 0 && before != player) {
        stats.Reset();
        ++resets;
        statsDirty = isReportDue = false;
    }
    countedPlayer = player;
    CancelAllEvery(this);
    Every(this, "save", saveInterval, saveInterval, [this] {
        if (statsDirty) SaveStatsToLocal();
    });
}

// --- Counting

void CReportManager::ReportMergeEvent(const GameBIManager::MergeEventArgs& args) {
    AddClamped(stats.merge_count, 1);
    AddClamped(stats.lock_item_operations, args.isLock);
    AddClamped(stats.real_item_changes, args.isChange);
    for (const auto& [type, counter] : mergeCounters)
        if (type == args.MergeEventType) AddClamped(stats.*counter, 1);
    OnStatsChanged();
}

void CReportManager::ReportItemChangeEvent(int resId, int64_t amount, int64_t /*current*/,
                                           const ItemChangeReasonArgs& reasonArgs) {
    for (const auto& total : resourceTotals)
        if (total.resource == resId) AddClamped(stats.*(amount > 0 ? total.gained : total.used), std::abs(amount));
    for (const auto& row : reasonCounters) {
        if (row.reason != reasonArgs.reason || (row.resource != resId && row.resource != anyResource)) continue;
        AddClamped(stats.*row.counter, row.adds == Adds::One      ? 1
                                       : row.adds == Adds::Amount ? amount
                                                                  : std::abs(amount));
    }
    OnStatsChanged();
}

void CReportManager::ReportGameEvent(Protocol::GameEventType type, const std::string& data1, const std::string& data2) {
    OnStatsChanged();
    switch (type) {
        case Protocol::GAME_EVENT_FINISH_TASK:
        case Protocol::GAME_EVENT_NEW_FINISH_TASK:
            AddClamped(stats.tasks_completed, 1);
            ReportPredictionEvent();
            break;
        case Protocol::GAME_EVENT_DEC_MISSION: AddClamped(stats.decoration_missions, 1); break;
        case Protocol::GAME_EVENT_MERGE_EVENT_GAME_FULL:
            AddClamped(stats.full_count, 1);
            AddClamped(stats.bag_full_count, data1 == "1");
            break;
        case Protocol::GAME_EVENT_IAP_SHOP_ID:
            AddClamped(stats.payment_count, 1);
            stats.payment_amount += ParseNumber<double>(data2).value_or(0);
            break;
        default: break;
    }
}

// --- The prediction service

std::string CReportManager::ExportStatsJson() {
    const auto& home = SavedHome();
    auto balance = [&home](int resId) {
        auto currency = home.currency.Get(Format("currency_{0}", resId));
        return currency ? currency->GetValue() : 0;
    };
    auto mainBoard = SavedGame().mergeBoards.Get(0);
    stats.player_id = std::to_string(CurrentPlayer());
    stats.time = UtcNow();
    stats.level = std::max(home.level.Get(), 1);
    stats.total_merge = mainBoard ? mainBoard->mergeCount.Get() : 0;
    stats.total_task = SavedOrders().finishOrderCount.Get();
    stats.diamond = balance(diamondId);
    stats.coin = balance(coinId);
    stats.energy = home.energy.Get();
    return WriteJson(stats);
}

void CReportManager::ReportPredictionEvent() {
    isReportDue = isReporting;
    if (std::exchange(isReporting, true)) return;

    Protocol::CReportPredictionEvent request;
    request.set_event(ExportStatsJson());
    Log::Info("任务完成BI统计数据: {0}", request.event());
    auto onSuccess = [this, sent = stats, resetsBefore = resets](const Protocol::SReportPredictionEvent&) {
        Log::Info("预测事件上报成功");
        if (resets == resetsBefore) {  // otherwise the counters are another player's by now
            OnReportSuccess(sent);
            GetPredictionResult("level_churn_v1");
        }
        OnReportEnded();
    };
    auto onFailure = [this](Protocol::ErrorCode error, const std::string& message,
                            const Protocol::SReportPredictionEvent*) {
        Log::Info("预测事件上报失败：{0} - {1}", Protocol::NameOf(error), message);
        OnReportEnded();
    };
    APIManager::Instance().Send<Protocol::CReportPredictionEvent, Protocol::SReportPredictionEvent>(
        request, {this, onSuccess}, {this, onFailure});
}

// Subtracts what the server has received, so that whatever was counted meanwhile goes into the next report.
void CReportManager::OnReportSuccess(const CReportStats& sent) {
    for (const FieldInfo& field : FieldsOf<CReportStats>())
        if (field.type->kind == FieldKind::Int32)
            AddClamped(*static_cast<int*>(field.In(&stats)), -int64_t{*static_cast<const int*>(field.In(&sent))});
    stats.payment_amount -= static_cast<double>(sent.payment_amount);
    stats.player_id.clear();
    stats.time.clear();
    ClearStatsLocal();
    statsDirty = !SameFields(stats, CReportStats{});
}

void CReportManager::OnReportEnded() {
    isReporting = false;
    if (isReportDue) ReportPredictionEvent();
}

void CReportManager::GetPredictionResult(const std::string& predictionType) {
    Protocol::CGetPrediction request;
    request.set_prediction_type(predictionType);
    request.set_realtime_info("{}");
    APIManager::Instance().Send<Protocol::CGetPrediction, Protocol::SGetPrediction>(request, &OnPrediction,
                                                                                    &OnNoPrediction);
}

// --- Keeping the counters over a restart

void CReportManager::SaveStatsToLocal() {
    stats.player_id = std::to_string(CurrentPlayer());
    Preferences::SetText(statsKey, WriteJson(stats));
    Preferences::Flush();
    statsDirty = false;
}

void CReportManager::LoadStatsFromLocal() {
    if (!Preferences::Has(statsKey)) return;
    stats.Reset();
    if (!ReadJson(Preferences::GetText(statsKey), stats, {.source = statsKey})) stats.Reset();
    // A new player has no id before the first login.
    const std::string& player = stats.player_id;
    if (!player.empty() && player != "0" && player != std::to_string(CurrentPlayer())) stats.Reset();
}

void CReportManager::ClearStatsLocal() {
    Preferences::Delete(statsKey);
    Preferences::Flush();
}

}
