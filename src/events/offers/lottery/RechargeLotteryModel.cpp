#include "events/offers/lottery/RechargeLotteryModel.h"

#include <algorithm>
#include <string>
#include <string_view>
#include <utility>

#include "common/random/Choice.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/packs/PackRows.h"
#include "events/offers/OfferEvents.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdTables.h"
#include "platform/core/Format.h"
#include "platform/data/Preferences.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

using Spin = RechargeLotteryModel::Spin;
using Slot = RechargeLotteryModel::Slot;

constexpr std::string_view coolTimeKey = "RechargeLottery";
constexpr std::string_view drawnSpinKey = "lucky_dip_drawn_spin", drawnSlotKey = "lucky_dip_drawn_slot";
constexpr int slotsOfWheel = Config::RechargeLotteryConfigManager::Slots;

const Config::RechargeLotteryConfigManager& Sheets() {
    return Config::RechargeLotteryConfigManager::Instance();
}

const Spin* FindSpinSoldAs(int shopId) {
    for (const Spin& spin : Sheets().RechargeLotteryRechargeList)
        if (spin.RechargeType != Spin::Free && spin.RechargeId == shopId) return &spin;
    return nullptr;
}

const Slot* FindSlot(const std::vector<const Slot*>& slots, int id) {
    auto found = std::ranges::find_if(slots, [id](const Slot* slot) { return slot->Id == id; });
    return found != slots.end() ? *found : nullptr;
}

// Candidates that are not among `slots` are left out.
const Slot* DrawAmong(const Spin& spin, const std::vector<const Slot*>& slots) {
    std::vector<int> weights = spin.Weight;
    weights.resize(spin.RewardId.size());
    for (size_t i = 0; i < weights.size(); ++i)
        if (!FindSlot(slots, spin.RewardId[i])) weights[i] = 0;
    if (std::ranges::none_of(weights, [](int weight) { return weight > 0; })) return nullptr;
    return FindSlot(slots, spin.RewardId[IListExtensions::RandomIndexByWeight(weights)]);
}

}

RechargeLotteryModel::RechargeLotteryModel()
    : OfferModel({.key = "lucky_dip",
                  .type = "OPS_EVENT_TYPE_RECHARGE_LOTTERY",
                  .unlock = FuncUnlockType::RechargeLottery,
                  .loadSheets = LoadSheets<Config::RechargeLotteryConfigManager>},
                 {.product = eProductType::RechargeLottery, .reason = Protocol::ITEM_CHANGE_REASON_DRAW_GET},
                 &StorageHome::rechargeLottery) {}

// New sheets may let the next wheel follow one that is finished already.
void RechargeLotteryModel::OnScheduled() {
    const bool isWheelFinished = CurRechargeConfig() && GetAvailableRewardList().empty();
    if (!isWheelFinished || !TryNext()) InitConfig();
}

// Chooses the group and the segment once in a run, and unlocks a free spin.
void RechargeLotteryModel::InitConfig() {
    StorageRechargeLottery& record = Storage();
    if (record.groupId < 1) {
        constexpr int defaultGroup = 101;
        const int group = PackRows::PayLevel().rechargeLotteryGroupId;
        record.groupId = group < 1 ? defaultGroup : group;
        if (const Ad::Common* segment = AdConfigHandle::Instance().GetCommon())
            record.adGroup = segment->RechargeLottery;
    }
    const Spin* spin = CurRechargeConfig();
    if (spin && spin->RechargeType == Spin::Free && !IsAllDone()) record.curRechargeCanSpin = true;
}

void RechargeLotteryModel::DebugReset() {
    StorageBase::Clear(Storage());
    ForgetDailyPopUp(coolTimeKey);
    Preferences::Delete(drawnSpinKey);
    InitServerDataFinish();
}

// --- Icon and window

bool RechargeLotteryModel::IsAllDone() const {
    const Config::RechargeLotteryGlobal* global = Sheets().RechargeLotteryGlobalList.First();
    return !(global && global->OpenCycle) && Storage().curGetRewardIndex.Count() >= slotsOfWheel;
}

bool RechargeLotteryModel::TryOpenMain() const {
    return ShowEntrance() && UIManager::Instance().OpenHomeWindow(UINameConst::UIRechargeLotteryMain);
}

bool RechargeLotteryModel::CanShow() const {
    if (!ShowEntrance()) return false;
    return Storage().curRechargeCanSpin ? TryOpenMain() : PopUpDaily(coolTimeKey, UINameConst::UIRechargeLotteryMain);
}

// --- The current wheel

const Config::RechargeLotteryGroup* RechargeLotteryModel::FindGroup() const {
    for (const Config::RechargeLotteryGroup& group : Sheets().RechargeLotteryGroupList)
        if (group.GroupId == Storage().groupId.Get()) return &group;
    return nullptr;
}

// New sheets may have fewer wheels.
int RechargeLotteryModel::WheelIn(const Config::RechargeLotteryGroup& group) const {
    return std::clamp(Storage().curGroupIndex.Get(), 0, static_cast<int>(group.RewardGroupId.size()) - 1);
}

std::vector<const Slot*> RechargeLotteryModel::RewardConfigs() const {
    const Config::RechargeLotteryGroup* group = FindGroup();
    if (!group) return {};
    const int groupId = group->RewardGroupId[WheelIn(*group)];
    return Sheets().RechargeLotteryRewardList.Where([groupId](const Slot& slot) { return slot.GroupId == groupId; });
}

std::vector<const Spin*> RechargeLotteryModel::SpinsOfWheel() const {
    const Config::RechargeLotteryGroup* group = FindGroup();
    if (!group) return {};
    const int groupId = group->RechargeGroupId[WheelIn(*group)];
    return Sheets().RechargeLotteryRechargeList.Where([groupId](const Spin& spin) { return spin.GroupId == groupId; });
}

const Spin* RechargeLotteryModel::CurRechargeConfig() const {
    const std::vector<const Spin*> spins = SpinsOfWheel();
    const size_t position = std::max(Storage().curRechargeIndex.Get(), 0);
    return position < spins.size() ? spins[position] : nullptr;
}

std::vector<int> RechargeLotteryModel::GetAvailableRewardList() const {
    std::vector<int> numbers;
    for (int number = 1; number <= slotsOfWheel; ++number)
        if (!Storage().curGetRewardIndex.Contains(number)) numbers.push_back(number);
    return numbers;
}

// --- Buying

std::optional<Deal> RechargeLotteryModel::FindDeal(int shopId) const {
    const Spin* spin = FindSpinSoldAs(shopId);
    return spin ? std::optional(Deal{.shopId = shopId, .pack = spin->Id}) : std::nullopt;
}

// A payment for an earlier spin of the wheel unlocks the current one too.
bool RechargeLotteryModel::PurchaseSuccess(const Deal&) {
    if (!HasPacks() || Storage().curRechargeCanSpin || !GetCurRechargeRewardIndex()) return false;
    Storage().curRechargeCanSpin = true;
    EventEnum::RECHARGE_LOTTERY_PURCHASE_SUCCESS.Post();
    UpdateActivityState();  // settles the spin if the run is over
    return true;
}

// The wheel has no room for the spin, so the player gets one of its candidates beside the wheel.
void RechargeLotteryModel::GrantPack(const Deal& deal) {
    const std::vector<const Slot*> slots = Sheets().RechargeLotteryRewardList.Where([](const Slot&) { return true; });
    const Spin* spin = FindSpinSoldAs(deal.shopId);
    const Slot* slot = spin ? DrawAmong(*spin, slots) : nullptr;
    if (!slot && !slots.empty()) slot = IListExtensions::RandomPickOne(slots);
    if (slot) CountSpin(Spin::Paid);
    PackSeller::GrantPack(
        {.shopId = deal.shopId, .goods = slot ? ResData::FromLists(slot->RewardId, slot->RewardNum) : ResList()});
}

ResList RechargeLotteryModel::Settle(StorageRechargeLottery& record) {
    const Spin* spin = CurRechargeConfig();
    if (!record.curRechargeCanSpin || !spin || spin->RechargeType == Spin::Free) return {};
    // After the end, the window stays open for such a spin. Another run takes its wheel away at once.
    if (HasAttended(record.activityId) &&
        UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIRechargeLotteryMain))
        return {};
    const Slot* slot = DrawUnlockedSpin();
    return slot ? MarkWon(*slot) : ResList();
}

// --- A spin

std::vector<const Slot*> RechargeLotteryModel::SlotsLeft() const {
    std::vector<const Slot*> left = RewardConfigs();
    std::erase_if(left, [this](const Slot* slot) { return IsWon(*slot); });
    return left;
}

const Slot* RechargeLotteryModel::GetCurRechargeRewardIndex() const {
    const Spin* spin = CurRechargeConfig();
    const std::vector<const Slot*> left = SlotsLeft();
    return spin && !left.empty() ? DrawAmong(*spin, left) : nullptr;
}

const Slot* RechargeLotteryModel::DrawUnlockedSpin() const {
    if (!Storage().curRechargeCanSpin) return nullptr;
    const std::string spinName = Format("{0} {1} {2} {3}", SavedCommon().playerId.Get(), Storage().activityId.Get(),
                                        Storage().curGroupIndex.Get(), Storage().curRechargeIndex.Get());
    if (Preferences::GetText(drawnSpinKey) == spinName)
        if (const Slot* kept = FindSlot(SlotsLeft(), Preferences::GetInt(drawnSlotKey))) return kept;
    const Slot* slot = GetCurRechargeRewardIndex();
    if (!slot) return nullptr;
    Preferences::SetText(drawnSpinKey, spinName);
    Preferences::SetInt(drawnSlotKey, slot->Id);
    Preferences::Flush();
    return slot;
}

bool RechargeLotteryModel::CompleteSpin(const Slot& slot, Callback<> shown) {
    if (!Storage().curRechargeCanSpin || !CurRechargeConfig() || !FindSlot(SlotsLeft(), slot.Id)) return false;
    Give(MarkWon(slot), {.landed = std::move(shown)});
    return true;
}

ResList RechargeLotteryModel::MarkWon(const Slot& slot) {
    Storage().curGetRewardIndex.Add(slot.Order);
    Storage().curRechargeCanSpin = false;
    CountSpin(CurRechargeConfig()->RechargeType);
    TryNext();
    return ResData::FromLists(slot.RewardId, slot.RewardNum);
}

void RechargeLotteryModel::CountSpin(int rechargeType) {
    ++Storage().totalSpinCount;
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_DRAW_DRAW, std::to_string(Storage().totalSpinCount),
                                            std::to_string(rechargeType));
}

bool RechargeLotteryModel::TryNext() {
    if (IsAllDone()) return false;
    StorageRechargeLottery& record = Storage();
    if (record.curGetRewardIndex.Count() < slotsOfWheel) {
        ++record.curRechargeIndex;
    } else {
        const Config::RechargeLotteryGroup& group = *FindGroup();
        record.curGroupIndex = (WheelIn(group) + 1) % static_cast<int>(group.RewardGroupId.size());
        record.curRechargeIndex = 0;
        record.curGetRewardIndex.Clear();
    }
    InitConfig();
    return true;
}

}
