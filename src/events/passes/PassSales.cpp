// What a season sells: its tiers, the upgrade, and the golden side of one that has ended.
#include <algorithm>

#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"
#include "events/passes/BattlePassModel.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "store/model/StoreModel.h"
#include "store/purchases/IAPManager.h"

namespace Game {

using Config::GlobalConfigManager;

namespace {

constexpr ResData energyOfBuyBack{UserData::Energy, 150};

}

// --- What is on sale

size_t BattlePassModel::Tiers::PlaceOf(int shopId) const {
    return static_cast<size_t>(std::ranges::find(shopIds, shopId) - shopIds.begin());
}

BattlePassModel::Tiers BattlePassModel::TiersFor(bool isOldUser) const {
    const TableBattlePassConfig& row = BattlePassActiveConfig();
    if (row.oldUserShopIds.empty())
        return {row.userShopIds,
                {ResData::FromLists(row.rewardType_1, row.rewardNum_1),
                 ResData::FromLists(row.rewardType_2, row.rewardNum_2),
                 ResData::FromLists(row.rewardType_3, row.rewardNum_3)},
                BuyType::Golden};
    if (isOldUser)
        return {row.oldUserShopIds,
                {ResData::FromLists(row.oldRewardType_1, row.oldRewardNum_1),
                 ResData::FromLists(row.oldRewardType_2, row.oldRewardNum_2),
                 ResData::FromLists(row.oldRewardType_3, row.oldRewardNum_3)},
                BuyType::Copper};
    return {row.newUserShopIds,
            {ResData::FromLists(row.newRewardType_1, row.newRewardNum_1),
             ResData::FromLists(row.newRewardType_2, row.newRewardNum_2)},
            BuyType::Golden};
}

bool BattlePassModel::IsOldUser() const {
    return !BattlePassActiveConfig().oldUserShopIds.empty() && !SavedHome().abTestConfig.ContainsKey("BattlePass");
}

bool BattlePassModel::IsUpgrade(int shopId) const {
    const TableBattlePassConfig& row = BattlePassActiveConfig();
    return shopId > 0 && (shopId == row.ultimateShopId || shopId == row.ultimateShopId2);
}

// Looks at the tiers of the player's own group first. The upgrade stands behind the last tier, unless it is one.
std::optional<BattlePassModel::Offer> BattlePassModel::FindOffer(int shopId) const {
    for (bool isOldUser : {IsOldUser(), !IsOldUser()}) {
        const Tiers tiers = TiersFor(isOldUser);
        size_t place = tiers.PlaceOf(shopId);
        if (place == tiers.shopIds.size()) continue;
        auto type = static_cast<BuyType>(static_cast<int>(tiers.first) + static_cast<int>(place));
        return Offer{IsUpgrade(shopId) ? BuyType::Ultimate : type, tiers.GoodsAt(place)};
    }
    if (!IsUpgrade(shopId)) return {};
    if (edition.upgrade == PassEdition::Upgrade::SkipsLevels) return Offer{BuyType::Ultimate, {}};
    const Tiers tiers = TiersFor(IsOldUser());
    return Offer{BuyType::Ultimate, tiers.GoodsAt(tiers.shopIds.size())};
}

int BattlePassModel::GetShopId(BuyType tier) const {
    const Tiers tiers = TiersFor(IsOldUser());
    auto place = static_cast<size_t>(static_cast<int>(tier) - static_cast<int>(tiers.first));
    return place < tiers.shopIds.size() ? tiers.shopIds[place] : -1;
}

// The sheets may name shop rows that this version does not know.
BuyType BattlePassModel::FirstTier() const {
    for (BuyType tier : {BuyType::Golden, BuyType::Ultimate})
        if (GetShopId(tier) > 0) return tier;
    return BuyType::Copper;
}

ResList BattlePassModel::GetTierGoods(BuyType tier) const {
    std::optional<Offer> offer = FindOffer(GetShopId(tier));
    return offer ? offer->goods : ResList();
}

ResList BattlePassModel::GetUpgradeGoods() const {
    std::optional<Offer> offer = FindOffer(GetUpgradeShopId());
    return offer ? offer->goods : ResList();
}

bool BattlePassModel::CanShowUltimatePurchase() const {
    const Record& season = Storage();
    const int64_t minutes = (Now() - season.startTime) / 60'000;
    return IsRunning() && season.isPurchase && !season.isUltimatePurchase && GetUpgradeShopId() > 0 &&
           minutes >= BattlePassActiveConfig().ultimateShowHour;
}

bool BattlePassModel::IsLocalPurchasing() const {
    return std::ranges::any_of(
        Seasons(), [](const auto& entry) { return entry.value->isPurchase && !IsLocalActivityEnd(*entry.value); });
}

int BattlePassModel::GetBuyBackShopId() const {
    return GlobalConfigManager::GetNumValue(edition.buyBackKey);
}

// A late payment can find that its season has left the save. So the deal lists all that the golden side brings.
Deal BattlePassModel::GetBuyBack(const Season& season) const {
    Deal deal{.shopId = GetBuyBackShopId(), .goods = {energyOfBuyBack}};
    if (!season) return deal;
    for (const ResList& prizes : {GetGoldenPrizes(season), NextBoxes(*season, CountBoxes(*season))})
        deal.goods.insert(deal.goods.end(), prizes.begin(), prizes.end());
    for (const auto& [key, each] : Seasons())
        if (each == season) deal.round = key;
    return deal;
}

void BattlePassModel::BuyBack(const Season& season) {
    Sell(GetBuyBack(season), "battlePass");
}

std::optional<Deal> BattlePassModel::FindDeal(int shopId) const {
    if (shopId == GetBuyBackShopId()) return GetBuyBack(FindOfferedSeason({}));
    std::optional<Offer> offer = FindOffer(shopId);
    return offer ? std::optional(Deal{.shopId = shopId, .goods = offer->goods}) : std::nullopt;
}

// --- What was paid for

// A payment can be quicker than the schedule. It waits until there is a season for it, and the sheets that say what a
// pass is worth. The golden side of an ended one needs no season, if this device has noted what it brings.
bool BattlePassModel::CanDeliver(const Config::TableShop& row) {
    const bool isNoted = row.id == GetBuyBackShopId() && NotedDeal(row.id);
    return PackSeller::CanDeliver(row) && CanBePlayed() && (isNoted || !Seasons().IsEmpty());
}

bool BattlePassModel::IsPaymentDue() const {
    return std::ranges::any_of(GlobalConfigManager::GetTableShopByType(int(edition.product)), [](const auto* row) {
        return IAPManager::Instance().IsProductAlreadyOwned(row->product_id);
    });
}

// Says so of a payment that the store has called cancelled, too. A buy-back needs no season: it lists what it brings.
// Whoever has bought the golden side in the meantime gets that of the next season for a second pass.
bool BattlePassModel::IsPaymentExpected(const std::string& key, const Record& season) const {
    return std::ranges::any_of(GlobalConfigManager::GetTableShopByType(int(edition.product)), [&](const auto* row) {
        if (row->id == GetBuyBackShopId() || (season.isPurchase && row->id != GetUpgradeShopId())) return false;
        const std::optional<Deal> noted = NotedDeal(row->id);
        return noted && noted->round == key;
    });
}

// Returns the season in which the player went to pay, or else the one that runs.
BattlePassModel::Season BattlePassModel::FindSoldSeason(const std::string& sold) const {
    if (auto season = Seasons().Get(sold)) return season;
    auto running = Seasons().Get(StorageKey());
    return running ? running : (*std::prev(Seasons().end())).value;
}

// Returns the season whose golden side was paid for, or null if it has left the save. The server may have prolonged it
// meanwhile. Without a key, it is the last that has ended.
BattlePassModel::Season BattlePassModel::FindOfferedSeason(const std::string& sold) const {
    Season found;
    for (const auto& [key, season] : Seasons()) {
        const bool isOffered = sold.empty() ? IsOver(*season) : key == sold;
        if (isOffered && !season->isPurchase && IsSeen(*season)) found = season;
    }
    return found;
}

// A payment that was verified late must not take back what a better one has brought meanwhile.
void BattlePassModel::GrantPack(const Deal& deal) {
    if (deal.shopId == GetBuyBackShopId()) return GrantBuyBack(deal);
    const Season season = FindSoldSeason(deal.round);
    int bonus = 0;
    if (!season->isPurchase) season->purchaseTime = Now();
    season->isPurchase = true;
    season->isGetAllReward = false;  // if it has ended, there are golden prizes to tell of
    if (std::optional<Offer> offer = FindOffer(deal.shopId))
        season->buyType = std::max(int{season->buyType}, static_cast<int>(offer->type));
    if (IsUpgrade(deal.shopId)) {
        season->isUltimatePurchase = true;
        bonus = BattlePassActiveConfig().ultimateScoreMultiple;
        if (edition.upgrade == PassEdition::Upgrade::SkipsLevels)
            SkipLevels(*season, BattlePassActiveConfig().ultimateSkipStep);
    }
    ResList goods;
    for (const ResData& reward : deal.goods) {
        if (reward.id == Bonus) bonus = reward.count;
        if (reward.id == Points) season->activityScore += reward.count;
        if (reward.id == Points) season->isGoldPurchase = true;
        if (reward.id != Bonus && reward.id != Points) goods.push_back(reward);
    }
    season->scoreMultiple = std::max(int{season->scoreMultiple}, bonus);
    if (goods.empty()) {
        AnnounceCollected();
        Announce(edition.bus.purchase);
    } else {
        Give(goods, {.landed = {this, [this] { Announce(edition.bus.purchase); }},
                     .collected = {this, &BattlePassModel::AnnounceCollected}});
    }
    UpdateActivityState();  // the season may have ended meanwhile
}

// The second season's windows close with the purchase itself.
void BattlePassModel::AnnounceCollected() const {
    if (edition.number != 2) Announce(edition.bus.shopPanelClose);
}

// Pays what the golden side would have brought, after the energy that comes with it. What the end had paid before, but
// the player has not seen, is shown next. Whoever gets what another player has paid for gets what that one was shown.
void BattlePassModel::GrantBuyBack(const Deal& deal) {
    const Season season = deal.isOwn ? FindOfferedSeason(deal.round) : nullptr;
    ResList rewards = deal.goods;
    if (season) {
        season->isPurchase = true;
        season->isGetAllReward = IsOver(*season);
        rewards = {energyOfBuyBack};
        for (PassSide side : {PassSide::Normal, PassSide::Golden})
            for (const ResData& prize : TakeAll(*season, side)) rewards.push_back(prize);
    }
    GameBIManager::Instance().SendMergeEvent(rewards, Protocol::MERGE_CHANGE_REASON_BP_END);
    CommonRewardManager::Instance().PopCommonReward(AddUp(rewards), Grant::Bought, edition.event.endReason);
    ShowSettledPrizes(season);
    Announce(edition.bus.purchase);
}

// Goes up so many levels; each one that is left beyond the last is worth a box.
void BattlePassModel::SkipLevels(Record& season, int levels) {
    const auto& track = season.reward;
    if (levels < 1 || track.IsEmpty()) return;
    const int last = static_cast<int>(track.Count()) - 1, score = season.activityScore;
    int next = 0;
    while (next <= last && track[static_cast<size_t>(next)]->unlockScore < score) ++next;
    if (next > last) {
        season.activityScore += levels * season.loopRewardScore;
        return;
    }
    // The way to the next level is a level itself, unless the player stands exactly on it.
    const int steps = track[static_cast<size_t>(next)]->unlockScore == score ? levels : levels - 1;
    const int up = std::min(steps, last - next);
    season.activityScore = track[static_cast<size_t>(next + up)]->unlockScore + (steps - up) * season.loopRewardScore;
}

}
