#include "liveops/groups/AdConfigHandle.h"

#include "common/random/Choice.h"
#include "config/global/ShopTables.h"
#include "liveops/groups/AdLocalConfigHandle.h"
#include "liveops/groups/PayLevelModel.h"
#include "liveops/groups/UserGroupManager.h"
#include "liveops/groups/sheets/AdConfigExtendConfigManager.h"
#include "liveops/groups/sheets/AdConfigManager.h"
#include "liveops/groups/sheets/FindRow.h"
#include "platform/core/Letters.h"
#include "platform/core/Log.h"
#include "protocol/common.pb.h"
#include "sdk/storage/records/Ads.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/GiftPacks.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Shop.h"
#include "services/player/CoolingTimeManager.h"

namespace Game {

namespace {

template <class Row>
using Rows = AdConfigHandle::Rows<Row>;

enum RewardFormat { InTurn = 1, ByWeight = 2, InTurnThenByWeight = 3 };

template <class Row>
const Config::Table<Row>& AdSheet() {
    return AdConfigManager::Instance().GetConfig<Row>();
}

const AdConfigExtendConfigManager& Offers() {
    return AdConfigExtendConfigManager::Instance();
}

int LocalGroup() {
    return AdLocalConfigHandle::Storage().curGroup;
}

// One value is an inclusive maximum; two are a range without its upper end. A negative maximum admits any payment.
bool AdmitsPayment(const Config::Ints& range, float payment) {
    if (range.empty()) return false;
    if (range.size() == 1) return range[0] < 0 || payment <= static_cast<float>(range[0]);
    return static_cast<float>(range[0]) <= payment && (range[1] < 0 || payment < static_cast<float>(range[1]));
}

template <class Row>
Rows<Row> PlacementsOfGroup() {
    return AdSheet<Row>().Where([group = LocalGroup()](const Row& row) { return Ad::Contains(row.UserTypeId, group); });
}

template <class Row>
const Row* FindPlacement(std::string_view placeId, int platformGroup, int subUserGroup) {
    const int group = LocalGroup();
    for (const Row& row : AdSheet<Row>())
        if (row.PlaceId == placeId && Ad::Contains(row.UserTypeId, group) &&
            Ad::Contains(row.PlatformGroup, platformGroup) && Ad::Contains(row.SubUserGroup, subUserGroup))
            return &row;
    return nullptr;
}

int ColumnOr(const Ad::Common* segment, Field<int> Ad::Common::*column, int fallback) {
    return segment ? int(segment->*column) : fallback;
}

std::vector<Ad::Reward> RewardAt(const Ad::Bonus& bonus, int index) {
    auto at = static_cast<size_t>(index);
    if (index < 0 || at >= bonus.Rewardid.size() || at >= bonus.Num.size()) return {};
    return {{bonus.Rewardid[at], bonus.Num[at]}};
}

// What a button shows is what its video pays. So a reward is chosen when the one before it is paid, and noted for the
// day: by its place, or by that and the number of places if it was drawn. Each day begins anew.
std::vector<Ad::Reward> NextReward(const Ad::Bonus& bonus, AdConfigHandle::BonusIndex move) {
    constexpr auto daily = CoolingTimeManager::CDType::OtherDay;
    const int count = static_cast<int>(bonus.Rewardid.size());
    if (count == 0 || (bonus.RewardFormat == ByWeight && bonus.Weight.empty())) return {};
    auto after = [&](int place) {
        if (bonus.RewardFormat != ByWeight && place + 1 < count) return place + 1;
        if (bonus.RewardFormat == InTurn) return 0;
        return count + std::clamp(CommonUtils::RandomIndexByWeight(bonus.Weight), 0, count - 1);
    };
    const std::string key = "ADRewardKey_" + std::to_string(bonus.Id);
    auto& places = SavedHome().adData->adRewardIndex;
    int place = CoolingTimeManager::IsCooling(daily, key) ? places.Get(key) : -1;
    if (place < 0 || place >= 2 * count) place = after(-1);
    places.Set(key, move == AdConfigHandle::BonusIndex::Update ? after(place) : place);
    CoolingTimeManager::UpdateCoolTime(daily, key);
    return RewardAt(bonus, place % count);
}

// A player keeps the offer group that was first chosen for as long as the table carries it.
template <class Row>
int GroupOrDefault(const Config::Table<Row>& table, Field<int> Row::*column, int group, int segmentGroup) {
    return group != 0 && Ad::FindRow(table, column, group) ? group : segmentGroup;
}

}

// The player's segment.

int AdConfigHandle::GetPlatformGroup() const {
    const auto& common = SavedCommon();
    int inTheUs = common.platform == Protocol::PLATFORM_IOS ? 11 : 21;
    return EqualIgnoringCase(common.country, "US") ? inTheUs : inTheUs + 1;
}

Rows<Ad::Common> AdConfigHandle::GetAdCommons() const {
    return Ad::FindRows(AdSheet<Ad::Common>(), &Ad::Common::UserTypeId, LocalGroup());
}

const Ad::Common* AdConfigHandle::GetCommon() const {
    return GetCommon(UserGroupManager::Instance().SubUserGroup());
}

const Ad::Common* AdConfigHandle::GetCommon(int subUserGroup) const {
    const int group = LocalGroup();
    for (const Ad::Common& row : AdSheet<Ad::Common>())
        if (row.UserTypeId == group && Ad::Contains(row.SubUserGroup, subUserGroup) &&
            Ad::Contains(row.PlatformGroup, GetPlatformGroup()) &&
            AdmitsPayment(row.MaxpayGroup, SavedHome().payMaxAmount))
            return &row;
    return nullptr;
}

int AdConfigHandle::GetCommonID() const {
    return ColumnOr(GetCommon(), &Ad::Common::Id, 0);
}

const Ad::Common* AdConfigHandle::GetCommonById(int id) const {
    return AdSheet<Ad::Common>().Find(id);
}

const Ad::Common* AdConfigHandle::GetCommonByUserTypeId() const {
    return GetCommonByUserTypeId(LocalGroup());
}

const Ad::Common* AdConfigHandle::GetCommonByUserTypeId(int typeId) const {
    return Ad::FindRow(AdSheet<Ad::Common>(), &Ad::Common::UserTypeId, typeId);
}

const Ad::Global* AdConfigHandle::GetGlobal() const {
    return AdSheet<Ad::Global>().First();
}

// Placements.

Rows<Ad::RVAd> AdConfigHandle::GetRvAds() const {
    return PlacementsOfGroup<Ad::RVAd>();
}

const Ad::RVAd* AdConfigHandle::GetRvAd(int subUserGroup, std::string_view placeId) const {
    const auto* row = FindPlacement<Ad::RVAd>(placeId, GetPlatformGroup(), subUserGroup);
    if (!row) Log::Debug("GetRvAd  Failed  subUserGroup={0} placeId= {1}", subUserGroup, placeId);
    return row;
}

Rows<Ad::InterstitialAd> AdConfigHandle::GetInterstitialAds() const {
    return PlacementsOfGroup<Ad::InterstitialAd>();
}

const Ad::InterstitialAd* AdConfigHandle::GetInterstitialAd(int subUserGroup, std::string_view placeId) const {
    return FindPlacement<Ad::InterstitialAd>(placeId, GetPlatformGroup(), subUserGroup);
}

std::vector<Ad::Reward> AdConfigHandle::GetBonus(std::string_view placeId, BonusIndex index) const {
    const Ad::RVAd* row = GetRvAd(UserGroupManager::Instance().SubUserGroup(), placeId);
    if (!row) return {};
    return GetBonus(row->Bonus, index);
}

std::vector<Ad::Reward> AdConfigHandle::GetBonus(int id, BonusIndex index) const {
    const Ad::Bonus* bonus = AdSheet<Ad::Bonus>().Find(id);
    if (!bonus) return {};
    if (bonus->RewardFormat >= InTurn && bonus->RewardFormat <= InTurnThenByWeight) return NextReward(*bonus, index);
    std::vector<Ad::Reward> all;
    for (size_t i = 0; i < std::min(bonus->Rewardid.size(), bonus->Num.size()); ++i)
        all.push_back({bonus->Rewardid[i], bonus->Num[i]});
    return all;
}

// Values of the segment row.

int AdConfigHandle::GetRvSpeedUpFactor() const {
    return ColumnOr(GetCommon(), &Ad::Common::RvSpeedUpFactor, 1);
}
int AdConfigHandle::GetDailyRewardType() const {
    return ColumnOr(GetCommon(), &Ad::Common::DailyRewardType, 0);
}
int AdConfigHandle::GetLuckBalloonData() const {
    return ColumnOr(GetCommon(), &Ad::Common::LuckyBalloon, -1);
}
const std::vector<int>* AdConfigHandle::GetLuckBalloonResIds() const {
    const Ad::Common* segment = GetCommon();
    return segment ? &segment->LuckBalloonResIds : nullptr;
}
int AdConfigHandle::GetRvShopRefreshCd() const {
    constexpr int fewestHours = 24;
    return std::max(fewestHours, ColumnOr(GetCommon(), &Ad::Common::RvshopRefreshCD, 0));
}
int AdConfigHandle::GetMysteryGiftConsumeData() const {
    return ColumnOr(GetCommon(), &Ad::Common::MysteryGiftConsume, -1);
}
bool AdConfigHandle::IsAdGroup() const {
    return ColumnOr(GetCommon(), &Ad::Common::IsAdGroup, 0) == 1;
}
float AdConfigHandle::GetBalloonCheckTime() const {
    const Ad::Common* segment = GetCommon();
    if (segment)
        Log::Debug("segment {0} of group {1} checks for a balloon every {2} s", segment->Id, segment->UserTypeId,
                   segment->RvAdBalloonCd);
    return static_cast<float>(ColumnOr(segment, &Ad::Common::RvAdBalloonCd, 120));
}

// The video shop.

int AdConfigHandle::GetDailyRvShowModel() const {
    int list = SavedHome().adData->curRVShopListID;
    return list == 101 || list == 102 ? 1 : 0;
}

const Ad::RVshopList* AdConfigHandle::GetRvShop() const {
    const Ad::Common* segment = GetCommon();
    return segment ? Offers().RVshopListList.Find(segment->RvshopList) : nullptr;
}

const Ad::RVshopList* AdConfigHandle::GetRvShopListByID(int shopId) const {
    return GetCommon() ? Offers().RVshopListList.Find(shopId) : nullptr;
}

Rows<Ad::RVshopList> AdConfigHandle::GetRvShopListByGroup(int group) const {
    if (!GetCommon()) return {};
    return Ad::FindRows(Offers().RVshopListList, &Ad::RVshopList::Group, group);
}

const Ad::RVshopResource* AdConfigHandle::GetRVshopResource(int id) const {
    return Offers().RVshopResourceList.Find(id);
}

const Config::Table<Ad::RvShopPriceRules>& AdConfigHandle::GetRvShopPriceRules() const {
    return Offers().RvShopPriceRulesList;
}

const Ad::RvShopPrice* AdConfigHandle::GetRvShopPrice() const {
    const auto* level = PayLevelModel::Instance().GetCurPayLevelConfig();
    return level ? Offers().RvShopPriceList.Find(level->rvshopList2) : nullptr;
}

// The store's shelves.

Rows<Ad::FlashSale> AdConfigHandle::GetFlashSales(int flashSaleGroup) const {
    const Ad::Common* segment = GetCommon();
    if (!segment) return {};
    const auto& sales = Offers().FlashSaleList;
    return Ad::FindRows(sales, &Ad::FlashSale::GroupId,
                        GroupOrDefault(sales, &Ad::FlashSale::GroupId, flashSaleGroup, segment->FlashSale));
}

const Ad::FlashSale* AdConfigHandle::GetFlashSaleByID(int id) {
    const Ad::Common* segment = GetCommon();
    const auto& sales = Offers().FlashSaleList;
    if (!segment || sales.IsEmpty()) return nullptr;
    auto& group = SavedHome().flashSale->curConfigGroup;
    group = GroupOrDefault(sales, &Ad::FlashSale::GroupId, group, segment->FlashSale);
    for (const Ad::FlashSale& sale : sales)
        if (sale.Id == id && sale.GroupId == group.Get()) return &sale;
    return nullptr;
}

const Ad::PigSale* AdConfigHandle::GetPigSale() const {
    const Ad::Common* segment = GetCommon();
    return segment ? Ad::FindRow(Offers().PigSaleList, &Ad::PigSale::GroupId, segment->FlashSale) : nullptr;
}

Rows<Ad::EnergyShop> AdConfigHandle::GetEnergyShops() const {
    const Ad::Common* segment = GetCommon();
    if (!segment) return {};
    return Ad::FindRows(Offers().EnergyShopList, &Ad::EnergyShop::RvGroup, segment->DilayShop);
}

const Ad::DailyFreeShop* AdConfigHandle::GetDailyFreeShop() const {
    const Ad::Common* segment = GetCommon();
    return segment ? Ad::FindRow(Offers().DailyFreeShopList, &Ad::DailyFreeShop::RvGroup, segment->DailyFree) : nullptr;
}

// Packs and other offers.

const Ad::BuyResource* AdConfigHandle::GetBuyResource(int id) const {
    return Offers().BuyResourceList.Find(id);
}

const Ad::Production* AdConfigHandle::GetProduction() const {
    const Ad::Common* segment = GetCommon();
    return segment ? Offers().ProductionList.Find(segment->Production) : nullptr;
}

const Ad::ConsumeExtend* AdConfigHandle::GetConsumeExtendID(int id) const {
    return GetCommon() ? Offers().ConsumeExtendList.Find(id) : nullptr;
}

const Ad::PigBank* AdConfigHandle::GetPigBank(int id) const {
    return Offers().PigBankList.Find(id);
}

Rows<Ad::BalloonPack> AdConfigHandle::GetBallPack() const {
    const auto* level = PayLevelModel::Instance().GetCurPayLevelConfig();
    if (!level) return {};
    return Ad::FindRows(Offers().BalloonPackList, &Ad::BalloonPack::Groupid, level->balloonPack);
}

const Ad::BalloonPack* AdConfigHandle::GetBallPack(int id) const {
    return Offers().BalloonPackList.Find(id);
}

Rows<Ad::IceBreakPack> AdConfigHandle::GetIceBreakPacks() {
    const Ad::Common* segment = GetCommon();
    const auto& packs = Offers().IceBreakPackList;
    if (!segment || packs.IsEmpty()) return {};
    auto& group = SavedHome().iceBreakPackData->curConfigGroup;
    group = GroupOrDefault(packs, &Ad::IceBreakPack::RvGroup, group, segment->PackData);
    return Ad::FindRows(packs, &Ad::IceBreakPack::RvGroup, group);
}

const Config::Table<Ad::IceBreakPack>& AdConfigHandle::GetIceBreakRemoveAdsPacks() const {
    return Offers().IceBreakPackList;
}

const Ad::IceBreakPack* AdConfigHandle::GetIceBreakPackByShopID(int shopID) {
    for (const Ad::IceBreakPack* pack : GetIceBreakPacks())
        if (pack->ShopItem == shopID) return pack;
    return nullptr;
}

const Ad::IceBreakPack* AdConfigHandle::GetIceBreakPackRemoveAdsByShopID(int shopID) const {
    return Ad::FindRow(Offers().IceBreakPackList, &Ad::IceBreakPack::ShopItem, shopID);
}

const Ad::MysteryGift* AdConfigHandle::GetMysteryGift() const {
    const Ad::Common* segment = GetCommon();
    return segment ? Ad::FindRow(Offers().MysteryGiftList, &Ad::MysteryGift::RvGroup, segment->MysteryGift) : nullptr;
}

}

template class Framework::Singleton<Game::AdConfigHandle>;
