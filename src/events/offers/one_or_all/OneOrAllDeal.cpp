#include "events/offers/one_or_all/OneOrAllDeal.h"

#include <algorithm>

#include "events/kit/model/EventPopUps.h"
#include "events/kit/packs/PackRows.h"
#include "events/offers/OfferEvents.h"
#include "game/economy/UserData.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/core/Format.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

namespace {

template <class Manager>
const Config::ThreeGiftSheets& DealSheets() {
    return Manager::Instance();
}

bool IsCardPack(int id) {
    constexpr int lastWildCard = 925;
    return id >= UserData::CardPackageFreeLevel1 && id <= lastWildCard;
}

}

// --- The two editions

MultipleGiftModel::MultipleGiftModel()
    : OneOrAllDeal({.event = {.key = "three_jars",
                              .type = "OPS_EVENT_TYPE_MULTIPLE_GIFT",
                              .unlock = FuncUnlockType::ThreeGift,
                              .loadSheets = LoadSheets<Config::MultipleGiftConfigManager>},
                    .record = &StorageHome::multipleGift,
                    .sheets = DealSheets<Config::MultipleGiftConfigManager>,
                    .window = UINameConst::UIPopupMultipleGift,
                    .coolTimeKey = "multipleGift",
                    .discountText = [](int percent) { return Format("-{0}%", percent); }}) {}

ThreeGiftModel::ThreeGiftModel()
    : OneOrAllDeal({.event = {.key = "three_tins",
                              .type = "",
                              .unlock = FuncUnlockType::ThreeGift,
                              .loadSheets = LoadSheets<Config::ThreeGiftConfigManager>},
                    .record = &StorageHome::threeGift,
                    .sheets = DealSheets<Config::ThreeGiftConfigManager>,
                    .window = UINameConst::UIPopupThreeGift,
                    .coolTimeKey = "threeGift",
                    .discountText = [](int percent) { return Localized("ui_3in1_deal_desc", percent); },
                    .reportsSuccess = true}) {}

OneOrAllDeal::OneOrAllDeal(const OneOrAllEdition& edition)
    : OfferModel(edition.event,
                 {.product = eProductType::MultipleGift, .mergeEvent = Protocol::MERGE_ITEM_CHANGE_IAP_BUNDLE},
                 edition.record),
      edition(edition) {}

// --- The run

void OneOrAllDeal::OnRunBegins(StorageThreeGift& record) {
    using Tier = Config::TablePayLevelConfig;
    record.groupId =
        PackRows::GroupOf("MultipleGift", record.isPurchase, &Tier::ThreeGiftGroupId, &Tier::ThreeGiftInEventId);
    record.isPurchase = false;
}

void OneOrAllDeal::OnSheets() {
    sellsCards = std::ranges::any_of(ThreeGiftList(), [](const Config::ThreeGiftConfig& pack) {
        return std::ranges::any_of(pack.contain, IsCardPack);
    });
}

const Config::ThreeGiftLevelConfig* OneOrAllDeal::ThreeGiftLevelConfigList() const {
    const auto& levels = edition.sheets().ThreeGiftLevelConfigList;
    return Storage().groupId == 0 ? levels.First() : levels.Find(Storage().groupId);
}

bool OneOrAllDeal::CheckLineActivity() const {
    if (ThreeGiftList().IsEmpty()) return false;
    if (!sellsCards) return true;
    const ActivityEntityBase* album = ActivityManager::Instance().Find("OPS_EVENT_TYPE_CARD_COLLECTION");
    return album && album->IsOpened() && album->IsUnlocked();
}

bool OneOrAllDeal::HasPacks() const {
    return CheckLineActivity() && !Storage().isPurchase && ThreeGiftLevelConfigList();
}

bool OneOrAllDeal::CanShowUI() const {
    if (!CanShowJoin() || !PopUpDaily(edition.coolTimeKey, edition.window)) return false;
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_ONEORALL_DEALS_POP);
    return true;
}

// --- Payments

Deal OneOrAllDeal::DealOf(const Config::ThreeGiftConfig& pack) {
    return {.shopId = pack.shopId, .pack = pack.id, .goods = ResData::FromLists(pack.contain, pack.containCount)};
}

Deal OneOrAllDeal::DealOf(const Config::ThreeGiftLevelConfig& level) const {
    Deal all{.shopId = level.shopId};
    for (const Config::ThreeGiftConfig* pack : PacksOf(level))
        for (const ResData& reward : DealOf(*pack).goods) all.goods.push_back(reward);
    return all;
}

// Packs of different levels may share a shop row, so the player's own level comes first.
std::optional<Deal> OneOrAllDeal::FindDeal(int shopId) const {
    if (const Config::ThreeGiftLevelConfig* own = ThreeGiftLevelConfigList()) {
        if (own->shopId == shopId) return DealOf(*own);
        for (const Config::ThreeGiftConfig* pack : PacksOf(*own))
            if (pack->shopId == shopId) return DealOf(*pack);
    }
    for (const Config::ThreeGiftConfig& pack : ThreeGiftList())
        if (pack.shopId == shopId) return DealOf(pack);
    for (const Config::ThreeGiftLevelConfig& level : edition.sheets().ThreeGiftLevelConfigList)
        if (level.shopId == shopId) return DealOf(level);
    return {};
}

void OneOrAllDeal::Buy(const Deal& shown) {
    if (!CanShowJoin()) return;
    Sell(shown);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_ONEORALL_DEALS_PURCHASE, std::to_string(shown.shopId));
}

bool OneOrAllDeal::PurchaseSuccess(const Deal& deal) {
    if (edition.reportsSuccess)
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_ONEORALL_DEALS_SUCCESS,
                                                std::to_string(deal.shopId));
    Storage().isPurchase = true;
    GrantPack(deal);
    EventEnum::THREE_GIFT_PURCHASE_SUCCESS.Post();
    return true;
}

}
