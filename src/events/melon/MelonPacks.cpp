// The packs of a melon event.
#include <algorithm>

#include "common/time/Calendar.h"
#include "config/global/ShopTables.h"
#include "events/kit/model/EventPopUps.h"
#include "events/melon/MelonEvent.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "protocol/EventNames.h"
#include "services/analytics/GameBIManager.h"
#include "store/model/StoreModel.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

int64_t Milliseconds(float hours) {
    return static_cast<int64_t>(hours * 3'600'000.0);
}

}

// --- What is on sale

// Whether a player has few enough gems is decided once in a run, when the package would first be shown.
bool MelonEvent::IsOnSale(const MelonPackageConfig& package) const {
    StorageWatermelonBase& record = Common();
    const StorageWatermelonBoards* later = AsLater(record);
    auto steps = Sheets().StepsOf(package);
    int64_t sinceStart = NowMs() - record.startActivityTime;
    if (steps.empty() || (package.GiftType == 1) != edition.sellsPair() ||
        sinceStart < Milliseconds(package.StartHourCount) || sinceStart >= Milliseconds(package.EndHourCount))
        return false;
    bool isFreeStepDue = edition.sellsPair() && GetCurIndex() == 1;
    int bought = record.buyPackageShopIdDictionary.Get(steps.front().shopId);
    int today = later && CommonUtils::IsSameDay(later->giftBuyTime, NowMs()) ? int{later->giftBuyNum} : 0;
    bool isSoldOut = package.BuyLimit > 0 && bought >= package.BuyLimit;
    bool isOverForToday = package.DayLimit != MelonPackageConfig::noLimit && today > 0 && today >= package.DayLimit;
    if (!isFreeStepDue && (isSoldOut || isOverForToday)) return false;

    bool hasFewGems = UserData::Instance().GetRes(UserData::Diamond) < package.MaxDiamond;
    record.packageEnableStateDictionary.TryAdd(package.Id, hasFewGems);
    return record.packageEnableStateDictionary.Get(package.Id);
}

int MelonEvent::GetCurIndex() const {
    const StorageWatermelonBoards* record = AsLater(Common());
    return record && record->oneByOneIndex == 1 ? 1 : 0;
}

const MelonPackageConfig* MelonEvent::GetCurrentPackage() const {
    if (!IsStart()) return nullptr;
    for (const MelonPackageConfig& package : Sheets().PackageList)
        if (IsOnSale(package)) return &package;
    return nullptr;
}

int64_t MelonEvent::GetPackageLeftTime() const {
    const MelonPackageConfig* package = GetCurrentPackage();
    if (!package) return 0;
    return std::max<int64_t>(Common().startActivityTime + Milliseconds(package->EndHourCount) - NowMs(), 0);
}

bool MelonEvent::OpenGiftPopup() const {
    auto window = edition.sellsPair() ? edition.windows.pair : edition.windows.gift;
    return GetCurrentPackage() && UIManager::Instance().OpenHomeWindow(window) != nullptr;
}

bool MelonEvent::CanShowPackagePopupEachDay() {
    if (!GetCurrentPackage() || !PopUpDaily(edition.packageCoolTimeKey, [this] { return OpenGiftPopup(); }))
        return false;
    GameBIManager::Instance().SendGameEvent(edition.reports.packOffered);
    return true;
}

// --- Buying

std::vector<MelonPackStep> MelonEvent::StepsSoldBy(int shopId) const {
    for (const MelonPackageConfig& package : Sheets().PackageList)
        if (auto steps = Sheets().StepsOf(package); !steps.empty() && steps.front().shopId == shopId) return steps;
    return {};
}

std::optional<ResList> MelonEvent::FindPack(int shopId) const {
    std::vector<MelonPackStep> steps = StepsSoldBy(shopId);
    return steps.empty() ? std::optional<ResList>() : steps.front().rewards;
}

std::optional<ResList> MelonEvent::FindPackAndGifts(int shopId) const {
    std::vector<MelonPackStep> steps = StepsSoldBy(shopId);
    if (steps.empty()) return {};
    ResList goods;
    for (const MelonPackStep& step : steps)
        for (const ResData& reward : step.rewards) AddTo(goods, reward);
    return goods;
}

void MelonEvent::GiftBagSendOneGetReward(int index) {
    const MelonPackageConfig* package = GetCurrentPackage();
    auto steps = package ? Sheets().StepsOf(*package) : std::vector<MelonPackStep>();
    if (index != GetCurIndex() || index >= std::ssize(steps)) return;
    const MelonPackStep& step = steps[static_cast<size_t>(index)];
    if (step.shopId > 0) {
        auto event = edition.sellsPair() ? edition.reports.prizeWon : edition.reports.packChosen;
        GameBIManager::Instance().SendGameEvent(event, edition.sellsPair() ? std::to_string(step.id) : "");
        return StoreModel::Instance().Purchase(step.shopId);
    }
    if (StorageWatermelonBoards* record = AsLater(Common())) record->oneByOneIndex = 0;
    GameBIManager::Instance().SendMergeEvent(step.rewards, edition.reports.itemWon);
    ItemChangeReasonArgs reason = edition.event.endReason;
    reason.data1 = std::to_string(step.id);
    PaidPrize(step.rewards, reason, BasketForPacks()).Show();
    packsChanged.Raise();
}

bool MelonEvent::PurchaseSuccess(const Config::TableShop& row) {
    std::vector<MelonPackStep> steps = StepsSoldBy(row.id);
    const char* kind = edition.sellsPair() ? "1" : edition.plainPackReport;
    GameBIManager::Instance().SendGameEvent(edition.reports.packPaid, kind);
    if (steps.empty() || !IsStart()) return false;
    auto& bought = Common().buyPackageShopIdDictionary;
    bought.Set(row.id, bought.Get(row.id) + 1);
    if (StorageWatermelonBoards* record = AsLater(Common())) {
        bool isFirstToday = !CommonUtils::IsSameDay(record->giftBuyTime, NowMs());
        record->giftBuyNum = isFirstToday ? 1 : record->giftBuyNum + 1;
        if (isFirstToday) record->giftBuyTime = NowMs();
        if (edition.sellsPair()) record->oneByOneIndex = 1;
    }
    // A pack that is bought at home leads to the event, where its tokens wait.
    Callback<> landed;
    if (UIManager::Instance().GetOpenedWindowByPath(edition.windows.gift))
        landed = {&AsEvent(), [this] {
                      if (IsStart() && !UIManager::Instance().GetOpenedWindowByPath(edition.windows.main))
                          OpenMainPopup();
                  }};
    Give(steps.front().rewards, {.landed = landed, .keep = BasketForPacks()});
    packsChanged.Raise();
    return true;
}

// The free pack of a pair was paid for with the other one, so it does not end with the run. Its tokens do.
ResList MelonEvent::TakeFreeStep(StorageWatermelonBase& record) const {
    StorageWatermelonBoards* later = AsLater(record);
    if (!edition.sellsPair() || !later || later->oneByOneIndex != 1) return {};
    later->oneByOneIndex = 0;
    for (const auto& [shopId, count] : record.buyPackageShopIdDictionary) {
        std::vector<MelonPackStep> steps = StepsSoldBy(shopId);
        if (steps.size() < 2) continue;
        std::erase_if(steps[1].rewards, [&](const ResData& reward) { return EndsWithRun(record, reward.id); });
        return steps[1].rewards;
    }
    return {};
}

void MelonEvent::GrantPack(const Config::TableShop&, const ResList& contents) {
    Give(contents, {.keep = BasketForPacks()});
    packsChanged.Raise();
}

// What belongs on the event's boards goes into the basket while the player can still reach it.
Query<bool, const ResData&> MelonEvent::BasketForPacks() {
    return Unowned([this](const ResData& reward) {
        if (!IsStart() || !GoesToBasket(reward.id)) return false;
        for (int i = 0; i < reward.count; ++i) Common().unSetItems.Add(reward.id);
        return true;
    });
}

}
