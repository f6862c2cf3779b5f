#include "events/offers/card_bundle/CardPackModel.h"

#include "events/kit/model/EventPopUps.h"
#include "game/economy/RewardExchange.h"
#include "liveops/groups/AdTables.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

namespace {

constexpr std::string_view BundleCoolTimeKey = "CardPackCoolTimeKey";

}

CardPackModel::CardPackModel()
    : OfferModel({.key = "card_bundle",
                  .type = "OPS_EVENT_TYPE_CARD_PACK",
                  .unlock = FuncUnlockType::CardPack,
                  .loadSheets = LoadSheets<Config::CardPackConfigManager>,
                  .group = &Ad::Common::CardPackGroup},
                 {.product = eProductType::CardPack,
                  .reason = Protocol::ITEM_CHANGE_REASON_CARDGIFT_GET,
                  .mergeEvent = Protocol::MERGE_CHANGE_REASON_CARDGIFT_GET},
                 &StorageHome::cardPack) {}

int CardPackModel::GetGroupId() const {
    constexpr int unknown = 0;
    if (Storage().groupId < 1) Storage().groupId = PlayerGroup(unknown);
    return Storage().groupId;
}

// Without an album its cards would turn into something else, so nobody is asked to pay for them.
bool CardPackModel::HasPacks() const {
    const Config::CardPackConfig* pack = Storage().isBuy ? nullptr : Pack();
    return pack && WhatArrives(pack->Rewards()) == pack->Rewards();
}

bool CardPackModel::CanShowUI() const {
    return IsOnOffer() && PopUpDaily(BundleCoolTimeKey, UINameConst::UIPopupCardPack);
}

// The groups may share a shop row. The player's own bundle comes first.
std::optional<Deal> CardPackModel::FindDeal(int shopId) const {
    if (const Config::CardPackConfig* own = Pack(); own && own->ShopId == shopId) return own->AsDeal();
    for (const Config::CardPackConfig& pack : Config::CardPackConfigManager::Instance().CardPackConfigList)
        if (pack.ShopId == shopId) return pack.AsDeal();
    return {};
}

bool CardPackModel::PurchaseSuccess(const Deal& deal) {
    GrantPack(deal);
    return true;
}

// A bundle that the player paid for in an earlier run is the only one, too.
void CardPackModel::GrantPack(const Deal& deal) {
    if (deal.isOwn) Storage().isBuy = true;
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_CARDGIFT_SUCCESS, std::to_string(deal.pack));
    if (!deal.goods.empty()) return GiveAndClose(deal.goods);
    CARD_PACK_PURCHASE_REFRESH.Post();
    PackSeller::GrantPack(deal);
}

// Nothing is left to buy, so the window closes after the rewards.
void CardPackModel::GiveAndClose(const ResList& goods) const {
    Give(goods, {.landed = [] { CARD_PACK_PURCHASE_REFRESH.Post(); }});
}

void CardPackModel::DebugReset() {
    StorageBase::Clear(Storage());
    ForgetDailyPopUp(BundleCoolTimeKey);
}

}
