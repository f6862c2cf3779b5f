#include "events/orders/line/LimitOrderLineModel.h"

#include <algorithm>

#include "events/kit/model/SheetRows.h"
#include "game/economy/ExperenceModel.h"
#include "game/orders/creators/EventCreators.h"
#include "liveops/groups/AdTables.h"
#include "platform/core/Format.h"
#include "sdk/storage/records/Home.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

const Config::LimitOrderLineConfigManager& Sheets() {
    return Config::LimitOrderLineConfigManager::Instance();
}

int64_t MinutesOf(const Config::TimeOrderLineGroup& chain) {
    int64_t minutes = 0;
    for (const auto* order : RowsNamed(Sheets().TimeOrderLineConfigList, chain.OrderIds)) minutes += order->OpenTime;
    return minutes;
}

}

LimitOrderLineModel::LimitOrderLineModel()
    : TimedOrderModel({.key = "order_line",
                       .type = "OPS_EVENT_TYPE_LIMIT_ORDER_LINE",
                       .unlock = FuncUnlockType::LimitOrderLine,
                       .loadSheets = LoadSheets<Config::LimitOrderLineConfigManager>,
                       .group = &Ad::Common::LimitOrderlineGroupId},
                      &StorageHome::limitOrderLine, OrderType::LimitLine) {}

void LimitOrderLineModel::OnRunBegins(StorageLimitOrderLine& record) {
    record.userGroup = PlayerGroup();
}

// New sheets may have other orders in the player's chain, or another chain if the run began with the built-in ones. The
// open order stands at the same place, and numbers that were served before may come again after it.
void LimitOrderLineModel::FollowSheets() {
    if (OrderId() == 0) return;
    const Chain* chain = GetGroupConfig();
    if (!chain) chain = ChainForLevel(ExperenceModel::Instance().GetLevel());
    if (!chain) return;
    Storage().groupId = chain->Id;
    Storage().orderId = chain->OrderIds[std::min(static_cast<size_t>(CompleteNum()), chain->OrderIds.size() - 1)];
    for (const OrderPtr& open : OpenOrders()) open->orgId = std::to_string(OrderId());
    ForgetFinishedOrders();
}

// --- The chain

std::vector<const LimitOrderLineModel::Chain*> LimitOrderLineModel::OrderLineGroupConfigList() const {
    Saved<int>& userGroup = Storage().userGroup;
    if (userGroup < 1) userGroup = PlayerGroup();
    return Sheets().TimeOrderLineGroupList.Where([&](const Chain& chain) { return chain.Group == userGroup.Get(); });
}

const LimitOrderLineModel::Chain* LimitOrderLineModel::FindChain(int id) const {
    for (const Chain* chain : OrderLineGroupConfigList())
        if (chain->Id == id) return chain;
    return nullptr;
}

// Returns the chain of the lowest level that is not below the player's, or the last one.
const LimitOrderLineModel::Chain* LimitOrderLineModel::ChainForLevel(int level) const {
    const std::vector<const Chain*> chains = OrderLineGroupConfigList();
    auto chain = std::ranges::find_if(chains, [level](const Chain* each) { return each->Level >= level; });
    if (chain != chains.end()) return *chain;
    return chains.empty() ? nullptr : chains.back();
}

ResList LimitOrderLineModel::GetGroupRewards() const {
    const Chain* chain = GetGroupConfig();
    return chain ? ResData::FromLists(chain->RewardIds, chain->RewardNums) : ResList();
}

std::optional<BandedOrder> LimitOrderLineModel::FindOrderRow(int id) {
    const Config::TimeOrderLineConfig* row = Sheets().TimeOrderLineConfigList.Find(id);
    if (!row) return std::nullopt;
    return BandedOrder{row->Id, row->MinDifficulty, row->MaxDifficulty};
}

int LimitOrderLineModel::GetGroupOrderCount() const {
    const Chain* chain = IsJoin() ? GetGroupConfig() : nullptr;
    return chain ? static_cast<int>(chain->OrderIds.size()) : 0;
}

std::string LimitOrderLineModel::GetOrderProgress() const {
    return TakesPart() ? Format("{0}/{1}", CompleteNum(), GetGroupOrderCount()) : "";
}

float LimitOrderLineModel::GetProgress() const {
    int count = GetGroupOrderCount();
    return count > 0 ? static_cast<float>(CompleteNum()) / static_cast<float>(count) : 0;
}

// --- Playing

bool LimitOrderLineModel::TryJoin() {
    if (!IsRunning()) return false;
    const Chain* chain = ChainForLevel(ExperenceModel::Instance().GetLevel());
    if (!chain || !MayJoinFor(MinutesOf(*chain))) return false;

    ForgetFinishedOrders();
    const int first = chain->OrderIds.front();
    if (!CreatorLimitLine::TryCreateOrder(*FindOrderRow(first))) return false;
    Storage().orderId = first;
    Storage().groupId = chain->Id;
    Storage().isJoin = true;
    UpdateJoinTime(first);
    return true;
}

bool LimitOrderLineModel::CanShowJoin() {
    if (!TryJoin()) return false;
    UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupLimitOrder);
    return true;
}

void LimitOrderLineModel::UpdateJoinTime(int orderId) {
    if (const Config::TimeOrderLineConfig* row = Sheets().TimeOrderLineConfigList.Find(orderId))
        StartDeadline(row->OpenTime);
}

void LimitOrderLineModel::ForgetFinishedOrders() {
    for (const Config::TimeOrderLineConfig& row : Sheets().TimeOrderLineConfigList)
        BaseOrderManager::Instance().TryRemoveFinishOrderId(row.Id);
}

}
