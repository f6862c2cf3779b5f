// Chooses the orders that carry stars. A stage has a quota for each type of order. When all of it is used and the stage
// is not complete, some is given back, so that the strip never lacks a star for long. Everything follows from the save:
// it can run at any moment, and again.
#include <algorithm>
#include <limits>

#include "common/events/EventEnum.h"
#include "events/errands/wishing_walk/StarJourneyModel.h"
#include "game/orders/model/BaseOrderManager.h"
#include "sdk/storage/records/Order.h"

namespace Game {

namespace {

const Config::Table<StarJourneyModel::TaskLimit>& Limits() {
    return Config::StarJourneyConfigManager::Instance().StarJourneyTaskLimitList;
}

OrderList OrdersOf(int type) {
    return BaseOrderManager::Instance().GetOrdersByType(static_cast<OrderType>(type));
}

// Asks for an order of that type now.
void RequestOrder(int type) {
    if (type < 0) return;
    BaseOrderManager::Instance().ResetRefreshTime(static_cast<OrderType>(type));
    BaseOrderManager::Instance().AutoTryCreateOrder();
}

}

int StarJourneyModel::QuotaOf(const TaskLimit& row) const {
    constexpr int highLevel = 10;
    const Config::Ints& quotas = Storage().startActivityLevel >= highLevel ? row.TaskNumLevel10 : row.TaskNum;
    // Sheets that take the place of the built-in ones may have fewer stages than the player has passed.
    return quotas[std::min({static_cast<size_t>(Storage().stage.Get()), Limits().Count() - 1, quotas.size() - 1})];
}

void StarJourneyModel::SetUsed(int type, int change) {
    Storage().taskCompletedNumDic.Set(type, std::max(0, UsedOf(type) + change));
}

// --- Giving stars

int StarJourneyModel::StarsOf(const StorageOrderItem& order) const {
    if (SlotOf(order) == SlotType::WeekReward)
        for (const TaskLimit& row : Limits())
            if (row.OrderType == static_cast<int>(OrderType::WeekReward)) return row.LimitNum;
    return Storage().taskStarNumDic.Get(order.id);
}

int StarJourneyModel::GenerateStarNum(const StorageOrderItem& order) {
    if (int stars = StarsOf(order); stars > 0) return stars;
    if (!BaseOrderManager::Instance().GetOrderItem(order.id)) return 0;
    for (const TaskLimit& row : Limits()) {
        if (row.OrderType != order.type || !CanAddStar(QuotaOf(row) - UsedOf(row.OrderType), order)) continue;
        int stars = customAddStarNum > 0 ? customAddStarNum : row.LimitNum;
        SetUsed(row.OrderType, 1);
        if (customAddStarNum > 0) SetCustomRecordTask(customAddStarNum);
        customAddStarNum = 0;
        GiveStars(order, stars);
        return stars;
    }
    return 0;
}

void StarJourneyModel::GiveStars(const StorageOrderItem& order, int stars) {
    Storage().taskStarNumDic.Set(order.id, stars);
    TryRefreshDiscount();
    EventEnum::STAR_JOURNEY_UPDATE.Post();
}

// Among the orders of a type, those in the highest slots come first.
bool StarJourneyModel::CanAddStar(int addNewNum, const StorageOrderItem& order) const {
    auto isAhead = [&](const OrderPtr& other) {
        return Storage().taskStarNumDic.Get(other->id) == 0 && other->slot > order.slot;
    };
    return addNewNum > std::ranges::count_if(OrdersOf(order.type), isAhead);
}

void StarJourneyModel::SetCustomRecordTask(int customStar) {
    for (const TaskLimit& row : Limits())
        if (row.LimitNum == customStar && UsedOf(row.OrderType) < QuotaOf(row)) return SetUsed(row.OrderType, 1);
}

void StarJourneyModel::SetTypeRecordTask(int type) {
    for (const TaskLimit& row : Limits())
        if (row.OrderType == type) return UsedOf(type) < QuotaOf(row) ? SetUsed(type, 1) : void();
}

std::vector<int> StarJourneyModel::GetNeedShowOrderType() const {
    std::vector<int> types;
    for (const TaskLimit& row : Limits())
        if (row.OrderType != -1 && row.LimitNum > 0 && UsedOf(row.OrderType) < QuotaOf(row) &&
            std::ranges::count(types, int{row.OrderType}) == 0)
            types.push_back(row.OrderType);
    return types;
}

// The order of the week has its stars besides, and may stay open for days.
bool StarJourneyModel::IsInCurrentTask() const {
    return std::ranges::any_of(BaseOrderManager::CurrentOrders(), [this](const OrderPtr& order) {
        return order && Storage().taskStarNumDic.Get(order->id) > 0;
    });
}

void StarJourneyModel::OfferStars() {
    for (const OrderPtr& order : BaseOrderManager::CurrentOrders().Copy()) GenerateStarNum(*order);
}

void StarJourneyModel::NoteNewOrders() {
    if (!isSteering && IsCanShowActivity()) OfferStars();
}

// --- Keeping a star in sight

void StarJourneyModel::ResetOrderTime() {
    if (isSteering || !IsCanShowActivity()) return;
    isSteering = true;
    for (int type : GetNeedShowOrderType())
        if (OrdersOf(type).empty()) RequestOrder(type);
    OfferStars();
    CheckTask();
    CheckTotalStarNum();
    TryRefreshDiscount();
    isSteering = false;
    // The orders may have changed since the gate opened.
    const auto& prize = Storage().rewardId;
    if (CanShowGetReward() && (prize.IsEmpty() || !std::ranges::all_of(prize, &StarJourneyModel::IsOfUse)))
        DrawPrize(Storage());
    EventEnum::STAR_JOURNEY_UPDATE.Post();
}

void StarJourneyModel::CheckTask() {
    int missing = GetNeedTotalStar() - GetStarNum();
    if (missing < 1 || IsInCurrentTask()) return;
    auto rows = [this](auto test) {
        return Limits().Where([&](const TaskLimit& row) { return QuotaOf(row) > 0 && test(row); });
    };
    auto any = [](const TaskLimit&) { return true; };

    int allotted = 0;
    for (const TaskLimit& row : Limits()) allotted += row.LimitNum * UsedOf(row.OrderType);
    if (allotted >= GetNeedTotalStar()) TryComplementTask(rows(any), missing);

    // An order of another type with as many stars may stand in for one that cannot come now.
    const std::vector<int> wanted = GetNeedShowOrderType();
    int mostStars = 0;
    for (int type : wanted) {
        const auto targets = Limits().Where([type](const TaskLimit& row) { return row.OrderType == type; });
        mostStars = std::max(mostStars, int{targets.front()->LimitNum});
        if (IsInCurrentTask()) continue;
        TryComplementTask(rows([&](const TaskLimit& row) {
                              return row.OrderType != type && row.LimitNum == targets.front()->LimitNum;
                          }),
                          missing);
        if (IsInCurrentTask()) SetTypeRecordTask(type);
    }
    if (IsInCurrentTask()) return;
    customAddStarNum = std::min(mostStars, missing);
    TryComplementTask(rows(any), std::numeric_limits<int>::max());
    customAddStarNum = 0;
    if (IsInCurrentTask()) return;

    // None of these types is to be had. Any ordinary order will do.
    OrderPtr last;
    for (const OrderPtr& order : BaseOrderManager::CurrentOrders())
        if (order && !IsEventOrder(*order) && (!last || order->slot > last->slot)) last = order;
    if (last) GiveStars(*last, 1);
}

// Frees a place on the last row that suits, for an order that is there or can come now.
void StarJourneyModel::TryComplementTask(const std::vector<const TaskLimit*>& rows, int needAddStarNum) {
    for (auto row = rows.rbegin(); row != rows.rend(); ++row) {
        if ((*row)->LimitNum > needAddStarNum) continue;
        int type = (*row)->OrderType;
        if (UsedOf(type) > 0) SetUsed(type, -1);
        if (OrdersOf(type).empty()) RequestOrder(type);
        return OfferStars();
    }
}

// Without any order to carry it, the rest of the stage is given to the player.
void StarJourneyModel::CheckTotalStarNum() {
    if (GetStarNum() >= GetNeedTotalStar() || IsInCurrentTask()) return;
    int allotted = 0;
    for (const TaskLimit& row : Limits()) allotted += row.LimitNum * UsedOf(row.OrderType);
    if (allotted < GetNeedTotalStar()) return;
    Storage().starNum = GetNeedTotalStar();
    NoteStars(Storage());
}

}
