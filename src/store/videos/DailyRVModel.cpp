#include "store/videos/DailyRVModel.h"

#include "common/events/EventEnum.h"
#include "common/time/SavedTimes.h"
#include "config/global/ShopTables.h"
#include "framework/SceneFsm.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/FunctionUnlock.h"
#include "game/economy/UserData.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/UIPopupRewardController.h"
#include "liveops/groups/ADConstDefine.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdOfferTables.h"
#include "liveops/groups/AdTables.h"
#include "liveops/groups/sheets/AdConfigExtendConfigManager.h"
#include "platform/assets/Assets.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Ads.h"
#include "services/analytics/GameBIManager.h"
#include "services/player/CoolingTimeManager.h"
#include "store/model/ShopShorthands.h"
#include "store/model/StoreModel.h"

namespace Game {

namespace {

constexpr auto popUpPause = CoolingTimeManager::CDType::LossTime;

StorageAdData& VideoShopRecord() {
    return *SavedHome().adData;
}

// Without a title the window has the usual one of the reason.
void GrantItem(int itemId, const ResList& rewards, Protocol::ItemChangeReason why, Callback<> shown = {},
               std::string_view title = {}) {
    for (const ResData& reward : rewards)
        if (!UserData::IsResource(reward.id))
            GameBIManager::Instance().SendMergeEvent({.MergeEventType = Protocol::MERGE_CHANGE_REASON_RVSHOP_ITEM_GET,
                                                      .itemAId = reward.id,
                                                      .isChange = true});
    UserData::Reason reason = why;
    reason.data2 = ADConstDefine::RV_TV_REWARD;
    reason.data3 = std::to_string(itemId);
    const bool isBought = why == Protocol::ITEM_CHANGE_REASON_IAP;
    auto* window = CommonRewardManager::Instance().PopCommonReward(rewards, isBought ? Grant::Bought : Grant::Now,
                                                                   reason, std::move(shown), {}, title);
    if (window && !isBought) window->ShowInPassing();
}

// Only a video is thanked for.
std::string_view TitleOf(const DailyRVModel::Item& item) {
    return item.ConsumeType == DailyRVModel::Video  ? std::string_view()
           : item.ConsumeType == DailyRVModel::Free ? "UI_reward_treat"
                                                    : "UI_reward_bought";
}

bool IsSoldAs(const DailyRVModel::Item& item, int shopId) {
    return item.ConsumeType == DailyRVModel::Purchase && item.ConsumeAmount == shopId;
}

}

DailyRVModel::DailyRVModel() : PackSeller({.product = eProductType::RvShop}) {}

// ---- Starting lists

void DailyRVModel::LevelPassed4RVShop() {
    if (!IsRVShopInCd() && FunctionUnlock::IsOpen(FuncUnlockType::DailyRv) && !GetCurRVShopList().empty())
        RefreshRVShopList();
}

void DailyRVModel::UpdateRVShopState() {
    CommonUtils::CapAtToday(VideoShopRecord().rVShopOpenTime);
    if (IsRVShopInCd() && Clock::DeviceMs() >= Clock::NextLocalMidnight(VideoShopRecord().rVShopOpenTime))
        RefreshRVShopList();
}

void DailyRVModel::RefreshRVShopList() {
    const Ad::RvShopPrice* tiers = AdConfigHandle::Instance().GetRvShopPrice();
    if (!tiers || tiers->Groupid.empty()) return;
    StorageAdData& shop = VideoShopRecord();
    const Ad::RvShopPriceRules* rule = MatchPriceRules();
    if (!shop.isInit) {
        shop.currentPrice = tiers->Start_price;
        shop.isInit = true;
    }
    if (rule) {
        int lastTier = static_cast<int>(tiers->Groupid.size()) - 1;
        shop.currentPrice = std::clamp<int>(shop.currentPrice + rule->Price_change, 0, lastTier);
        shop.unPayDays = 0;
        shop.payTime = 0;
        shop.lastPriceChange = rule->Price_change;
    }

    shop.curRVShopListIndex = 0;
    shop.rVShopOpenTime = Clock::DeviceMs();
    shop.lastRVShopPopupTime = 0;
    shop.curRVShopGotRecord.Clear();
    shop.gotShopItem.Clear();
    const Ad::RVshopList* list = GetRvShopList();
    shop.curRVShopListID = list ? int(list->Id) : 0;
    CoolingTimeManager::RemoveCooling(popUpPause, ADConstDefine::RV_TV_REWARD);
    EventEnum::M3_RV_SHOP_REFRESH.Post();
}

// Counts the list that ends, then looks for the rule that fits the counts.
const Ad::RvShopPriceRules* DailyRVModel::MatchPriceRules() {
    StorageAdData& shop = VideoShopRecord();
    bool hasPaid = !shop.gotShopItem.IsEmpty();
    if (hasPaid) {
        shop.unPayDays = 0;
        ++shop.payTime;
    } else if (shop.isInit)
        ++shop.unPayDays;

    for (const Ad::RvShopPriceRules& rule : AdConfigHandle::Instance().GetRvShopPriceRules()) {
        if (rule.Last_price_change != shop.lastPriceChange.Get() || rule.Is_pay_last_show != int(hasPaid)) continue;
        if (rule.Pay_times > 0 && rule.Pay_times != shop.payTime.Get()) continue;
        if (rule.Unpay_show_days != shop.unPayDays.Get()) continue;
        Log::Info("------DailyRv-----匹配到 Rules{0}", rule.Id);
        return &rule;
    }
    return nullptr;
}

const Ad::RVshopList* DailyRVModel::GetRvShopList() {
    const Ad::RvShopPrice* tiers = AdConfigHandle::Instance().GetRvShopPrice();
    if (!tiers || tiers->Groupid.empty()) return AdConfigExtendConfigManager::Instance().RVshopListList.First();
    auto& tier = VideoShopRecord().currentPrice;
    if (static_cast<size_t>(tier.Get()) >= tiers->Groupid.size()) tier = 0;
    const auto lists = AdConfigHandle::Instance().GetRvShopListByGroup(tiers->Groupid[static_cast<size_t>(tier.Get())]);
    for (const Ad::RVshopList* list : lists)
        if (list->Level >= ExperenceModel::Instance().GetLevel()) return list;
    return lists.empty() ? nullptr : lists.back();
}

// ---- The running list

std::vector<const DailyRVModel::Item*> DailyRVModel::GetCurRVShopList() {
    const AdConfigHandle& config = AdConfigHandle::Instance();
    const Ad::RVshopList* list = config.GetRvShopListByID(VideoShopRecord().curRVShopListID);
    if (!list) list = GetRvShopList();
    std::vector<const Item*> items;
    if (!list) return items;
    for (int id : list->List)
        if (const Item* item = config.GetRVshopResource(id))
            items.push_back(item);
        else if (missingItems.insert(id).second)
            Log::Warning("video shop item {0} is left out: it has no row", id);
    return items;
}

int DailyRVModel::CurRvShopElementIdx() const {
    return VideoShopRecord().curRVShopListIndex;
}

bool DailyRVModel::IsRVShopInCd() const {
    return VideoShopRecord().curRVShopListID > 0;
}

bool DailyRVModel::HasGotInCurRVShopList(int index) const {
    return VideoShopRecord().curRVShopGotRecord.Contains(index);
}

SpritePtr DailyRVModel::GetCurRVShopListItemImg() {
    if (const Item* item = CurrentTicket().item) return Assets::FindSprite("CoomonAtlas", item->Icon);
    Log::Error("GetCurRVShopListItemImg out of range index {0} len {1} by list {2}", CurRvShopElementIdx(),
               GetCurRVShopList().size(), VideoShopRecord().curRVShopListID);
    return nullptr;
}

std::string DailyRVModel::GetCurRVShopListRestTimeString() const {
    int64_t left = Clock::NextLocalMidnight(VideoShopRecord().rVShopOpenTime) - Clock::DeviceMs();
    if (left <= 0) return "00m00s";
    return Format("{0:D2}:{1:D2}:{2:D2}", left / 3'600'000 % 24, left / 60'000 % 60, left / 1000 % 60);
}

bool DailyRVModel::IsNoConstrainRV(std::string_view placement) {
    return placement == ADConstDefine::RV_TV_REWARD;
}

// ---- Taking items

DailyRVModel::Ticket DailyRVModel::CurrentTicket() {
    const auto items = GetCurRVShopList();
    int index = CurRvShopElementIdx();
    const Item* item = static_cast<size_t>(index) < items.size() ? items[static_cast<size_t>(index)] : nullptr;
    return {item, index, VideoShopRecord().rVShopOpenTime};
}

ResList DailyRVModel::RewardsOf(const Item& item) {
    return ResData::FromLists(item.RewardID, item.Amount);
}

void DailyRVModel::Earn(const Ticket& ticket, Callback<> shown) {
    Finish(ticket);
    GrantItem(ticket.item->Id, RewardsOf(*ticket.item), Protocol::ITEM_CHANGE_REASON_RVSHOP_GET, std::move(shown),
              TitleOf(*ticket.item));
}

void DailyRVModel::Finish(const Ticket& ticket) {
    if (ticket.listOpenTime == VideoShopRecord().rVShopOpenTime) RVShopFinishItem(ticket.index);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_RVSHOP_REWARDS, std::to_string(ticket.item->Id),
                                            std::to_string(ticket.item->ConsumeType));
    EventEnum::RV_SHOP_DATA_CHANGE.Post();
}

bool DailyRVModel::RVShopFinishItem(int index) {
    StorageAdData& shop = VideoShopRecord();
    if (index > 0 && shop.curRVShopGotRecord.IsEmpty()) return false;
    shop.curRVShopGotRecord.Add(index);
    shop.curRVShopListIndex = index + 1;
    return !IsLastIndexInCurRVShopList(index);
}

Deal DailyRVModel::DealOf(const Item& item) {
    return {.shopId = item.ConsumeAmount, .pack = item.Id, .goods = RewardsOf(item)};
}

std::optional<Deal> DailyRVModel::FindDeal(int shopId) const {
    for (const Item& item : AdConfigExtendConfigManager::Instance().RVshopResourceList)
        if (IsSoldAs(item, shopId)) return DealOf(item);
    return {};
}

std::string DailyRVModel::CurrentRound() const {
    return std::to_string(VideoShopRecord().rVShopOpenTime);
}

bool DailyRVModel::PurchaseSuccess(const Deal& deal) {
    const Ticket current = CurrentTicket();
    if (!IsRVShopInCd() || !current.item || !IsSoldAs(*current.item, deal.shopId)) return false;
    VideoShopRecord().gotShopItem.Add(current.index);
    Finish(current);
    EventEnum::RV_SHOP_PURCHASE.Post(deal.shopId);
    GrantPack(deal);
    return true;
}

void DailyRVModel::GrantPack(const Deal& deal) {
    GrantItem(deal.pack, deal.goods, Protocol::ITEM_CHANGE_REASON_IAP);
}

bool DailyRVModel::Time2PopUpRVShop() {
    if (!SceneFsm::IsAtHome()) return false;
    if (!FunctionUnlock::IsOpen(FuncUnlockType::DailyRv) || !IsRVShopOpen()) return false;
    if (!AdConfigHandle::Instance().GetCommon()) return false;
    if (CoolingTimeManager::IsCooling(popUpPause, ADConstDefine::RV_TV_REWARD)) return false;
    PausePopUps();
    return true;
}

void DailyRVModel::PausePopUps() {
    if (const Ad::Common* segment = AdConfigHandle::Instance().GetCommon())
        CoolingTimeManager::UpdateCoolTime(popUpPause, ADConstDefine::RV_TV_REWARD, Clock::DeviceMs(),
                                           int64_t{segment->RvshopCD} * 1000);
}

}

template class Framework::Manager<Game::DailyRVModel>;
