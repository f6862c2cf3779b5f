#include "events/offers/deals/NewDailyPackModel.h"

#include <memory>
#include <vector>

#include "common/time/Calendar.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"
#include "events/kit/packs/PackRows.h"
#include "events/offers/OfferEvents.h"
#include "events/offers/deals/UINewDailyGiftController.h"
#include "game/economy/FunctionUnlock.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdTables.h"
#include "platform/core/Log.h"
#include "sdk/storage/records/GiftPacks.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "services/player/CoolingTimeManager.h"
#include "store/model/StoreModel.h"

namespace Game {

using Config::GlobalConfigManager;
using Config::TableNewDailyPackPackageConfig;

namespace {

constexpr std::string_view SeenKey = "NewDailyPackSeen";

bool IsUtcToday(int64_t milliseconds) {
    return CommonUtils::IsSameDay(milliseconds, Clock::DeviceMs());
}

// Leaves out the packs that are missing or could not be sold.
std::vector<const TableNewDailyPackPackageConfig*> PackagesOfSet(int levelId) {
    std::vector<const TableNewDailyPackPackageConfig*> packages;
    const auto* level = GlobalConfigManager::GetNewDailyPackLevelConfig(levelId);
    if (!level) return packages;
    for (int id : level->packageList) {
        const auto* package = GlobalConfigManager::GetNewDailyPackPackageConfig(id);
        if (package && PackRows::AreContents(package->contain, package->containCount) &&
            PackRows::IsShopRowOf(eProductType::NewDailyPack, package->shopId))
            packages.push_back(package);
        else
            Log::Warning("daily deal {0} is left out of set {1}: its row is missing or broken", id, levelId);
    }
    return packages;
}

const StorageNewDailyPackItem* FindInTodaysSet(int shopId) {
    for (const auto& pack : NewDailyPackModel::packData().packInfo)
        if (pack->shopid == shopId) return pack.get();
    return nullptr;
}

}

NewDailyPackModel::NewDailyPackModel()
    : PackSeller({.product = eProductType::NewDailyPack,
                  .reason = Protocol::ITEM_CHANGE_REASON_DAILE_PACKAGE_BUY,
                  .mergeEvent = Protocol::MERGE_CHANGE_REASON_DAILE_PACKAGE_BUY}) {}

StorageNewDailyPack& NewDailyPackModel::packData() {
    return *SavedHome().newDailyBundleData;
}

ResList NewDailyPackModel::ContentsOf(const StorageNewDailyPackItem& pack) {
    return ResData::FromLists(pack.id.Copy(), pack.count.Copy());
}

Deal NewDailyPackModel::DealOf(const StorageNewDailyPackItem& pack) {
    return {.shopId = pack.shopid, .pack = pack.packInfoId, .goods = ContentsOf(pack)};
}

// ---- Today's set

bool NewDailyPackModel::IsSwitchedOn() const {
    const Ad::Common* segment = AdConfigHandle::Instance().GetCommon();
    return segment && segment->NewDailyPackPrice >= 0;
}

bool NewDailyPackModel::IsUnlocked() const {
    return FunctionUnlock::IsOpen(FunctionUnlock::FuncUnlockType::NewDailyPack) && IsSwitchedOn();
}

bool NewDailyPackModel::IsHaveConifg() const {
    return !packData().packInfo.IsEmpty() && IsSwitchedOn();
}

bool NewDailyPackModel::IsFinish() const {
    return packData().isFinish;
}

bool NewDailyPackModel::IsOpen() const {
    return !IsFinish() && packData().startTime > 0 && IsHaveConifg() && GetCurrentPackage();
}

const StorageNewDailyPackItem* NewDailyPackModel::GetCurrentPackage() const {
    for (const auto& pack : packData().packInfo)
        if (IsCanBuyItem(pack->shopid)) return pack.get();
    return nullptr;
}

int NewDailyPackModel::GetCurPackageLevel() const {
    const Ad::Common* segment = AdConfigHandle::Instance().GetCommon();
    const auto* group = segment ? GlobalConfigManager::GetNewDailyPackGroupConfig(segment->NewDailyPackPrice) : nullptr;
    const auto step = static_cast<size_t>(packData().currentPrice);
    return group && step < group->levelList.size() ? group->levelList[step] : 0;
}

bool NewDailyPackModel::IsCanRefreshPack() const {
    const StorageNewDailyPack& record = packData();
    return IsUnlocked() && (record.startTime < 1 || record.packInfo.IsEmpty() || !IsUtcToday(record.startTime * 1000));
}

void NewDailyPackModel::RefreshPack() {
    using Tier = Config::TablePayLevelConfig;
    if (!IsCanRefreshPack()) return;
    LayOutSet(
        PackRows::GroupOf("新每日", packData().buyFlag, &Tier::NewDailyPackGroupId, &Tier::NewDailyPackInEventId));
}

void NewDailyPackModel::LayOutSet(int levelId) {
    StorageNewDailyPack& record = packData();
    const auto packages = PackagesOfSet(levelId);
    if (packages.empty() && record.packInfo.IsEmpty()) return;
    record.packInfo.Clear();
    for (const TableNewDailyPackPackageConfig* package : packages) {
        auto pack = std::make_shared<StorageNewDailyPackItem>();
        for (size_t i = 0; i < package->contain.size(); ++i) {
            pack->id.Add(package->contain[i]);
            pack->count.Add(package->containCount[i]);
        }
        pack->shopid = package->shopId;
        pack->packId = levelId;
        pack->packInfoId = package->id;
        pack->labelNum = package->labelNum;
        record.packInfo.Add(pack);
    }
    record.startTime = Clock::DeviceMs() / 1000;
    record.gotShopItem.Clear();
    record.isFinish = false;
    EventEnum::NewDaily_Pack_Time_REFRESH.Raise();
}

int64_t NewDailyPackModel::GetPackCoolTime() const {
    return IsOpen() ? GetShowPackCoolTime() : 0;
}

int64_t NewDailyPackModel::GetShowPackCoolTime() const {
    return CommonUtils::GetTomorrowTimestamp(Clock::DeviceMs()) - Clock::DeviceMs() / 1000;
}

// ---- Buying

bool NewDailyPackModel::IsCanBuyItem(int shopID) const {
    return !packData().gotShopItem.Contains(shopID);
}

void NewDailyPackModel::RecordBuyItem(int shopID) {
    StorageNewDailyPack& record = packData();
    if (IsCanBuyItem(shopID)) {
        record.gotShopItem.Add(shopID);
        EventEnum::NewDaily_Pack_REFRESH.Post(shopID);
    }
    if (record.gotShopItem.Count() < record.packInfo.Count()) return;
    record.isFinish = true;
    EventEnum::NewDaily_Pack_Finish.Post();
}

std::optional<Deal> NewDailyPackModel::FindDeal(int shopId) const {
    if (const StorageNewDailyPackItem* pack = FindInTodaysSet(shopId)) return DealOf(*pack);
    for (bool ios : {false, true})
        for (const Config::TablePayLevelConfig& tier : GlobalConfigManager::PayLevels(ios))
            for (int levelId : {int(tier.NewDailyPackGroupId), int(tier.NewDailyPackInEventId)})
                for (const TableNewDailyPackPackageConfig* package : PackagesOfSet(levelId))
                    if (package->shopId == shopId)
                        return Deal{.shopId = shopId,
                                    .pack = package->id,
                                    .goods = ResData::FromLists(package->contain, package->containCount)};
    return {};
}

bool NewDailyPackModel::PurchaseSuccess(const Deal& deal) {
    if (!FindInTodaysSet(deal.shopId)) return false;
    RecordBuyItem(deal.shopId);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_NEW_DAILY_DEALS_SUCCESS,
                                            StoreModel::Instance().OpenSrc(), std::to_string(deal.pack));
    if (auto* window = UIManager::Opened<UINewDailyGiftController>()) window->AnimCloseWindow();
    GrantPack(deal);
    return true;
}

void NewDailyPackModel::GrantPack(const Deal& deal) {
    if (deal.isOwn) packData().buyFlag = true;
    PackSeller::GrantPack(deal);
}

std::string NewDailyPackModel::CurrentRound() const {
    return std::to_string(packData().startTime);
}

// ---- Automatic pop-ups

int NewDailyPackModel::GetPopTimes() {
    if (!IsUtcToday(packData().lastPopUpTime)) packData().popTimes = 0;
    return packData().popTimes;
}

void NewDailyPackModel::RecordOpenState() {
    EventEnum::NewDaily_Pack_Begin.Post();
    packData().lastPopUpTime = Clock::DeviceMs();
    ++packData().popTimes;
}

bool NewDailyPackModel::ContinuePopupUI() const {
    return UIManager::Open<UINewDailyGiftController>() != nullptr;
}

void NewDailyPackModel::NoteSeen() {
    const int64_t now = Clock::DeviceMs(), nextSet = CommonUtils::GetTomorrowTimestamp(now) * 1000;
    CoolingTimeManager::UpdateCoolTime(CoolingTimeManager::CDType::LossTime, SeenKey, now, nextSet - now);
}

bool NewDailyPackModel::IsSeenToday() const {
    return CoolingTimeManager::IsCooling(CoolingTimeManager::CDType::LossTime, SeenKey);
}

// ---- For the debug options

void NewDailyPackModel::ClearPack() {
    StorageBase::Clear(packData());
    CoolingTimeManager::RemoveCooling(CoolingTimeManager::CDType::OtherDay, coolTimeKey);
    CoolingTimeManager::RemoveCooling(CoolingTimeManager::CDType::LossTime, SeenKey);
}

void NewDailyPackModel::DebugRefresh(int dailyPackID) {
    LayOutSet(dailyPackID);
}

}
