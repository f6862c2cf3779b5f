#include "game/economy/BuyResourceManager.h"

#include <algorithm>
#include <array>

#include "common/events/EventEnum.h"
#include "config/global/ShopTables.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdTables.h"
#include "liveops/groups/sheets/AdConfigExtendConfigManager.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Shop.h"

namespace Game {

namespace {

// The day's offers of one resource, step by step.
struct OfferLadder {
    int resId;
    const Config::Ints &shopIds, &amounts;
    const std::vector<std::string>& icons;
};

std::array<OfferLadder, 3> LaddersOf(const Ad::BuyResource& row) {
    return {{{UserData::Coin, row.CoinGroup, row.CoinReward, row.CoinIcons},
             {UserData::Diamond, row.DiamondGroup, row.DiamondRward, row.DiamondIcons},
             {UserData::Energy, row.EnergyGroup, row.EnergyReward, row.EnergyIcons}}};
}

// The last step repeats.
template <class T>
const T& AtStep(const std::vector<T>& list, size_t step) {
    return list[std::min(step, list.size() - 1)];
}

}

bool BuyResourceManager::TryShowBuyResource(int resId, const std::string& source, const std::string& /*data*/,
                                            const std::string& storeSource) {
    if (EnergyEntrance* energy = EnergyEntrance::Find(); energy && resId == UserData::Energy) {
        energy->Open(source);
        return true;
    }
    if (StoreEntrance* store = StoreEntrance::Find(); store && resId == UserData::Diamond) {
        store->Open(storeSource, ShopPlace::Gem);
        return true;
    }
    return false;
}

// ---- The offer

bool BuyResourceManager::CanShowBuyResource(int resId, const std::string& source, const std::string& data,
                                            const std::string& storeSource) {
    // A day that would end after the next midnight began while the clock was ahead.
    int64_t dayEnd = GetPopUpTime(resId);
    if (dayEnd < Utils::TotalSeconds() || dayEnd > Utils::GetTomorrowTimestamp()) InitResData(resId);
    StoreEntrance* store = StoreEntrance::Find();
    if (!store || SavedHome().buyResource->buyResourcesId < 1 || IsCloseResView(resId)) return false;
    store->OpenOffer({resId, source, data, storeSource});
    return true;
}

const Ad::BuyResource* BuyResourceManager::GetBuyResource() const {
    int id = SavedHome().buyResource->buyResourcesId;
    return id < 1 ? nullptr : AdConfigHandle::Instance().GetBuyResource(id);
}

std::optional<BuyResourceManager::Offer> BuyResourceManager::GetBuyResourceData(int resId) const {
    const Ad::BuyResource* row = GetBuyResource();
    if (!row) return std::nullopt;
    auto step = static_cast<size_t>(GetResIndex(resId));
    for (const OfferLadder& ladder : LaddersOf(*row))
        if (ladder.resId == resId && !ladder.shopIds.empty() && !ladder.amounts.empty() && !ladder.icons.empty())
            return Offer{AtStep(ladder.shopIds, step), AtStep(ladder.amounts, step), AtStep(ladder.icons, step)};
    return std::nullopt;
}

std::optional<ResData> BuyResourceManager::FindRewardByShopId(int shopId, const Ad::BuyResource& row) {
    for (const OfferLadder& ladder : LaddersOf(row)) {
        auto step = static_cast<size_t>(std::ranges::find(ladder.shopIds, shopId) - ladder.shopIds.begin());
        if (step < ladder.shopIds.size() && !ladder.amounts.empty())
            return ResData{ladder.resId, AtStep(ladder.amounts, step)};
    }
    return std::nullopt;
}

// A purchase may arrive when another row is in force, or none.
std::optional<ResData> BuyResourceManager::FindReward(const Config::TableShop& config) const {
    if (const Ad::BuyResource* row = GetBuyResource())
        if (auto reward = FindRewardByShopId(config.id, *row)) return reward;
    for (const Ad::BuyResource& row : AdConfigExtendConfigManager::Instance().BuyResourceList)
        if (auto reward = FindRewardByShopId(config.id, row)) return reward;
    return std::nullopt;
}

void BuyResourceManager::PurchaseSuccess(const Config::TableShop& config) {
    const auto reward = FindReward(config);
    if (!reward) return;
    UserData::Reason reason = Protocol::ITEM_CHANGE_REASON_RESCURC_POP_BUY;
    reason.data1 = std::to_string(config.id);
    EventEnum::BUYSOURCES_PURCHASE.Post(config.id);
    CommonRewardManager::Instance().PopCommonReward({*reward}, Grant::Now, reason);
    AddResIndex(reward->id);
    SetResCloseData(reward->id, /*isClose=*/false);
}

// ---- The offer's record

void BuyResourceManager::InitResData(int resId) {
    const Ad::Common* segment = AdConfigHandle::Instance().GetCommon();
    SavedHome().buyResource->buyResourcesId = segment ? int(segment->BuyResource) : 0;
    SetResCloseData(resId, /*isClose=*/false);
    SetPopUpData(resId, Utils::GetTomorrowTimestamp());
    SetIndexData(resId, 0);
}

int64_t BuyResourceManager::GetPopUpTime(int resId) const {
    return SavedHome().buyResource->popupResTime.Get(resId);
}

void BuyResourceManager::SetPopUpData(int resId, int64_t time) {
    SavedHome().buyResource->popupResTime.Set(resId, time);
}

bool BuyResourceManager::IsCloseResView(int resId) const {
    return SavedHome().buyResource->isCloseResView.Get(resId);
}

void BuyResourceManager::SetResCloseData(int resId, bool isClose) {
    SavedHome().buyResource->isCloseResView.Set(resId, isClose);
}

int BuyResourceManager::GetResIndex(int resId) const {
    return SavedHome().buyResource->buyResIndex.Get(resId);
}

void BuyResourceManager::SetIndexData(int resId, int index) {
    SavedHome().buyResource->buyResIndex.Set(resId, index);
}

}

template class Framework::Singleton<Game::BuyResourceManager>;
