#include "events/orders/wedding/CrazeOrderModel.h"

#include <algorithm>
#include <iterator>

#include "game/economy/ExperenceModel.h"
#include "game/orders/creators/EventCreators.h"
#include "game/orders/model/OrderEvents.h"
#include "liveops/groups/AdTables.h"
#include "platform/core/Format.h"
#include "sdk/storage/records/Home.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

const Config::CrazeOrderConfigManager& Sheets() {
    return Config::CrazeOrderConfigManager::Instance();
}

CrazeOrderEvent::OrderRow RowFor(const CrazeOrderModel::Order& row) {
    return {row.Stage, row.MinDifficulty, row.MaxDifficulty, row.CoinFactor};
}

ResList AsPaid(const Config::Ints& ids, const Config::Ints& counts) {
    ResList prize = ResData::FromLists(ids, counts);
    for (ResData& reward : prize) reward.id = RecoverCoinEvent::Get().ChangeTaskRewardType(reward.id);
    return prize;
}

}

CrazeOrderModel::CrazeOrderModel()
    : TimedOrderModel({.key = "wedding",
                       .type = "OPS_EVENT_TYPE_CRAZE_ORDER",
                       .unlock = FuncUnlockType::CrazeOrder,
                       .loadSheets = LoadSheets<Config::CrazeOrderConfigManager>,
                       .group = &Ad::Common::CrazyOrderGroupId},
                      &StorageHome::crazeOrder, OrderType::CrazeOrder) {}

// New sheets may pay something else or end a course sooner. The open order then ends each course that would have ended
// by now.
void CrazeOrderModel::FollowSheets() {
    const StorageCrazeOrder& record = Storage();
    const OrderList open = OpenOrders();
    if (record.groupId == 0 || open.empty()) return;
    ResList prizes;
    for (const Stage& course : Stages()) {
        if (course.Id >= record.stage && course.OrderNum <= record.completeNum + 1)
            std::ranges::copy(ResData::FromLists(course.RewardIds, course.RewardNums), std::back_inserter(prizes));
    }
    Promise(*open.front(), prizes);
}

// --- The chain

const Config::Table<CrazeOrderModel::Stage>& CrazeOrderModel::Stages() {
    return Sheets().CrazeStageConfigList;
}

const CrazeOrderModel::Stage* CrazeOrderModel::GetStageConfig() const {
    for (const Stage& course : Stages())
        if (course.Id >= Storage().stage) return &course;
    return nullptr;
}

const Config::CrazeOrderSetting* CrazeOrderModel::Setting() const {
    for (const Config::CrazeOrderSetting& row : Sheets().CrazeOrderSettingList)
        if (row.Group == UserGroup()) return &row;
    return nullptr;
}

std::vector<const CrazeOrderModel::Order*> CrazeOrderModel::GetOrderConfig(int level) const {
    return Sheets().CrazeOrderConfigList.Where(
        [&](const Order& row) { return row.Group == UserGroup() && row.Level == level; });
}

int CrazeOrderModel::AdaptOrderLevel(int level) const {
    int band = 0;
    for (const Order& row : Sheets().CrazeOrderConfigList)
        if (row.Group == UserGroup() && band < level) band = row.Level;
    return band;
}

ResList CrazeOrderModel::FinalRewards() const {
    const Config::CrazeOrderSetting* setting = Setting();
    return setting ? AsPaid(setting->RewardIds, setting->RewardNums) : ResList();
}

ResList CrazeOrderModel::PrizeOf(const Stage& course) {
    return AsPaid(course.RewardIds, course.RewardNums);
}

CrazeOrderModel::Course CrazeOrderModel::CurrentCourse() const {
    const Stage* stage = TakesPart() ? GetStageConfig() : nullptr;
    if (!stage) return {};
    const int start = stage == Stages().First() ? 0 : int{(stage - 1)->OrderNum};
    const int all = stage->OrderNum - start;
    return {std::min(CompleteNum() - start, all), all};
}

std::string CrazeOrderModel::GetOrderProgress() const {
    Course course = CurrentCourse();
    return course.all > 0 ? Format("{0}/{1}", course.served, course.all) : "";
}

float CrazeOrderModel::GetProgress() const {
    Course course = CurrentCourse();
    return course.all > 0 ? static_cast<float>(course.served) / static_cast<float>(course.all) : 0;
}

// --- Playing

bool CrazeOrderModel::TryJoin() {
    const Config::CrazeOrderSetting* setting = Setting();
    if (!setting || !MayJoinFor(setting->OpenTime)) return false;
    int band = AdaptOrderLevel(ExperenceModel::Instance().GetLevel());
    const std::vector<const Order*> rows = GetOrderConfig(band);
    if (rows.empty()) return false;

    Storage().stage = 1;  // the creator looks the prize up by it
    if (!CreatorCreazeOrder::TryCreateOrder(RowFor(*rows.front()))) return false;
    Storage().groupId = band;
    Storage().isJoin = true;
    StartDeadline(setting->OpenTime);
    return true;
}

bool CrazeOrderModel::CanShowJoin() {
    if (!TryJoin()) return false;
    UIManager::Instance().OpenHomeWindow(UINameConst::UICrazeOrderMain);
    return true;
}

}
