#include "events/offers/piggy/PigBankModel.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "config/global/GlobalConfigManager.h"
#include "events/kit/packs/PackRows.h"
#include "events/offers/OfferEvents.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdOfferTables.h"
#include "liveops/groups/sheets/AdConfigExtendConfigManager.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/PackEvents.h"
#include "services/analytics/GameBIManager.h"
#include "store/model/StoreModel.h"

namespace Game {

namespace {

const Ad::PigBank* BankRow(int id) {
    return id < 1 ? nullptr : AdConfigHandle::Instance().GetPigBank(id);
}

const Ad::PigBank* BankSoldBy(int shopId) {
    for (const Ad::PigBank& bank : AdConfigExtendConfigManager::Instance().PigBankList)
        if (bank.ShopId == shopId) return &bank;
    return nullptr;
}

// Returns -1 if the run has no banks.
int BankIdOfRun(const std::string& key) {
    const StoragePigBank& saved = PigBankModel::Storage();
    auto list = saved.pigBankIds.Get(key);
    int index = saved.indexs.Get(key);
    if (index < 0 || !list || list->ids.IsEmpty()) return -1;
    return list->ids[std::min(static_cast<size_t>(index), list->ids.Count() - 1)];
}

int WholePrice(const Config::TableShop* row) {
    return row ? static_cast<int>(std::ceil(row->price)) : 0;
}

template <class Value>
void KeepOnly(StorageDictionary<std::string, Value>& byRun, const std::string& key) {
    for (const auto& entry : byRun.Copy())
        if (entry.key != key) byRun.Remove(entry.key);
}

void ReportSale(Protocol::GameEventType event, int index, int shopId, int capacity, int gems) {
    GameBIManager::Instance().SendGameEvent(event, "", "", "",
                                            {{"pigIndex", std::to_string(index)},
                                             {"pigShopId", std::to_string(shopId)},
                                             {"diamond", std::to_string(capacity)},
                                             {"collectDiamond", std::to_string(gems)}});
}

}

PigBankModel::PigBankModel()
    : TimedEvent({.key = "piggy",
                  .type = "OPS_EVENT_TYPE_PIGGY_BANK",
                  .unlock = FuncUnlockType::PigBank,
                  .loadSheets = [](std::string_view) { return true; }}),
      ScheduledOffer(*this,
                     {.product = eProductType::PigBank, .reason = Protocol::ITEM_CHANGE_REASON_GEMS_PIGGYBANK_BUY}) {}

StoragePigBank& PigBankModel::Storage() {
    return *SavedHome().pigBankData;
}

// --- The run

void PigBankModel::BindRecord() {
    runKey = StorageKey();
    CleanStorage();
    if (!Storage().pigBankIds.ContainsKey(runKey) && IsUnlocked()) ChooseBanks();
}

bool PigBankModel::HasRecordOf(std::string_view runId) const {
    return Storage().pigBankIds.ContainsKey("Activity_" + std::string(runId));
}

void PigBankModel::CleanStorage() {
    KeepOnly(Storage().pigBankIds, runKey);
    KeepOnly(Storage().pigBankValue, runKey);
    KeepOnly(Storage().pigBankAutoPop, runKey);
    KeepOnly(Storage().indexs, runKey);
}

// A player who has paid as much as the last bank of the regular list costs gets the larger banks, if the tier has any.
void PigBankModel::ChooseBanks() {
    const Config::TablePayLevelConfig& tier = PackRows::PayLevel();
    const Ad::PigBank* last = tier.PigBankIdList.empty() ? nullptr : BankRow(tier.PigBankIdList.back());
    int threshold = last ? WholePrice(StoreModel::GetShopConfigById(last->ShopId)) : 0;
    StoragePigBank& saved = Storage();
    bool isPlus = saved.buyMaxPrice >= threshold && tier.PigBankIdListPlusOpen == 1;
    saved.pigBankIds.GetOrAdd(runKey)->ids.AddRange(isPlus ? tier.PigBankIdListPlus : tier.PigBankIdList);
    saved.buyMaxPrice = 0;
}

void PigBankModel::DebugReset(bool resetMaxPrice) {
    StoragePigBank& saved = Storage();
    saved.pigBankIds.Clear();
    saved.pigBankValue.Clear();
    saved.pigBankAutoPop.Clear();
    saved.indexs.Clear();
    if (resetMaxPrice) saved.buyMaxPrice = 0;
    InitServerDataFinish();
}

// --- The current bank

const StoragePigBankId* PigBankModel::GetCurActiveId() const {
    return Storage().pigBankIds.Get(runKey).get();
}

int PigBankModel::GetCurIndex() const {
    return Storage().indexs.Get(runKey);
}

int PigBankModel::GetCurAdId() const {
    return BankIdOfRun(runKey);
}

const Ad::PigBank* PigBankModel::GetAdPigBankTable() const {
    return BankRow(GetCurAdId());
}

int PigBankModel::GetCurCollectValue() const {
    return Storage().pigBankValue.Get(runKey);
}

int PigBankModel::GetCanCollectValue() const {
    const Ad::PigBank* bank = GetAdPigBankTable();
    return bank ? std::min<int>(GetCurCollectValue(), bank->Stage_2) : GetCurCollectValue();
}

int PigBankModel::GetCollectValue() const {
    const Ad::PigBank* bank = GetAdPigBankTable();
    return bank ? static_cast<int>(bank->Value) : 0;
}

bool PigBankModel::IsFull() const {
    const Ad::PigBank* bank = GetAdPigBankTable();
    return bank && GetCurCollectValue() >= bank->Stage_2;
}

bool PigBankModel::IsCanBuy() const {
    const Ad::PigBank* bank = IsRunning() ? GetAdPigBankTable() : nullptr;
    return bank && GetCurCollectValue() >= bank->Stage_1;
}

// --- Filling

void PigBankModel::OnFinishOrder(Vec3 startPosition) {
    constexpr double pigEntrySeconds = 0.5;
    if (!IsRunning()) return;
    if (!GetCurActiveId()) InitServerDataFinish();  // the player may have reached the level on the board just now
    if (!HasPacks()) return;
    AddCollectValue();
    EventEnum::PIGBANK_INITIMAGE.Post();
    EventEnum::PIGBANK_SHOW_BUTTON.Raise();
    After(
        this, pigEntrySeconds, [this, startPosition] { FlyGem(startPosition); }, ClockKind::Real);
}

void PigBankModel::AddCollectValue() {
    const Ad::PigBank* bank = GetAdPigBankTable();
    if (!bank) return;
    Storage().pigBankValue.Set(runKey, GetCurCollectValue() + bank->Value);
    const Config::TableShop* shopRow = StoreModel::GetShopConfigById(bank->ShopId);
    if (!shopRow) return;
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_PIGGY_BANK_OBTAIN, "", "", "",
                                            {{"pigIndex", std::to_string(GetCurIndex())},
                                             {"pigPrice", Format("{0}", static_cast<float>(shopRow->price))},
                                             {"diamond", std::to_string(GetCurCollectValue())},
                                             {"collectDiamond", std::to_string(bank->Value)}});
}

void PigBankModel::FlyGem(Vec3 start) const {
    const Node* gem = CurrencyGroupManager::Instance().GetIconTransform(UserData::Diamond);
    const Node* pig = ActivityDynamicEntryManager::Instance().GetDynamicEntry("Dc_GamePigBankAnim");
    if (!gem || !pig || !pig->IsActive()) return EventEnum::PIGBANK_VALUE_REFRESH.Raise();

    auto arrive = [end = pig->Position()] {
        EventEnum::PIGBANK_VALUE_REFRESH.Raise();
        FlyObjectManager::Instance().PlayHintStarsEffect(end);
    };
    FlyObjectManager::Instance().FlyObject(gem, start, start + Vec3{-0.5f, -0.5f, 0}, pig->Position(),
                                           {.showEffect = true, .time = 0.5f, .scale = 1}, {this, arrive});
}

// --- Buying

void PigBankModel::Purchase() {
    const Ad::PigBank* bank = GetAdPigBankTable();
    if (!bank || GetCurCollectValue() < bank->Stage_1) return;
    ReportSale(Protocol::GAME_EVENT_PIGGY_BANK_BUY, GetCurIndex(), bank->ShopId, bank->Stage_2, GetCanCollectValue());
    Sell(*FindDeal(bank->ShopId), "PigBank");
}

// The save decides and not the schedule, because a payment can arrive after its run has ended.
std::optional<PigBankModel::Sale> PigBankModel::FindSale(int shopId) {
    const StoragePigBank& saved = Storage();
    std::optional<Sale> latest;
    for (const auto& [key, list] : saved.pigBankIds) {
        const Ad::PigBank* current = BankRow(BankIdOfRun(key));
        int value = saved.pigBankValue.Get(key);
        if (!current || value < current->Stage_1) continue;

        // The price of a smaller bank does not buy all of a larger one.
        const Ad::PigBank* bought = current->ShopId == shopId ? current : nullptr;
        for (int id : list->ids)
            if (const Ad::PigBank* bank = BankRow(id); !bought && bank && bank->ShopId == shopId) bought = bank;
        if (!bought) continue;
        int capacity = std::min<int>(current->Stage_2, bought->Stage_2);
        latest = Sale{key, saved.indexs.Get(key), std::min(value, capacity), capacity};
    }
    return latest;
}

// A bank that the save no longer knows counts as full, so the player never gets less than was paid for.
std::optional<Deal> PigBankModel::FindDeal(int shopId) const {
    auto gems = [shopId](int count) { return Deal{.shopId = shopId, .goods = {{UserData::Diamond, count}}}; };
    if (std::optional<Sale> sale = FindSale(shopId)) return gems(sale->gems);
    if (const Ad::PigBank* bank = BankSoldBy(shopId)) return gems(bank->Stage_2);
    return {};
}

std::string PigBankModel::CurrentRound() const {
    std::string latest;
    for (const auto& entry : Storage().pigBankIds) latest = entry.key;
    return latest;
}

// What orders have added while the payment was under way comes along, because the bank is emptied.
bool PigBankModel::PurchaseSuccess(const Deal& deal) {
    std::optional<Sale> sale = FindSale(deal.shopId);
    if (!sale) return false;
    if (!deal.goods.empty()) sale->gems = std::max(sale->gems, deal.goods.front().count);
    AddCurIndex(sale->key);
    InitCurCollectValue(sale->key);
    Pay(deal.shopId, *sale);
    return true;
}

void PigBankModel::GrantPack(const Deal& deal) {
    if (deal.goods.empty()) return ScheduledOffer::GrantPack(deal);
    int gems = deal.goods.front().count;
    const Ad::PigBank* bank = BankSoldBy(deal.shopId);
    Pay(deal.shopId, {.key = {}, .index = GetCurIndex(), .gems = gems, .capacity = bank ? int{bank->Stage_2} : gems});
}

void PigBankModel::AddCurIndex(const std::string& key) {
    StoragePigBank& saved = Storage();
    int last = static_cast<int>(saved.pigBankIds.Get(key)->ids.Count()) - 1;
    saved.indexs.Set(key, std::min(saved.indexs.Get(key) + 1, last));
}

void PigBankModel::InitCurCollectValue(const std::string& key) {
    Storage().pigBankValue.Set(key, 0);
    Storage().pigBankAutoPop.Set(key, false);
}

// The reward window lifts the currency bar above the bank's window while the gems fly.
void PigBankModel::Pay(int shopId, const Sale& sale) {
    Storage().buyMaxPrice = std::max<int>(Storage().buyMaxPrice, WholePrice(StoreModel::GetShopConfigById(shopId)));
    ReportSale(Protocol::GAME_EVENT_PIGGY_BANK_BUY_SUCCESS, sale.index, shopId, sale.capacity, sale.gems);
    ItemChangeReasonArgs reason = Protocol::ITEM_CHANGE_REASON_GEMS_PIGGYBANK_BUY;
    reason.data1 = std::to_string(shopId);
    reason.data2 = std::to_string(sale.index);
    auto refresh = [index = sale.index, shopId] { EventEnum::PIGBANK_PURCHASE_REFRESH.Post(index, shopId); };
    CommonRewardManager::Instance().PopCommonReward({{UserData::Diamond, sale.gems}}, Grant::Now, reason,
                                                    {this, refresh});
}

}
