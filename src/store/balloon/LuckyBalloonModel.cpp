#include "store/balloon/LuckyBalloonModel.h"

#include <algorithm>

#include "ads/rules/AdShorthands.h"
#include "ads/rules/AdSubSystem.h"
#include "ads/rules/ConsumeExtendManager.h"
#include "common/time/SavedTimes.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"
#include "config/merge/GameConfigManager.h"
#include "config/order/OrderConfigManager.h"
#include "game/economy/FunctionUnlock.h"
#include "game/economy/UserData.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/merge/model/MergeManager.h"
#include "game/orders/model/BaseOrderManager.h"
#include "game/rewards/CommonRewardManager.h"
#include "liveops/groups/AdOfferTables.h"
#include "liveops/groups/sheets/AdConfigExtendConfigManager.h"
#include "platform/core/Random.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Game.h"
#include "sdk/storage/records/Order.h"
#include "services/analytics/GameBIManager.h"
#include "services/player/CoolingTimeManager.h"
#include "store/balloon/UIPopupLuckyBalloonController.h"
#include "store/model/StoreModel.h"
#include "ui/popups/GuideState.h"

namespace Game {

namespace {

using Config::GlobalConfigManager;
using ItemCounts = LuckyBalloonModel::ItemCounts;

constexpr std::string_view BalloonVideo = ADConstDefine::RV_BALLOON;

template <class T>
std::optional<T> PickAny(const std::vector<T>& list) {
    if (list.empty()) return std::nullopt;
    return list[Random::Shared().Int(0, static_cast<int>(list.size()))];
}

// ---- What can be offered

void ResetPacksOnNewDay() {
    StorageBalloon& balloon = LuckyBalloonModel::Storage();
    if (CommonUtils::IsSameDayWithToday(balloon.lastShowTime)) return;
    balloon.payCount = 0;
    balloon.payShowCount = 0;
}

bool IsWithinPackLimits(const Ad::BalloonPack& pack) {
    const StorageBalloon& balloon = LuckyBalloonModel::Storage();
    return balloon.payShowCount <= pack.Max_times && balloon.payCount <= pack.Pay_times;
}

// Gems stand in for videos only once those are switched off or used up, not while one is merely loading.
bool CanOfferVideos() {
    auto& ads = AdSubSystem::Instance();
    if (LuckyBalloonModel::IsFailedWithinLimit()) return false;
    if (ads.CanPlayRV(BalloonVideo)) return true;
    return ConsumeExtendManager::CanShowConsumeExtend(AdConfigHandle::Instance().GetLuckBalloonData()) &&
           (ads.IsFailedByRvConfiged(BalloonVideo) || ads.IsFailedByRVWithinLimit(BalloonVideo));
}

// Returns the pack that takes the place of this item, or null.
const Ad::BalloonPack* ChoosePack(int itemId) {
    const auto packs = AdConfigHandle::Instance().GetBallPack();
    if (packs.empty()) return nullptr;
    const auto* item = Config::GameConfigManager::GetItemConfig(itemId);
    auto ofLine = std::ranges::find_if(packs, [item](auto* pack) { return item && pack->Merge_line == item->in_line; });
    const Ad::BalloonPack* pack = ofLine != packs.end() ? *ofLine : *PickAny(packs);
    const bool isItsTurn = LuckyBalloonModel::Storage().showCount % std::max(1, pack->Interval + 1) == 0;
    return !CanOfferVideos() || (isItsTurn && IsWithinPackLimits(*pack)) ? pack : nullptr;
}

Deal DealOf(const Ad::BalloonPack& pack) {
    return {.shopId = pack.ShopItem, .pack = pack.Id, .goods = BalloonOffer::OfPack(pack).rewards};
}

// ---- Which item helps

ItemCounts CountHeldItems() {
    constexpr auto board = MergeBoardEnum::Main;
    auto& merge = MergeManager::Instance();
    ItemCounts held = merge.GetMergeItemCounts(board);
    for (int i = 0; i < merge.GetBagCount(board); ++i)
        if (auto item = merge.GetBagItem(i, board)) ++held[item->id];
    for (int i = 0; i < merge.GetRewardCount(board); ++i)
        if (auto item = merge.GetRewardItem(i, board)) ++held[item->id];
    return held;
}

struct PriceRange {
    int lowest, highest;

    PriceRange Or(Field<Config::Ints> Ad::Common::*column) const {
        const Ad::Common* segment = Ad::Segment();
        if (!segment || (segment->*column).size() < 2) return *this;
        return {(segment->*column)[0], (segment->*column)[1]};
    }
};

// Picks among the lines that the open orders want. Lines whose order is covered already come second.
const TableMergeItem* PickForOrders(const ItemCounts& held, PriceRange prices, bool (*acceptsCount)(int)) {
    std::vector<const TableMergeItem*> wanted, satisfied;
    for (const OrderPtr& order : BaseOrderManager::ServableOrders()) {
        for (const ResData& need : ResData::FromLists(order->needItemIds.Copy(), order->needItemNums.Copy())) {
            const TableMergeLine* line = MergeConfigManager::GetMergeLine(need.id);
            if (!line) continue;
            for (int id : line->output) {
                const TableMergeItem* item = Config::GameConfigManager::GetItemConfig(id);
                if (item && item->price >= prices.lowest && item->price <= prices.highest && acceptsCount(held.Get(id)))
                    (held.Get(need.id) >= need.count ? satisfied : wanted).push_back(item);
            }
        }
    }
    return PickAny(wanted.empty() ? satisfied : wanted).value_or(nullptr);
}

StorageLuckBallRecord& UsesOfToday() {
    StorageLuckBallRecord& record = LuckyBalloonModel::StorageLuckBall();
    if (!CommonUtils::IsSameDayWithToday(record.lastPlayTime)) {
        record.playCount = 0;
        record.lastPlayTime = 0;
    }
    return record;
}

void CountUse() {
    StorageLuckBallRecord& record = UsesOfToday();
    ++record.playCount;
    record.lastPlayTime = Clock::DeviceMs();
}

}

BalloonOffer BalloonOffer::OfPack(const Ad::BalloonPack& pack) {
    return {ResData::FromLists(pack.Content, pack.Count), &pack};
}

bool BalloonOffer::IsPack(int packId) const {
    return pack && pack->Id == packId;
}

int BalloonOffer::VideosNeeded() const {
    int difficulty = 0;
    for (const ResData& reward : rewards)
        if (!UserData::IsResource(reward.id))
            difficulty += Config::OrderConfigManager::Instance().GetOrderItemDifficulty(reward.id) * reward.count;
    const int perVideo = GlobalConfigManager::GetNumValue("balloon_rv_price");
    const int videos = perVideo > 0 ? (difficulty + perVideo - 1) / perVideo : 1;
    return std::max(1, std::min(videos, GlobalConfigManager::GetNumValue("balloon_rv_max_count")));
}

LuckyBalloonModel::LuckyBalloonModel() : PackSeller({.product = eProductType::BallPack}) {}

StorageBalloon& LuckyBalloonModel::Storage() {
    return *SavedHome().balloon;
}

StorageLuckBallRecord& LuckyBalloonModel::StorageLuckBall() {
    return *SavedHome().luckBall;
}

// ---- Sending a balloon

bool LuckyBalloonModel::CanShowUI() {
    constexpr auto timed = CoolingTimeManager::CDType::LossTime;
    if (!FunctionUnlock::IsOpen(FuncUnlockType::Balloon) || GuideState::Get().IsShowingGuide()) return false;
    if (CoolingTimeManager::IsCooling(timed, BalloonVideo) || HasUnfinishedOffer()) return false;
    const auto pack = PickAny(AdConfigHandle::Instance().GetBallPack());
    if (pack) ResetPacksOnNewDay();
    if (!(pack && IsWithinPackLimits(**pack)) && !CanOfferVideos()) return false;
    CoolingTimeManager::UpdateCoolTime(timed, BalloonVideo, Clock::DeviceMs(),
                                       GlobalConfigManager::GetNumValue("ballon_cd") * int64_t{1000});
    return true;
}

bool LuckyBalloonModel::IsFailedWithinLimit() {
    const Ad::Common* segment = Ad::Segment();
    if (!segment) return false;
    return UsesOfToday().playCount >= segment->LuckyBalloonLimit ||
           (segment->BubbleRuleoutBalloon == 1 && MergeManager::Instance().HasBubble(MergeBoardEnum::Main));
}

std::optional<BalloonOffer> LuckyBalloonModel::Launch() {
    const ItemCounts held = CountHeldItems();
    const Ad::Common* segment = Ad::Segment();
    Log::Debug("Plan  气球当前common 分组 id {0}", AdConfigHandle::Instance().GetCommonID());
    std::optional<ResData> item = segment && segment->PlansVlalue == 1 ? Plan_S() : std::nullopt;
    if (!item) item = Plan_A(held);
    if (!item) item = Plan_C(held);
    if (!item) return std::nullopt;

    StorageBalloon& balloon = Storage();
    ResetPacksOnNewDay();
    const Ad::BalloonPack* pack = ChoosePack(item->id);
    const BalloonOffer offer = pack ? BalloonOffer::OfPack(*pack) : BalloonOffer{{*item}};
    if (pack) ++balloon.payShowCount;
    balloon.lastShowTime = APIManager::Instance().GetServerTime();
    ++balloon.showCount;

    if (offer.rewards.empty()) return std::nullopt;
    if (pack) return offer;
    const int videosLeft = AdSubSystem::Instance().GetRvLeftCount(BalloonVideo);
    Log::Debug("气球           所需广告次数{0}       剩余广告次数{1}", offer.VideosNeeded(), videosLeft);
    if (videosLeft < offer.VideosNeeded()) return std::nullopt;
    return offer;
}

std::optional<ResData> LuckyBalloonModel::Plan_S() {
    Log::Debug("Plan_S  进入{0}", AdConfigHandle::Instance().GetCommonID());
    const Ad::FlashSale* sale = StoreModel::Instance().GetCurFlashSaleConfig();
    if (!sale) return std::nullopt;
    ResList wanted;
    for (int id : sale->HardItem)
        if (BaseOrderManager::Instance().IsOrderRequirementItemStorage(id)) wanted.push_back({id, 1});
    const auto item = PickAny(wanted);
    if (item) Log::Debug("Plan_S  生成物品id{0}", item->id);
    return item;
}

std::optional<ResData> LuckyBalloonModel::Plan_A(const ItemCounts& held) {
    const auto prices = PriceRange{3, 16}.Or(&Ad::Common::LuckyBalloonValue1);
    const TableMergeItem* item = PickForOrders(held, prices, [](int count) { return count % 2 == 1; });
    if (!item) return std::nullopt;
    return ResData{item->id, 1};
}

std::optional<ResData> LuckyBalloonModel::Plan_C(const ItemCounts& held) {
    const auto prices = PriceRange{3, 12}.Or(&Ad::Common::LuckyBalloonValue2);
    const TableMergeItem* item = PickForOrders(held, prices, [](int) { return true; });
    if (!item) return std::nullopt;
    const Ad::Common* segment = Ad::Segment();
    const int budget = segment ? int(segment->LuckyBalloonPrice) : 12;
    return ResData{item->id, item->price > 0 ? std::max(1, budget / item->price) : 1};
}

// ---- Taking it for videos or gems. Every video counts against the day's limit.

bool LuckyBalloonModel::AddWatchRvCount(const BalloonOffer& offer) {
    StorageBalloon& balloon = Storage();
    if (balloon.watchRvCount == 0) {
        balloon.lastFirstWatchRvTime = Clock::DeviceMs();
        balloon.rvCatchReward.Clear();
        for (const ResData& reward : offer.rewards) balloon.rvCatchReward.TryAdd(reward.id, reward.count);
    }
    ++balloon.watchRvCount;
    CountUse();
    if (balloon.watchRvCount < offer.VideosNeeded()) return false;
    AddReward(offer);
    return true;
}

const Ad::ConsumeExtend* LuckyBalloonModel::GemAlternative() {
    return AdConfigHandle::Instance().GetConsumeExtendID(AdConfigHandle::Instance().GetLuckBalloonData());
}

bool LuckyBalloonModel::BuyWithGems(const BalloonOffer& offer, const Ad::ConsumeExtend& price) {
    const ResData cost{UserData::Diamond, price.ConsumeValue};
    if (!UserData::Instance().CanAfford(cost)) return false;
    UserData::Instance().ConsumeRes(cost, {Protocol::ITEM_CHANGE_REASON_BALLOON_GEMS});
    ConsumeExtendManager::ADConsumeRecord(int(price.Id));
    CountUse();
    AddReward(offer);
    return true;
}

void LuckyBalloonModel::AddReward(const BalloonOffer& offer) {
    DropUnfinishedOffer();
    GameBIManager::Instance().SendMergeEvent(offer.rewards, Protocol::MERGE_ITEM_CHANGE_BALLOON);
    CommonRewardManager::Instance().PopCommonReward(offer.rewards, Grant::Now, {});
}

// ---- The offer that waits for more videos

bool LuckyBalloonModel::HasUnfinishedOffer() {
    return Storage().lastFirstWatchRvTime > 0;
}

int64_t LuckyBalloonModel::UnfinishedTimeLeft() {
    if (!HasUnfinishedOffer()) return 0;
    CommonUtils::CapAtToday(Storage().lastFirstWatchRvTime);
    const int64_t duration = GlobalConfigManager::GetNumValue("balloon_rv_duration") * int64_t{1000};
    return std::max<int64_t>(0, Storage().lastFirstWatchRvTime + duration - Clock::DeviceMs());
}

BalloonOffer LuckyBalloonModel::UnfinishedOffer() {
    BalloonOffer offer;
    for (const auto& [id, count] : Storage().rvCatchReward) offer.rewards.push_back({id, count});
    return offer;
}

void LuckyBalloonModel::DropUnfinishedOffer() {
    Storage().lastFirstWatchRvTime = 0;
    Storage().watchRvCount = 0;
    Storage().rvCatchReward.Clear();
}

// ---- Packs

void LuckyBalloonModel::Purchase(const Ad::BalloonPack& pack) {
    Storage().shopID = int(pack.Id);
    Sell(DealOf(pack));
}

// An older version has noted in the save what the player went to pay for. That payment may still come.
std::optional<Deal> LuckyBalloonModel::FindDeal(int shopId) const {
    std::optional<Deal> deal;
    for (const Ad::BalloonPack& pack : AdConfigExtendConfigManager::Instance().BalloonPackList)
        if (pack.ShopItem == shopId && !deal) deal = DealOf(pack);
    if (const std::string noted = Storage().packContents.Get(shopId); !noted.empty()) {
        if (!deal) deal = Deal{.shopId = shopId};
        deal->goods = ResData::ParseList(noted);
    }
    return deal;
}

// The packs of a day are counted together.
std::string LuckyBalloonModel::CurrentRound() const {
    return std::to_string(Clock::NextLocalMidnight(Clock::DeviceMs()));
}

bool LuckyBalloonModel::PurchaseSuccess(const Deal& deal) {
    ++Storage().payCount;
    GrantPack(deal);
    return true;
}

// The balloon may have been paid for before midnight, or have lost its window since.
void LuckyBalloonModel::GrantPack(const Deal& deal) {
    if (deal.isOwn) UIPopupLuckyBalloonController::PurchaseSuccess(deal.pack);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_BALLOON_GAIN, std::to_string(deal.pack));
    PackSeller::GrantPack(deal);
    Storage().packContents.Remove(deal.shopId);
}

}
