#include "game/economy/UserData.h"

#include <algorithm>
#include <unordered_map>
#include <utility>
#include <vector>

#include "common/events/EventEnum.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/ItemTables.h"
#include "config/merge/GameConfigManager.h"
#include "framework/Registry.h"
#include "framework/Singleton.h"
#include "game/economy/EnergyModel.h"
#include "game/economy/TaskProgress.h"
#include "game/merge/model/MergeConfigManager.h"
#include "game/merge/model/MergeManager.h"
#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/StorageCurrency.h"
#include "sdk/storage/records/Game.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"

namespace Game {
namespace {

// Finds the first owner of an id among the hub's own rows and then the features'. Rows are only ever appended.
class ResourceOwnerIndex : public Singleton<ResourceOwnerIndex> {
public:
    const ResourceOwner* Find(int id, const std::vector<ResourceOwner>& own) {
        const std::vector<ResourceOwner>& others = Registry<ResourceOwner>::All();
        auto row = [&](size_t place) { return place < own.size() ? &own[place] : &others[place - own.size()]; };
        if (const size_t count = own.size() + others.size(); std::exchange(indexed, count) != count) {
            places.clear();
            for (size_t place = 0; place < count; ++place)
                for (int owned : row(place)->ids) places.try_emplace(owned, place);
        }
        auto found = places.find(id);
        return found == places.end() ? nullptr : row(found->second);
    }

private:
    std::unordered_map<int, size_t> places;
    size_t indexed = 0;
};

using Config::GameConfigManager;
using Config::GlobalConfigManager;

constexpr struct {
    int first, last;
} resourceIds[] = {
    {-1, -1},   {90, 93},   {101, 102}, {104, 105}, {201, 202}, {301, 301}, {501, 501}, {601, 601}, {701, 702},
    {801, 801}, {810, 812}, {903, 905}, {911, 920}, {923, 925}, {930, 937}, {940, 942}, {950, 954}, {961, 965},
};
constexpr int roomNodeItem = 50;  // an item type: a place in a room, not something for the board

int Sum(int a, int b) {
    return ToWhole(double(a) + b);
}

}

bool UserData::IsResource(int id) {
    return std::ranges::any_of(resourceIds, [id](auto& range) { return range.first <= id && id <= range.last; });
}

UserData::UserData() {
    for (int id : {Diamond, Coin}) {
        auto get = [id] {
            auto currency = SavedHome().currency.Get(GetCurrencyKey(id));
            return currency ? currency->GetValue() : 0;
        };
        auto add = [](int changed, int count, auto&) {
            auto& currency = *SavedHome().currency.GetOrAdd(GetCurrencyKey(changed));
            currency.SetValue(Sum(currency.GetValue(), count));
        };
        ownResources.push_back(
            {.ids = {id}, .get = Unowned(get), .add = add, .grants = ResourceOwner::Grants::HubTellsAfter});
    }
    ownResources.push_back(
        {.ids = {Exp},
         .get = [] { return SavedHome().exp.Get(); },
         .add = [](int, int count, auto&) { SavedHome().exp = std::max(0, Sum(SavedHome().exp, count)); },
         .grants = ResourceOwner::Grants::HubTellsAfter});
    ownResources.push_back({.ids = {Energy},
                            .get = [] { return EnergyModel::Instance().EnergyNumber(); },
                            .add =
                                [](int, int count, auto&) {
                                    EnergyModel& energy = EnergyModel::Instance();
                                    energy.SetEnergy(std::max(0, Sum(energy.EnergyNumber(), count)));
                                }});
    ownResources.push_back(
        {.ids = {Infinity_Energy},
         .get = [] { return ToWhole(double(EnergyModel::Instance().EnergyUnlimitedLeftTime())); },
         .add = [](int, int seconds,
                   auto& reason) { EnergyModel::Instance().AddEnergyUnlimitedTime(seconds * int64_t{1000}, reason); }});
    ownResources.push_back(
        {.ids = {RaceWin, MoleRaceWin}, .add = [](int, int, auto&) {}});  // shown as a reward, and nothing more
}

const ResourceOwner* UserData::OwnerOf(int id) const {
    return ResourceOwnerIndex::Instance().Find(id, ownResources);
}

int UserData::GetRes(int id) const {
    const ResourceOwner* owner = OwnerOf(id);
    return owner && owner->get ? owner->get() : SavedHome().bag.Get(id);
}

bool UserData::CanAfford(int id, int count, int& needCount) const {
    needCount = std::max(0, Sum(count, -GetRes(id)));
    return needCount == 0;
}

bool UserData::CanAfford(const ResList& costs) const {
    return std::ranges::all_of(costs, [this](const ResData& cost) { return CanAfford(cost); });
}

void UserData::AddRes(int id, int count, const Reason& reason, ResOptions options) {
    if (!IsResource(id)) return AddMergeItem(id, count);
    AddResource(id, count, reason);
    EventEnum::UserDataUpdate.Post(id);
    if (options.isIgnore) return;
    if (id == Coin || id == RecoverCoinStar) {
        coinsEarned.Raise(id, count);
        (id == Coin ? EventEnum::AddCoin : EventEnum::AddRecoverCoinStar).Raise(count, reason);
    }
    EventEnum::AddRes.Post(id, count);
}

void UserData::AddRes(const ResList& list, const Reason& reason, ResOptions options) {
    for (const ResData& res : list) AddRes(res, reason, options);
}

void UserData::AddResource(int id, int count, const Reason& reason) {
    if (id == Energy) {
        EnergyModel::Instance().AddEnergy(count, reason);
        return;
    }
    const ResourceOwner* owner = OwnerOf(id);
    if (!owner || owner->grants == ResourceOwner::Grants::HubTellsAfter) return Change(id, count, reason);
    if (owner->grants == ResourceOwner::Grants::HubTellsBefore)
        GameBIManager::Instance().SendItemChangeEvent(id, count, GetRes(id), reason);
    owner->add(id, count, reason);
}

void UserData::AddMergeItem(int id, int count) {
    if (id == 0) return;  // sheets fill up a short list of rewards with zeros
    const TableMergeItem* row = GameConfigManager::GetItemConfig(id);
    if (row && row->type == roomNodeItem) {
        SavedHome().activityRoomNodes.TryAdd(id, id);
        return;
    }
    MergeManager::Instance().AddRewardItem(id, MergeBoardEnum::Main, count);
    if (MergeManager::IsSurpriseBox(row)) {
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_SURPRISEBOX_GET, std::to_string(id), "1");
    }
}

void UserData::ConsumeRes(int id, int count, const Reason& reason, ResOptions options) {
    if (id == Energy || id == Infinity_Energy) {
        EnergyModel& energy = EnergyModel::Instance();
        if (energy.IsEnergyUnlimited() || !energy.CostEnergy(count, reason)) return;
    } else {
        Change(id, -count, reason);
        if (id == GardenShovel) EventEnum::GARDEN_TREASURE_SCORE_UPDATE.Post();
        if (id == Diamond) diamondsSpent.Raise(count, options.isIgnore);
        if (!options.isIgnore) CountAsTask(id, count);
    }
    if (!options.isIgnore) EventEnum::ConsumeRes.Post(id, count);
    EventEnum::UserDataUpdate.Raise(id);
}

void UserData::ConsumeRes(const ResList& costs, const Reason& reason) {
    for (const ResData& cost : costs) ConsumeRes(cost, reason);
}

void UserData::CountAsTask(int id, int count) {
    taskProgress.Post(TaskType::Consume, id, count);
}

void UserData::SetRes(int id, int amount, const Reason& reason) {
    Change(id, Sum(amount, -GetRes(id)), reason);
}

void UserData::Change(int id, int delta, const Reason& reason) {
    int before = GetRes(id);
    const ResourceOwner* owner = OwnerOf(id);
    if (owner && owner->get)
        owner->add(id, delta, reason);
    else
        SavedHome().bag.Set(id, std::max(0, Sum(before, delta)));
    int after = GetRes(id);
    GameBIManager::Instance().SendItemChangeEvent(id, int64_t{after} - before, after, reason);
}

int UserData::GetTotalDecoCoin() {
    return SavedHome().totalDecoCoin;
}

int UserData::CheckItemType(int id) {
    const auto* row = GlobalConfigManager::GetTableItem(id);
    return row ? int(row->type) : -1;
}

std::string UserData::GetCurrencyKey(int id) {
    return "currency_" + std::to_string(id);
}

// Empty for what has only a picture, such as card packs.
std::string UserData::GetResourceName(int id) {
    std::string name;
    return LocalizationManager::Instance().TryGetLocalizedString(Format("UI_boost_name_{0}", id), name) ? name : "";
}
std::string UserData::GetResourceDesc(int id) {
    return Localized(Format("UI_boost_desc_{0}", id));
}

std::string UserData::GetResourceIconName(int id) {
    const auto* row = GlobalConfigManager::GetTableItem(id);
    if (!row) return {};
    return row->image;
}

SpritePtr UserData::GetResourceIcon(int id) {
    if (id == 0) return nullptr;  // A price or prize that is none.
    if (IsResource(id)) return Assets::FindSprite("CoomonAtlas", GetResourceIconName(id));
    const TableMergeItem* row = GameConfigManager::GetItemConfig(id);
    // The log names an item without a row by its id.
    return MergeConfigManager::mergeIcon(row ? std::string(row->image) : std::to_string(id));
}

}

template class Framework::Singleton<Game::UserData>;
