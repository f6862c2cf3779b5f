#include "store/packs/PackSeller.h"

#include <utility>
#include <vector>

#include "common/events/EventEnum.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"
#include "config/merge/GameConfigManager.h"
#include "framework/Feature.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "platform/core/Log.h"
#include "platform/data/Field.h"
#include "platform/data/Json.h"
#include "platform/data/Preferences.h"
#include "platform/time/Timers.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Common.h"
#include "services/analytics/GameBIManager.h"
#include "store/model/StoreModel.h"
#include "store/purchases/IAPManager.h"

namespace Game {

namespace {

// What a window has shown when a player last went to pay for that row. It lies on the device, beside the record of the
// payment.
struct SaleNote {
    Field<uint64_t> player{"player"};  // 0 before the first sign-in, whose account is still this player's
    Field<std::string> round{"round"};
    Field<int64_t> orderedAt{"orderedAt"};
    Field<int> pack{"pack"};
    Field<std::vector<int>> ids{"ids"};
    Field<std::vector<int>> counts{"counts"};
    Field<std::vector<int>> giftIds{"giftIds"};
    Field<std::vector<int>> giftCounts{"giftCounts"};

    static std::string Key(int shopId) { return "offer_pack_" + std::to_string(shopId); }
    static uint64_t Player() { return SavedCommon().playerId; }
};

void NoteGoods(const ResList& goods, std::vector<int>& ids, std::vector<int>& counts) {
    for (const ResData& good : goods) {
        ids.push_back(good.id);
        counts.push_back(good.count);
    }
}

// Points of an event and the like have no picture outside its windows.
ResList GoodsWithPicture(const PackSeller& seller, int shopId) {
    ResList goods = seller.FindSold(shopId).value_or(Deal()).goods;
    std::erase_if(goods, [](const ResData& good) {
        return !UserData::IsResource(good.id) && !Config::GameConfigManager::GetItemConfig(good.id);
    });
    return goods;
}

TrialSale FirstPackOf(const PackSeller& seller) {
    const auto rows = Config::GlobalConfigManager::GetTableShopByType(static_cast<int>(seller.Product()));
    if (rows.empty()) return {};
    return {rows.front()->id, seller.FindPack(rows.front()->id).value_or(ResList())};
}

}

// --- The sale

std::optional<ResList> PackSeller::FindPack(int shopId) const {
    std::optional<Deal> deal = FindDeal(shopId);
    return deal ? std::optional(deal->goods) : std::nullopt;
}

void PackSeller::Sell(const Deal& deal, const std::string& source) {
    selling = deal;
    StoreModel::Instance().Purchase(deal.shopId, source);
    selling.reset();
}

void PackSeller::NotePurchaseStarted(const Config::TableShop& row) {
    const std::optional<Deal> deal = selling ? selling : FindDeal(row.id);
    if (!deal) return;
    SaleNote note;
    note.player = SaleNote::Player();
    note.round = deal->round.empty() ? CurrentRound() : deal->round;
    note.orderedAt = APIManager::Now();
    note.pack = deal->pack;
    NoteGoods(deal->goods, note.ids, note.counts);
    NoteGoods(deal->gifts, note.giftIds, note.giftCounts);
    Preferences::SetText(SaleNote::Key(row.id), WriteJson(note));
    Preferences::Flush();
}

std::optional<Deal> PackSeller::NotedDeal(int shopId) {
    const Config::TableShop* row = StoreModel::GetShopConfigById(shopId);
    if (row && IAPManager::Instance().IsBegunElsewhere(row->product_id)) return {};
    SaleNote note;
    const std::string text = Preferences::GetText(SaleNote::Key(shopId));
    if (text.empty() || !ReadJson(text, note)) return {};
    return Deal{.shopId = shopId,
                .pack = note.pack,
                .goods = ResData::FromLists(note.ids, note.counts),
                .gifts = ResData::FromLists(note.giftIds, note.giftCounts),
                .round = note.round,
                .isOwn = note.player == 0u || note.player == SaleNote::Player(),
                .orderedAt = note.orderedAt};
}

std::optional<Deal> PackSeller::FindSold(int shopId) const {
    if (std::optional<Deal> noted = NotedDeal(shopId)) return noted;
    std::optional<Deal> listed = FindDeal(shopId);
    if (listed && listed->round.empty()) listed->round = CurrentRound();
    return listed;
}

// --- The payment

bool PackSeller::CanDeliver(const Config::TableShop& row) {
    return PrepareDelivery(row.id) && (selling || FindSold(row.id));
}

void PackSeller::Deliver(const Config::TableShop& row) {
    PrepareDelivery(row.id);
    const Deal deal = FindSold(row.id).value_or(Deal{.shopId = row.id, .round = CurrentRound()});
    EventEnum::PURCHASE_SUCCESS_REWARD.Post(deal.goods);
    const bool isOnSale = deal.isOwn && deal.round == CurrentRound();
    if (!isOnSale || !PurchaseSuccess(deal)) GrantPack(deal);
    // The next payment can come from another device. By then the save with the goods has been written.
    After(&StoreModel::Instance(), 0, [key = SaleNote::Key(row.id)] { Preferences::Delete(key); });
}

void PackSeller::GrantPack(const Deal& deal) {
    ResList goods = deal.goods;
    goods.insert(goods.end(), deal.gifts.begin(), deal.gifts.end());
    if (goods.empty()) return Log::Error("shop row {0} was paid for, but its seller has nothing to give", deal.shopId);
    Give(AddUp(goods));
}

void PackSeller::Give(const ResList& rewards, GiveOptions options) const {
    CommonRewardManager::Instance().PopCommonReward(rewards, Grant::Bought, ReportGoods(rewards, options.data1),
                                                    std::move(options.landed), std::move(options.collected));
}

ItemChangeReasonArgs PackSeller::ReportGoods(const ResList& rewards, const std::string& data1) const {
    if (terms.mergeEvent) GameBIManager::Instance().SendMergeEvent(rewards, *terms.mergeEvent);
    ItemChangeReasonArgs reason{terms.reason};
    reason.data1 = data1;
    return reason;
}

// --- Joining the store

void AddPackProduct(Feature& feature, PackSeller& seller, PurchaseTrial trial) {
    using Row = Config::TableShop;
    feature.Add(ProductKind{.type = seller.Product(),
                            .grant = Unowned([&seller](const Row& row) { seller.Deliver(row); }),
                            .canGrant = Unowned([&seller](const Row& row) { return seller.CanDeliver(row); }),
                            .started = Unowned([&seller](const Row& row) { seller.NotePurchaseStarted(row); }),
                            .goods = Unowned([&seller](const Row& row) { return GoodsWithPicture(seller, row.id); })});
    trial.type = seller.Product();
    if (!trial.offer) trial.offer = Unowned([&seller] { return FirstPackOf(seller); });
    feature.Add(std::move(trial));
}

}
