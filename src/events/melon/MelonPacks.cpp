// The packs of a melon event.
#include <algorithm>

#include "common/time/Calendar.h"
#include "config/global/ShopTables.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/packs/PackRows.h"
#include "events/melon/MelonEvent.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "store/model/StoreModel.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

int64_t Milliseconds(float hours) {
    return static_cast<int64_t>(hours * 3'600'000.0);
}

// For analytics: "1,110,445".
std::string AmountsOf(const ResList& goods) {
    std::string amounts;
    for (const ResData& good : goods) amounts += (amounts.empty() ? "" : ",") + std::to_string(good.count);
    return amounts;
}

std::string_view PackWindow(const MelonEdition& edition) {
    return edition.sellsPair() ? edition.windows.pair : edition.windows.gift;
}

}

// --- What is on sale

// Whether a player has few enough gems is decided once in a run, when the package would first be shown.
bool MelonEvent::IsOnSale(const MelonPackageConfig& package) const {
    StorageWatermelonBase& record = Common();
    const StorageWatermelonBoards* later = AsLater(record);
    int64_t sinceStart = NowMs() - record.startActivityTime;
    const int shopId = DealOf(package).shopId;
    if (!PackRows::IsShopRowOf(edition.product, shopId) || (package.GiftType == package.pair) != edition.sellsPair() ||
        sinceStart < Milliseconds(package.StartHourCount) || sinceStart >= Milliseconds(package.EndHourCount))
        return false;
    // Older versions counted by the shop row. The shipped packs have its id, and another text may renumber them.
    const auto& counts = record.buyPackageShopIdDictionary;
    int bought = counts.Get(package.Id) + (Sheets().PackageList.Find(shopId) ? 0 : counts.Get(shopId));
    int today = later && CommonUtils::IsSameDay(later->giftBuyTime, NowMs()) ? int{later->giftBuyNum} : 0;
    bool isSoldOut = package.BuyLimit > 0 && bought >= package.BuyLimit;
    bool isOverForToday = Sheets().HaveSteps() && today > 0 && today >= package.DayLimit;
    if (isSoldOut || isOverForToday) return false;

    bool hasFewGems = UserData::Instance().GetRes(UserData::Diamond) < package.MaxDiamond;
    record.packageEnableStateDictionary.TryAdd(package.Id, hasFewGems);
    return record.packageEnableStateDictionary.Get(package.Id);
}

const MelonPackageConfig* MelonEvent::GetCurrentPackage() const {
    if (!IsStart()) return nullptr;
    if (const MelonPackageConfig* pair = PairOfGift(Common())) return pair;
    for (const MelonPackageConfig& package : Sheets().PackageList)
        if (IsOnSale(package)) return &package;
    return nullptr;
}

Deal MelonEvent::DealOf(const MelonPackageConfig& package) const {
    const std::vector<MelonPackStep> steps = Sheets().StepsOf(package);
    return {.shopId = steps[0].shopId,
            .pack = package.Id,
            .goods = steps[0].rewards,
            .gifts = steps.size() > 1 ? steps[1].rewards : ResList(),
            .round = CurrentRound()};
}

// Several packages can have one shop row. The one on sale comes first, and then the last.
std::optional<Deal> MelonEvent::FindDeal(int shopId) const {
    const MelonPackageConfig* onSale = GetCurrentPackage();
    std::optional<Deal> found;
    for (const MelonPackageConfig& package : Sheets().PackageList) {
        Deal deal = DealOf(package);
        if (deal.shopId != shopId) continue;
        found = std::move(deal);
        if (&package == onSale) break;
    }
    return found;
}

int64_t MelonEvent::GetPackageLeftTime(const MelonPackageConfig* package) const {
    if (!package || !IsStart()) return 0;
    const int64_t runLeft = AsEvent().PhaseTimeLeft();
    if (GetCurIndex(package->Id) == 1) return runLeft;
    const int64_t saleEnd = Common().startActivityTime + Milliseconds(package->EndHourCount);
    return std::max<int64_t>(std::min(saleEnd - NowMs(), runLeft), 0);
}

bool MelonEvent::OpenGiftPopup() const {
    return GetCurrentPackage() && UIManager::Instance().OpenHomeWindow(PackWindow(edition)) != nullptr;
}

bool MelonEvent::CanShowPackagePopupEachDay() {
    if (!GetCurrentPackage() || !PopUpDaily(edition.packageCoolTimeKey, PackWindow(edition))) return false;
    GameBIManager::Instance().SendGameEvent(edition.reports.packOffered);
    return true;
}

// --- The free step of a pair

int MelonEvent::GetCurIndex() const {
    const StorageWatermelonBoards* record = AsLater(Common());
    return record && record->oneByOneIndex == 1 ? 1 : 0;
}

int MelonEvent::GetCurIndex(int packageId) const {
    const MelonPackageConfig* pair = PairOfGift(Common());
    return pair && pair->Id == packageId ? 1 : 0;
}

// Returns the pair whose free step is due, or null. Older versions did not save which it was: the last one bought. They
// counted purchases by the shop row.
const MelonPackageConfig* MelonEvent::PairOfGift(StorageWatermelonBase& record) const {
    const StorageWatermelonBoards* later = AsLater(record);
    if (!later || later->oneByOneIndex != 1) return nullptr;
    if (later->oneByOnePackage != 0) return Sheets().PackageList.Find(later->oneByOnePackage);
    const MelonPackageConfig* pair = nullptr;
    const auto& bought = record.buyPackageShopIdDictionary;
    for (const MelonPackageConfig& package : Sheets().PackageList) {
        const Deal deal = DealOf(package);
        if (!deal.gifts.empty() && (bought.Get(package.Id) > 0 || bought.Get(deal.shopId) > 0)) pair = &package;
    }
    return pair;
}

ResList MelonEvent::GiftIn(StorageWatermelonBase& record) const {
    const StorageWatermelonBoards* later = AsLater(record);
    if (!later || later->oneByOneIndex != 1) return {};
    ResList gift;
    for (const auto& [id, count] : later->oneByOneGift) gift.push_back({id, count});
    const MelonPackageConfig* pair = gift.empty() ? PairOfGift(record) : nullptr;
    return pair ? DealOf(*pair).gifts : gift;
}

ResList MelonEvent::GetGift() const {
    return GiftIn(Common());
}

ResList MelonEvent::TakeGift(StorageWatermelonBase& record) const {
    ResList gift = GiftIn(record);
    if (StorageWatermelonBoards* later = AsLater(record)) {
        later->oneByOneIndex = later->oneByOnePackage = 0;
        later->oneByOneGift.Clear();
    }
    return gift;
}

bool MelonEvent::IsForLater(const ResData& gift) const {
    return IsOwnItem(gift.id) || std::ranges::count(edition.tokens, gift.id) > 0 || LaterUse::IsRefused(gift);
}

// --- Buying

std::string MelonEvent::StepId(int packageId, size_t step) const {
    const MelonPackageConfig* package = Sheets().PackageList.Find(packageId);
    const auto steps = package ? Sheets().StepsOf(*package) : std::vector<MelonPackStep>();
    return std::to_string(step < steps.size() ? steps[step].id : packageId);
}

void MelonEvent::GiftBagSendOneGetReward(int index, const Deal& shown) {
    if (!IsStart() || index != GetCurIndex(shown.pack)) return;
    if (index == 0) {
        GameBIManager& analytics = GameBIManager::Instance();
        if (edition.sellsPair())
            analytics.SendGameEvent(edition.reports.prizeWon, StepId(shown.pack, 0), AmountsOf(shown.goods));
        else
            analytics.SendGameEvent(edition.reports.packChosen);
        return Sell(shown);
    }
    PayGift(shown.pack).Show();
    packsChanged.Raise();
}

PaidPrize MelonEvent::PayGift(int packageId) {
    const ResList gift = TakeGift(Common());
    GameBIManager::Instance().SendMergeEvent(gift, edition.reports.itemWon);
    ItemChangeReasonArgs reason = edition.event.endReason;
    reason.data1 = StepId(packageId, 1);
    return PaidPrize(gift, reason, BasketForPacks(), TitleKey());
}

bool MelonEvent::PurchaseSuccess(const Deal& deal) {
    const char* kind = edition.sellsPair() ? "1" : edition.plainPackReport;
    GameBIManager::Instance().SendGameEvent(edition.reports.packPaid, kind);
    if (!IsStart()) return false;
    auto& bought = Common().buyPackageShopIdDictionary;
    bought.Set(deal.pack, bought.Get(deal.pack) + 1);
    ResList goods = deal.goods;
    if (StorageWatermelonBoards* record = AsLater(Common())) {
        // A late payment leaves today's pack on sale.
        const int64_t ordered = deal.orderedAt > 0 ? deal.orderedAt : NowMs();
        if (CommonUtils::IsSameDay(record->giftBuyTime, ordered)) {
            ++record->giftBuyNum;
        } else if (ordered > record->giftBuyTime) {
            record->giftBuyNum = 1;
            record->giftBuyTime = ordered;
        }
        // A late payment can find that the free step of another pair waits. Both are the player's, and only one can
        // wait.
        for (const ResData& reward : TakeGift(*record)) AddTo(goods, reward);
        record->oneByOneIndex = deal.gifts.empty() ? 0 : 1;
        record->oneByOnePackage = deal.gifts.empty() ? 0 : deal.pack;
        for (const ResData& reward : deal.gifts)
            record->oneByOneGift.Set(reward.id, record->oneByOneGift.Get(reward.id) + reward.count);
    }
    // A pack that is bought at home leads to the event, where its tokens wait.
    Callback<> landed;
    if (UIManager::Instance().GetOpenedWindowByPath(edition.windows.gift))
        landed = {&AsEvent(), [this] {
                      if (IsStart() && !UIManager::Instance().GetOpenedWindowByPath(edition.windows.main))
                          OpenMainPopup();
                  }};
    GiveOrKeep(goods, BasketForPacks(), {.landed = landed});
    packsChanged.Raise();
    return true;
}

void MelonEvent::GrantPack(const Deal& deal) {
    ResList goods;
    for (const ResList& step : {deal.goods, deal.gifts})
        for (const ResData& reward : step) AddTo(goods, reward);
    GiveOrKeep(goods, BasketForPacks());
}

// What only the event's boards can use goes into the basket, or waits for that of the next run.
bool MelonEvent::PutIntoBasket(const ResData& reward) {
    if (!IsOwnItem(reward.id)) return false;
    EventBoards::KeepBought(reward, AsEvent().IsRunning() ? &Common().unSetItems : nullptr);
    return true;
}

Query<bool, const ResData&> MelonEvent::BasketForPacks() {
    return Unowned([this](const ResData& reward) { return PutIntoBasket(reward) || LaterUse::PutIfRefused(reward); });
}

}
