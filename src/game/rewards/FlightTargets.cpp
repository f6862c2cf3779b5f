// Where FlyObjectManager sends each resource and item.
#include <algorithm>
#include <string_view>

#include "config/merge/GameConfigManager.h"
#include "framework/Registry.h"
#include "framework/SceneFsm.h"
#include "game/economy/UserData.h"
#include "game/merge/model/MergeTypes.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/FlightTools.h"
#include "game/rewards/FlyObjectManager.h"
#include "game/rewards/TokenIcon.h"
#include "game/rewards/UICurrencyGroupController.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "platform/core/Random.h"
#include "platform/scene/Node.h"

namespace Game {
namespace {

// Cards and garden tools lie in the reward queue while their event has no icon.
bool GoesToItemButton(int id) {
    return FlightTools::IsCard(id) || (id >= UserData::GardenShovel && id <= UserData::GardenBomb);
}

// The home screen stays behind the board, so an icon there may be active without being seen.
Node* TokenIconOf(int id) {
    bool isOnBoard = SceneFsm::Current() == StatusType::Game;
    for (const TokenIcon& row : Registry<TokenIcon>::All()) {
        if (row.resource != id || IsOnBoard(row.entryKey) != isOnBoard) continue;
        Node* icon = ActivityDynamicEntryManager::Instance().GetDynamicEntry(row.entryKey);
        if (icon && icon->IsActive()) return icon;
    }
    return nullptr;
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
    Node* icon = TokenIconOf(id);
    return icon || !GoesToItemButton(id) ? icon : FindNamedTarget(anyItem);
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
