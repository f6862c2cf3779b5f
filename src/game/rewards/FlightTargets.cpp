// Where FlyObjectManager sends each resource and item.
#include <algorithm>
#include <string_view>

#include "config/merge/GameConfigManager.h"
#include "events/core/entries/ActivityDynamicEntryManager.h"
#include "framework/SceneFsm.h"
#include "game/economy/UserData.h"
#include "game/merge/model/MergeTypes.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/FlightTools.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/UICurrencyGroupController.h"
#include "platform/core/Random.h"
#include "platform/scene/Node.h"

namespace Game {
namespace {

using namespace ActivityDynamicEntryConst;

// The entry icon that collects an event's tokens. An empty key means that the event has none on that screen.
struct TokenEntry {
    int firstId, lastId;
    std::string_view onBoard, atHome;
    bool fallsBackToItemButton = false;
};
constexpr bool orItemButton = true;
constexpr TokenEntry tokenEntries[] = {
    {UserData::NewbieRoomExp, UserData::NewbieRoomKnife, Dc_GameNewbieRoom, Dc_HomeNewbieRoom},
    {UserData::DayLoop, UserData::DayLoop, Dc_GameDayLoop, Dc_HomeDayLoop},
    {UserData::BalloonRacing, UserData::BalloonRacing, Dc_GameBalloonRacing, Dc_HomeBalloonRacing},
    {UserData::MoleRacing, UserData::MoleRacing, Dc_GameMoleBurrowiRacing, Dc_HomeMoleBurrowiRacing},
    {UserData::RecoverCoinStar, UserData::RecoverCoinStar, Dc_GameRecoverCoin, {}},
    {UserData::Brush, UserData::Brush, Dc_GameMomentsLight, Dc_HomeMomentsLight},
    {UserData::CardPackageFreeLevel1, UserData::CardPackagePayLevel5, Dc_GameCardPackage, {}, orItemButton},
    {UserData::CardPackageBang1, UserData::CardPackageBang5, Dc_GameCardPackage, {}, orItemButton},
    {UserData::WildCard3, UserData::WildCard5, Dc_GameCardCollection, Dc_HomeCardCollection, orItemButton},
    {UserData::GardenShovel, UserData::GardenBomb, Dc_GameGardenTreasure, {}, orItemButton},
    {UserData::RaceWin, UserData::RaceWin, Dc_GameSpeedRaceWinning, Dc_HomeSpeedRaceWinning},
    {UserData::MoleRaceWin, UserData::MoleRaceWin, Dc_GameMoleBurrowingWinning, Dc_HomeMoleBurrowingWinning},
    {UserData::CatSwimming, UserData::CatSwimming, Dc_GameCatSwimming, Dc_HomeCatSwimming},
};

const TokenEntry* TokenEntryOf(int id) {
    auto found = std::ranges::find_if(tokenEntries, [id](auto& row) { return row.firstId <= id && id <= row.lastId; });
    return found == std::end(tokenEntries) ? nullptr : found;
}

Node* ShownEntryIcon(std::string_view key) {
    Node* icon = key.empty() ? nullptr : ActivityDynamicEntryManager::Instance().GetDynamicEntry(key);
    return icon && icon->IsActive() ? icon : nullptr;
}

}

bool FlightTools::IsCard(int id) {
    return (id >= UserData::CardPackageFreeLevel1 && id <= UserData::CardPackagePayLevel5) ||
           (id >= UserData::WildCard3 && id <= UserData::WildCard5) ||
           (id >= UserData::CardPackageBang1 && id <= UserData::CardPackageBang5);
}

void FlyObjectManager::AddTarget(Query<Node*, int> find) {
    std::erase_if(places, [](const auto& place) { return !place; });
    places.push_back(std::move(find));
}

Node* FlyObjectManager::FindNamedTarget(int id) const {
    constexpr int anyItem = 0;
    for (size_t i = places.size(); i-- > 0;) {
        Node* found = places[i](id);
        // The button of an empty reward queue is hidden, but its place still serves cards without an icon.
        const Node* mustShow = found && id == anyItem ? found->Parent() : found;
        if (mustShow && mustShow->IsActive()) return found;
    }
    const TokenEntry* entry = TokenEntryOf(id);
    if (!entry) return nullptr;
    Node* icon = ShownEntryIcon(SceneFsm::Current() == StatusType::Game ? entry->onBoard : entry->atHome);
    return icon || !entry->fallsBackToItemButton ? icon : FindNamedTarget(anyItem);
}

Node* FlyObjectManager::FindTarget(int id, const UICurrencyGroupController* resController) const {
    if (Node* named = FindNamedTarget(id)) return named;
    return resController ? resController->GetIconTransform(id) : CurrencyGroupManager::Instance().GetIconTransform(id);
}

Vec3 FlyObjectManager::GetResourcePosition(int resourceId, const UICurrencyGroupController* resController) const {
    if (Node* named = FindNamedTarget(resourceId)) return FlightTools::MiddleOf(named);
    return resController ? resController->GetResourcePosition(resourceId)
                         : CurrencyGroupManager::Instance().GetResourcePosition(resourceId);
}

Node* FlyObjectManager::GetItemFlyTarget(int itemId) const {
    constexpr int anyItem = 0;
    Node* named = FindNamedTarget(itemId);
    return named ? named : FindNamedTarget(anyItem);
}

Vec3 FlyObjectManager::RandomFlyPos() const {
    Random& dice = Random::Shared();
    return flyPos ? *flyPos + Vec3{float(dice.Int(-100, 100)), float(dice.Int(-50, 50))} : Vec3{};
}

Vec3 FlyObjectManager::RandomItemPos() {
    Random& dice = Random::Shared();
    return {float(dice.Int(-200, 200)), float(dice.Int(-50, 50))};
}

bool FlyObjectManager::MergeToResource(RewardData& rewardData) {
    constexpr struct {
        MergeItemType type;
        int resource;
    } worth[] = {{MergeItemType::diamonds, UserData::Diamond},
                 {MergeItemType::energy, UserData::Energy},
                 {MergeItemType::decoCoin, UserData::Coin},
                 {MergeItemType::exp, UserData::Exp}};
    if (UserData::IsResource(rewardData.type)) return false;
    const auto* row = Config::GameConfigManager::GetItemConfig(rewardData.type);
    for (const auto& [type, resource] : worth) {
        if (!row || row->type != static_cast<int>(type)) continue;
        rewardData.type = resource;
        rewardData.num = row->value;
        return true;
    }
    return false;
}

}
