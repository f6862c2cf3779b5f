#include "events/minigames/tower_climb/ClimbTowerModel.h"

#include <algorithm>

#include "common/random/Choice.h"
#include "game/economy/FunctionUnlock.h"
#include "game/economy/ShopAdHooks.h"
#include "game/economy/UserData.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdTables.h"
#include "platform/time/Timers.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/api/APIManager.h"
#include "sdk/api/ServerDay.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

namespace {

const Config::ClimbTowerConfigManager& Sheets() {
    return Config::ClimbTowerConfigManager::Instance();
}

}

StorageClimbTower& ClimbTowerModel::ClimbTower() {
    return *SavedHome().climbTower;
}

// Whoever asks first, often the market's tile, must already hear of today.
void ClimbTowerModel::InitImmediately() {
    InvokeUpdate();
    Every(this, "InvokeUpdate", 1, 1, [this] { InvokeUpdate(); });
}

// --- What is open today

bool ClimbTowerModel::IsOpen() const {
    const Ad::Common* segment = AdConfigHandle::Instance().GetCommon();
    return segment && segment->ClimbTowerState == 0 && FunctionUnlock::IsOpen(FuncUnlockType::ClimbTower) &&
           !Sheets().ClimbTowerRewardList.IsEmpty();
}

bool ClimbTowerModel::IsCanEnter() const {
    return IsOpen() && (GetEnterNum() > 0 || ClimbTower().state != Finish);
}

bool ClimbTowerModel::IsPayEnter() const {
    return ClimbTower().payTimes > 0 && ClimbTower().freeTimes < 1 && ClimbTower().state == Finish;
}

bool ClimbTowerModel::IsCanPay() const {
    return !ClimbTower().isPayLevel && IsPayEnter();
}

int ClimbTowerModel::GetEnterNum() const {
    return std::max<int>(ClimbTower().payTimes, 0) + std::max<int>(ClimbTower().freeTimes, 0);
}

int ClimbTowerModel::GetDiamondPrice() const {
    return ClimbTower().isPay ? GetLaterPrice() : int{Sheets().GetSettingConfig(PlayLevel()).FirstPayDiamond};
}

int ClimbTowerModel::GetLaterPrice() const {
    return Sheets().GetSettingConfig(PlayLevel()).PayDiamond;
}

int ClimbTowerModel::GetShopId() const {
    const Config::ClimbTowerSetting& prices = Sheets().GetSettingConfig(PlayLevel());
    return ClimbTower().isPay ? prices.PayShopId : prices.FirstPayShopId;
}

// A climb that is under way goes on over midnight.
void ClimbTowerModel::InvokeUpdate() {
    StorageClimbTower& tower = ClimbTower();
    if (ServerDay::IsToday(tower.refreshTime)) return;
    if (tower.levelId == 0 || tower.state == Finish) RestClimbTower();
    tower.refreshTime = APIManager::Now();
    tower.freeTimes = 1;
    tower.payTimes = 1;
}

void ClimbTowerModel::RestClimbTower() {
    StorageClimbTower& tower = ClimbTower();
    const int64_t refreshTime = tower.refreshTime;
    const int freeTimes = tower.freeTimes, payTimes = tower.payTimes, group = tower.payLevel;
    const bool isPay = tower.isPay, isPayLevel = tower.isPayLevel;
    StorageBase::Clear(tower);
    const Ad::Common* segment = AdConfigHandle::Instance().GetCommon();
    tower.payLevel = segment ? int{segment->ClimbTowerGroupId} : group;
    tower.refreshTime = refreshTime;
    tower.freeTimes = freeTimes;
    tower.payTimes = payTimes;
    tower.isPay = isPay;
    tower.isPayLevel = isPayLevel;
    tower.levelId = LevelId(isPayLevel);
}

// --- The level

int ClimbTowerModel::LevelId(bool isPay) const {
    if (ClimbTower().levelId != 0) return ClimbTower().levelId;
    const auto levels = Sheets().GetRewardConfig(PlayLevel(), isPay);
    return levels.empty() ? 0 : int{levels.front()->Id};
}

int ClimbTowerModel::LastLevel(bool isPay) const {
    const auto levels = Sheets().GetRewardConfig(PlayLevel(), isPay);
    return levels.empty() ? 0 : int{levels.back()->Id};
}

const Config::ClimbTowerReward* ClimbTowerModel::GetLevelConfig(bool isPay, int levelId) const {
    const auto levels = Sheets().GetRewardConfig(PlayLevel(), isPay);
    auto found = std::ranges::find_if(levels, [levelId](const auto* row) { return row->Id == levelId; });
    if (found != levels.end()) return *found;
    return levels.empty() ? nullptr : levels.front();
}

ResData ClimbTowerModel::GetFinalReward(bool isPay) const {
    const Config::ClimbTowerSetting& prizes = Sheets().GetSettingConfig(PlayLevel());
    const ResList rewards = isPay ? ResData::FromLists(prizes.PayRewardItem, prizes.PayRewardNum)
                                  : ResData::FromLists(prizes.RewardItem, prizes.RewardNum);
    return rewards.empty() ? ResData{} : rewards.front();
}

// --- Behind the windows

void ClimbTowerModel::CreateRewardCache(bool isPay) {
    StorageClimbTower& tower = ClimbTower();
    const Config::ClimbTowerReward* row = GetLevelConfig(isPay, LevelId(isPay));
    tower.levelIdCache = LevelId(isPay);
    for (auto* list : {&tower.rewardIndexCache, &tower.rewardIdCache, &tower.rewardNumCache, &tower.openStateCache})
        list->Clear();
    for (size_t entry = 0; row && entry < row->Weight.size(); ++entry) {
        tower.rewardIndexCache.Add(-1);
        tower.rewardIdCache.Add(Undrawn);
        tower.rewardNumCache.Add(0);
        tower.openStateCache.Add(Close);
    }
}

ClimbTowerModel::Window ClimbTowerModel::GetRewardCache(bool isPay, int index) {
    const StorageClimbTower& tower = ClimbTower();
    if (LevelId(isPay) <= LastLevel(isPay) && LevelId(isPay) != tower.levelIdCache) CreateRewardCache(isPay);
    if (index >= static_cast<int>(tower.rewardIdCache.Count())) return {};
    return {tower.rewardIdCache[index], tower.rewardNumCache[index], tower.openStateCache[index] == Open};
}

// The windows of a level hide different entries of its row. What has been drawn stays.
ResData ClimbTowerModel::FillRewardCache(int index, bool isPay, int levelId) {
    StorageClimbTower& tower = ClimbTower();
    const Config::ClimbTowerReward* row = GetLevelConfig(isPay, levelId);
    if (!row || index < 0 || index >= static_cast<int>(tower.rewardIdCache.Count())) return {UserData::Coin, 1};
    if (tower.rewardIdCache[index] == Undrawn) {
        std::vector<int> entries, weights;
        for (int entry = 0; entry < static_cast<int>(row->Weight.size()); ++entry) {
            if (tower.rewardIndexCache.Contains(entry)) continue;
            entries.push_back(entry);
            weights.push_back(row->Weight[entry]);
        }
        const int chosen = std::max(CommonUtils::RandomIndexByWeight(weights), 0);
        if (entries.empty()) return {UserData::Coin, 1};
        const auto entry = static_cast<size_t>(entries[static_cast<size_t>(chosen)]);
        tower.rewardIndexCache.Set(index, static_cast<int>(entry));
        tower.rewardIdCache.Set(index, row->RewardItem[entry]);
        tower.rewardNumCache.Set(index, row->RewardNum[entry]);
    }
    return {tower.rewardIdCache[index], tower.rewardNumCache[index]};
}

// --- The climb

bool ClimbTowerModel::CountEntry() {
    StorageClimbTower& tower = ClimbTower();
    if (tower.isPayLevel || tower.isEnter || tower.freeTimes < 1) return false;
    tower.isEnter = true;
    tower.freeTimes -= 1;
    return true;
}

std::optional<ClimbTowerModel::Pick> ClimbTowerModel::PickWindow(int index) {
    StorageClimbTower& tower = ClimbTower();
    const bool isPay = tower.isPayLevel;
    const int level = LevelId(isPay);
    if (tower.state != Free || level > LastLevel(isPay) || index < 0 || index >= Windows) return {};
    if (GetRewardCache(isPay, index).isOpen) return {};
    if (index < static_cast<int>(tower.openStateCache.Count())) tower.openStateCache.Set(index, Open);

    Pick pick{FillRewardCache(index, isPay, level)};
    if (pick.found.id < 0) {
        tower.state = Fail;
    } else {
        tower.levelId = level + 1;
        AddClimbReward(pick.found);
        pick.isTop = level == LastLevel(isPay);
        if (pick.isTop)
            AddClimbReward(GetFinalReward(isPay));
        else
            tower.stage = (tower.levelId - 1) / LevelsOfStage;
    }
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_CLIMB_TOWER_CHOOSE_NEW, std::to_string(level),
                                            isPay ? "true" : "false", std::to_string(pick.found.id));
    StorageManager::Instance().SaveToLocal();  // a kill must not take back what the player has seen
    return pick;
}

void ClimbTowerModel::AddClimbReward(const ResData& reward) {
    StorageClimbTower& tower = ClimbTower();
    for (const auto& banked : tower.rewards)
        if (banked->id == reward.id) {
            banked->count += reward.count;
            return;
        }
    auto banked = std::make_shared<StorageResData>();
    banked->id = reward.id;
    banked->count = reward.count;
    tower.rewards.Add(banked);
}

const StorageResData* ClimbTowerModel::GatClimReward(int id) const {
    for (const auto& banked : ClimbTower().rewards)
        if (banked->id == id) return banked.get();
    return nullptr;
}

int ClimbTowerModel::RebornPrice() const {
    const bool isPay = ClimbTower().isPayLevel;
    const Config::ClimbTowerReward* row = GetLevelConfig(isPay, LevelId(isPay));
    return row ? std::max<int>(row->RebornPrice, 0) : 0;
}

bool ClimbTowerModel::RebornForGems() {
    const int price = RebornPrice();
    if (ClimbTower().state != Fail || price < 1 || !UserData::Instance().CanAfford(UserData::Diamond, price))
        return false;
    UserData::Instance().ConsumeRes(UserData::Diamond, price, {Protocol::ITEM_CHANGE_REASON_CLIMB_TOWER_CONSUME});
    ClimbTower().state = Free;
    return true;
}

void ClimbTowerModel::Reborn() {
    if (ClimbTower().state == Fail) ClimbTower().state = Free;
}

std::optional<PaidPrize> ClimbTowerModel::Claim() {
    if (ClimbTower().state != Free || ClimbTower().rewards.IsEmpty()) return {};
    ResList basket;
    for (const auto& banked : ClimbTower().rewards) basket.push_back({banked->id, banked->count});
    EndClimb();
    ShopAdHooks::Get().OnShopOperation();  // the mill's door is in the shop
    GameBIManager::Instance().SendMergeEvent(basket, Protocol::MERGE_CHANGE_REASON_CLIMB_TOWER_GET);
    return PaidPrize(basket, {Protocol::ITEM_CHANGE_REASON_CLIMB_TOWER_GET});
}

void ClimbTowerModel::Quit() {
    if (ClimbTower().state == Fail) EndClimb();
}

void ClimbTowerModel::EndClimb() {
    ClimbTower().isPayLevel = false;
    RestClimbTower();
    if (ClimbTower().freeTimes < 1) ClimbTower().state = Finish;
}

// --- The paid climb

bool ClimbTowerModel::BuyWithGems() {
    const int price = GetDiamondPrice();
    if (!IsCanPay() || !UserData::Instance().CanAfford(UserData::Diamond, price)) return false;
    UserData::Instance().ConsumeRes(UserData::Diamond, price, {Protocol::ITEM_CHANGE_REASON_CLIMB_TOWER_CONSUME});
    ShopAdHooks::Get().OnShopOperation();
    PurchaseSuccess();
    return true;
}

bool ClimbTowerModel::IsUnderWay() const {
    const StorageClimbTower& tower = ClimbTower();
    return tower.state != Finish && (tower.isEnter || tower.isPayLevel || !tower.rewards.IsEmpty());
}

void ClimbTowerModel::PurchaseSuccess() {
    StorageClimbTower& tower = ClimbTower();
    tower.isPay = true;
    tower.isPayLevel = true;
    tower.payTimes -= 1;
    RestClimbTower();
}

}
