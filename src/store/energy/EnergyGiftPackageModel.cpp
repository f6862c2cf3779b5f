#include "store/energy/EnergyGiftPackageModel.h"

#include "common/time/Calendar.h"
#include "common/time/TimeTexts.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"
#include "game/economy/FunctionUnlock.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "store/energy/UIPopupEnergyBuyController.h"
#include "store/model/ShopShorthands.h"

namespace Game {

namespace {

// Every period counts from the start of the last sale.
int64_t LeftOfPeriod(int minutes) {
    auto& start = EnergyGiftPackageModel::Storage().lastInCdTime;
    const int64_t now = Shop::ServerMs();
    if (start > now) start = now;  // the clock was ahead and has been put right
    return std::max<int64_t>(start + int64_t{minutes} * 60'000 - now, 0);
}

void ReportCount(Protocol::GameEventType event, int count) {
    GameBIManager::Instance().SendGameEvent(event, std::to_string(count));
}

}

EnergyGiftPackageModel::EnergyGiftPackageModel()
    : PackSeller({.product = eProductType::EnergyPack, .reason = Protocol::ITEM_CHANGE_REASON_ENERGY_PACKAGE_BUY}) {}

StorageEnergyPackage& EnergyGiftPackageModel::Storage() {
    return *SavedHome().energyPackage;
}

bool EnergyGiftPackageModel::isUnlock() const {
    return FunctionUnlock::IsOpen(FuncUnlockType::BattlePass);
}

bool EnergyGiftPackageModel::CanShow() {
    const auto* times = Config::GlobalConfigManager::GetEnergyPackage();
    if (!isUnlock() || !times || UIPopupEnergyBuyController::PackagesOnSale().empty()) return false;
    StorageEnergyPackage& record = Storage();
    bool startsSale = true;
    if (record.isPurchase || record.popTimes >= times->dayPop) {
        if (LeftOfPeriod(record.isPurchase ? times->payCd : times->longCd) > 0) return false;
        record.popTimes = 0;
        record.isPurchase = false;
    } else {
        if (!CommonUtils::IsSameDayWithToday(record.lastInCdTime)) record.popTimes = 0;
        startsSale = GetPackageLeftTime() == 0;
        if (startsSale && LeftOfPeriod(times->shortCd) > 0) return false;
    }

    if (startsSale) {
        record.lastInCdTime = Shop::ServerMs();
        record.onPackPopTimes = 0;
        ++record.popTimes;
    }
    ++record.onPackPopTimes;
    UIManager::Open<UIPopupEnergyBuyController>({.source = "BuyEnergy"});
    ReportCount(Protocol::GAME_EVENT_ENERGY_PACKAGE_FIRST_POP_TIMES, record.onPackPopTimes);
    if (startsSale) ReportCount(Protocol::GAME_EVENT_ENERGY_PACKAGE_FIRST_POP_ROUND, record.popTimes);
    return true;
}

bool EnergyGiftPackageModel::IsCanShow() const {
    return isUnlock() && !Storage().isPurchase && GetPackageLeftTime() > 0;
}

int64_t EnergyGiftPackageModel::GetPackageLeftTime() const {
    const auto* times = Config::GlobalConfigManager::GetEnergyPackage();
    return times ? LeftOfPeriod(times->packageCD) : 0;
}

std::string EnergyGiftPackageModel::GetPackageLeftTimeString() const {
    return CommonUtils::IconTimeStr(GetPackageLeftTime());
}

// ---- Buying

std::optional<Deal> EnergyGiftPackageModel::FindDeal(int shopId) const {
    const auto* pack = Config::GlobalConfigManager::GetEnergyPackageByID(shopId);
    if (!pack || pack->itemId.empty() || pack->itemId.size() > pack->ItemNum.size()) return {};
    return Deal{.shopId = shopId, .pack = shopId, .goods = ResData::FromLists(pack->itemId, pack->ItemNum)};
}

bool EnergyGiftPackageModel::PurchaseSuccess(const Deal& deal) {
    const bool isOfEarlierSale = deal.orderedAt > 0 && deal.orderedAt < Storage().lastInCdTime;
    if (isOfEarlierSale) return false;
    Storage().isPurchase = true;
    if (auto* popUp = UIManager::Opened<UIPopupEnergyBuyController>()) {
        popUp->TryRecordOperate();
        popUp->AnimCloseWindow();
    }
    GrantPack(deal);
    return true;
}

void EnergyGiftPackageModel::GrantPack(const Deal& deal) {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_ENERGY_PACKAGE_SUCCESS, std::to_string(deal.shopId),
                                            std::to_string(Storage().popTimes.Get()));
    PackSeller::GrantPack(deal);
}

}
