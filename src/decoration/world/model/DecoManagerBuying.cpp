// The way from a chosen node to a placed look.
#include "common/events/EventEnum.h"
#include "decoration/world/model/DecoExtendAreaManager.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/model/DecoRewards.h"
#include "decoration/world/model/InteractLogicManager.h"
#include "framework/SceneFsm.h"
#include "game/economy/UserData.h"
#include "platform/core/Log.h"
#include "platform/input/Input.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Node.h"
#include "protocol/AnalyticsNames.h"
#include "services/audio/AudioManager.h"
#include "tutorial/story/StorySubSystem.h"

namespace Game {

namespace {

constexpr int CameraSpeed = 10;  // world units a second
constexpr double ChunkLoadSeconds = 0.1;

bool CanPayFor(const DecoNode* node) {
    return UserData::IsResource(node->Config().costId) && node->CanAfford();
}

// A node that mirrors another one takes a given look only once it is owned, and not while an owned node mirrors it.
bool TakesInstalledLook(const DecoNode& node) {
    if (node.Config().nodeDepends < 1) return true;
    const DecoNode* paired = node.PairedNode();
    return node.IsOwned() && !(paired && paired->IsOwned());
}

}

// --- Selecting and previewing

Callback<> DecoManager::Want(Callback<> act) {
    return {this, [this, act, wish = ++wishes, stay = SceneFsm::Stay()] {
                if (wish == wishes && stay == SceneFsm::Stay()) act();
            }};
}

void DecoManager::SelectNode(DecoNode& node) {
    if (!currentWorld) return;
    currentWorld->SelectedNode = &node;
    auto onArrival = [&node] {
        node.World().SelectedNode = &node;  // a touch on the way may have chosen another
        if (node.IsOwned())
            node.World().Select(&node, 0, !node.IsFinish());
        else
            EventEnum::SHOW_NODE_BUY.Raise();  // at once, or the player may leave in between
    };
    currentWorld->LookAtSuggestNodeBySpeed(&node, Animate::Yes, currentWorld->Graphic().CameraScale(), CameraSpeed,
                                           Want({&node, onArrival}));
}

void DecoManager::OnPreviewItem(int nodeId, int itemId, bool /*fromFirstBuy*/) {
    OnNodeEndPreView();
    if (!FindItem(itemId)) return;
    EndPreviewNode(Animate::No);
    previewNode = FindNode(nodeId);
    if (previewNode) previewNode->PreviewItem(itemId, DecoNode::Highlight::Yes);
}

void DecoManager::OnUnSelectNode() {
    OnNodeEndPreView();
    EndPreviewNode(Animate::No);
}

void DecoManager::EndPreviewNode(Animate animate) {
    if (!previewNode) return;
    std::exchange(previewNode, nullptr)->EndPreview(animate);
    OnNodeEndPreView();
}

void DecoManager::OnNodePreView(const ItemIds& itemIds) {
    for (int itemId : itemIds) {
        DecoNode* node = FindNodeByItem(itemId);
        if (!node) continue;
        if (std::ranges::count(previewNodes, node, &Ref<DecoNode>::Get) == 0) previewNodes.push_back(node);
        node->PreviewItem(itemId, DecoNode::Highlight::No);
        node->SetNodeDependsActive(true);
    }
}

void DecoManager::OnNodeEndPreView() {
    for (const Ref<DecoNode>& node : std::exchange(previewNodes, {})) {
        if (!node) continue;
        node->EndPreview(Animate::No);
        node->ViewDependenceTest();
    }
}

// --- Buying

std::optional<NodePurchase> DecoManager::BuyNode(DecoNode& node, int itemId) {
    const DecoTables::TableNodes& row = node.Config();
    bool isOffered = row.itemList.empty() || (node.SelectItemIndex(itemId) >= 0 && node.ItemDic().Find(itemId));
    if (!node.UnLocked() || !isOffered || !node.CanAfford()) return std::nullopt;

    NodePurchase purchase;
    const DecoArea* nextArea = node.World().AreaDict().Find(node.Area().Config().nextAreaId);
    purchase.wasNextAreaUnlocked = !nextArea || nextArea->IsUnlock();

    DaysManager::Step day = node.Buy();
    if (!row.itemList.empty()) node.Storage().currentItemId = itemId;
    if (row.price > 0) UserData::Instance().ConsumeRes(row.costId, row.price, {Protocol::ITEM_CHANGE_REASON_DECORATE});
    InteractLogicManager::Instance().SaveOutcome(row.interactLogic);

    purchase.nodeRewards = ResData::FromLists(row.rewardId, row.rewardNumber);
    GrantDecoRewards(purchase.nodeRewards, {Protocol::ITEM_CHANGE_REASON_DECORATE_REWARD});
    purchase.dayRewards = std::move(day.rewards);
    purchase.isNewDay = day.isNewDay;
    purchase.areaRewards = ClaimAreaRewards(node.Area().Id());
    for (StoryTrigger moment : {StoryTrigger::DecoItemSuccess, StoryTrigger::AfterDecoItem})
        StorySubSystem::Instance().Owe(moment, std::to_string(node.Id()));

    storageChanges.syncForce = true;
    return purchase;
}

bool DecoManager::CanBuyOrGet() const {
    if (!currentWorld) return false;
    if (std::ranges::any_of(DecoWorld::SuggestNode, CanPayFor)) return true;
    for (const auto& [areaId, nodes] : currentWorld->GetUnlockAndNotOwnedNodes())
        if (GetAreaDecorationRate(areaId) < 1 && std::ranges::any_of(nodes, CanPayFor)) return true;
    return false;
}

// --- Placing looks

void DecoManager::ChangeItemAsync(DecoNode& node, const DecoItem* item, Placement placement, Callback<> onFinished) {
    int itemId = item ? item->Id() : DecoNode::NoItem;
    if (placement == Placement::First)
        Run(node.BuyFirstItem(itemId, std::move(onFinished)));
    else
        Run(node.ReplaceItem(itemId, {.playShowAnim = true}, std::move(onFinished)));
}

void DecoManager::InstallItem(ItemIds itemIds, Callback<> action) {
    if (itemIds.empty()) return action();
    DecoNode* target = nullptr;
    for (int itemId : itemIds) {
        DecoNode* node = FindNodeByItem(itemId);
        if (!node) continue;
        if (!target) target = node;
        if (DecoExtendAreaManager::Instance().ReceiveExtendArea(*node)) DecoViews::Get().ForceLoadCurrentChunk();
    }
    if (!target) return;

    // While the scene is hidden the camera stands still, and nobody sees the looks being built.
    if (const Camera* camera = DecoViews::Get().SceneCamera(); camera && !camera->GetNode().IsActive()) {
        for (int itemId : itemIds)
            if (DecoNode* node = FindNodeByItem(itemId); node && TakesInstalledLook(*node))
                Run(node->ReplaceItem(itemId, {}, nullptr));
        return action();
    }

    auto onArrival = [=, this, lock = InputLock(target, "the camera moves to new looks")]() mutable {
        Run(InstallItemAsync(itemIds, action));
        lock.Release();
    };
    DecoWorld& world = target->World();
    world.LookAtSuggestNodeBySpeed(target, Animate::Yes, world.Graphic().CameraScale(), CameraSpeed,
                                   {target, std::move(onArrival)});
}

Routine DecoManager::InstallItemAsync(ItemIds itemIds, Callback<> action) {
    InputLock lock(this, "new looks are being placed");
    AudioManager::PlaySound(SoundId::Install);
    DecoViews::Get().ForceLoadCurrentChunk();
    co_await InstallAsync();

    installBegins.Raise();
    EventEnum::SHOW_BUILD_BUBBLE.Raise(/*shown=*/false, /*forceRefresh=*/false);
    std::vector<RoutineHandle> placements;
    for (int itemId : itemIds)
        if (DecoNode* node = FindNodeByItem(itemId); node && TakesInstalledLook(*node))
            placements.push_back(Run(node->ReplaceItem(itemId, {.playShowAnim = true}, nullptr)));
    for (const RoutineHandle& placement : placements)
        if (placement.IsRunning()) co_await Finished(placement);

    lock.Release();
    EventEnum::HIDE_NODE_BUY.Raise();
    action();
}

Routine DecoManager::InstallAsync() {
    co_await Seconds(ChunkLoadSeconds);
}

void DecoManager::ApplyItem(const ItemIds& itemIds) {
    for (int itemId : itemIds)
        if (DecoNode* node = FindNodeByItem(itemId); node && node->IsOwned())
            Run(node->ReplaceItem(itemId, {}, nullptr));
}

// --- Single looks

void DecoManager::UnlockDecoBuilding(int buildingId, bool unlockNode) {
    DecoItem* item = FindItem(buildingId);
    if (!item) return;
    if (unlockNode || item->GetNode().Area().Config().hideAreaInDeco) item->GetNode().Receive();
    item->Buy();
}

void DecoManager::LockDecoBuilding(int buildingId) {
    if (DecoItem* item = FindItem(buildingId)) item->Lock();
}

bool DecoManager::IsOwnedDecoBuilding(int itemId) const {
    const DecoItem* item = FindItem(itemId);
    return item && item->IsOwned();
}

bool DecoManager::IsOwnedNode(int nodeId) const {
    const DecoNode* node = FindNode(nodeId);
    return node && node->IsOwned();
}

void DecoManager::BuildingPlayAnimation(int buildingId, std::string_view animationName) {
    if (DecoItem* item = FindItem(buildingId)) return item->PlayAnimation(animationName);
    Log::Warning("BuildingPlayAnimation not found building: {0}", buildingId);
}

}
