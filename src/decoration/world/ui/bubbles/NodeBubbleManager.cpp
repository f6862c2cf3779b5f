#include "decoration/world/ui/bubbles/NodeBubbleManager.h"

#include "common/events/EventEnum.h"
#include "config/decoration/DecorationConfigManager.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/streaming/DynamicMapManager.h"
#include "decoration/world/streaming/OpUtils.h"
#include "decoration/world/ui/bubbles/BubbleControllers.h"
#include "decoration/world/views/DecoAreaGraphic.h"
#include "decoration/world/views/DecoSceneRoot.h"
#include "ui/windows/UIRoot.h"

namespace Game {

namespace {

using BubbleType = NodeBubbleManager::BubbleType;

constexpr BubbleType AllTypes[] = {BubbleType::Normal, BubbleType::Lock, BubbleType::Play, BubbleType::Get,
                                   BubbleType::RoomHelp};
constexpr int GiftCostId = 10001;  // nodes with this price get their looks as gifts
const Vec3 RoomHelpOffset{1.8f, 0, 0};

bool WaitsForRooms(const DecoNode& node) {
    return node.IsOwned() && !node.IsBindRoomFinish();
}

bool Qualifies(BubbleType type, const DecoNode& node) {
    switch (type) {
        case BubbleType::Normal: return NodeBubbleManager::CanCreateNormalBubble(node);
        case BubbleType::Get: return node.Config().costId == GiftCostId && node.ItemDic().Any(&DecoItem::IsOwned);
        case BubbleType::RoomHelp: return NodeBubbleManager::CanCreateRoomHelpBubble(node);
        default: return false;
    }
}

// A pooled view may have served another kind, whose controller must not answer its taps any longer.
template <class Controller>
FollowTargetBase* SpawnBubble() {
    Node* view = DecoSceneRoot::Instance().PoolManager.SpawnViewObject(std::string(Controller::ViewPath));
    if (!view) return nullptr;
    view->SetParent(UIRoot::Instance().mWorldUIRoot);
    view->SetLocalScale(1);
    if (auto* old = view->Get<NodeBubble>(); old && !view->Get<Controller>()) old->RemoveNow();
    return view->Require<Controller>();
}

FollowTargetBase* SpawnBubble(BubbleType type) {
    switch (type) {
        case BubbleType::Normal: return SpawnBubble<SuggestBubbleController>();
        case BubbleType::Play: return SpawnBubble<PlayBubbleController>();
        case BubbleType::Get: return SpawnBubble<GetBubbleController>();
        case BubbleType::RoomHelp: return SpawnBubble<RoomHelpBubbleController>();
        default: return nullptr;
    }
}

// While the rooms of a node are unfinished, its bubble may stand over another node, such as their door.
const DecoNode* DoorOf(const DecoNode& node) {
    return WaitsForRooms(node) ? DecoManager::Instance().FindNode(node.BindRoomConfig()->followTarget) : nullptr;
}

std::vector<DecoNode*> GuestsOf(const DecoNode& door) {
    std::vector<DecoNode*> guests;
    for (const DecoTables::TableNodeBindRoom& row : DecoTables::DecorationConfigManager::nodeBindRoomConfigs)
        if (DecoNode* guest = DecoManager::Instance().FindNode(row.id); guest && DoorOf(*guest) == &door)
            guests.push_back(guest);
    return guests;
}

void LeadToRooms(FollowTargetBase& bubble, const DecoNode& node) {
    const DecoNode* door = DoorOf(node);
    if (!door) return;
    bubble.FollowTarget(door->IconTipTransform());
    bubble.UpdateIcon(node.BindRoomConfig()->icon);
}

}

void NodeBubbleManager::Init() {
    if (std::exchange(isInit, true)) return;
    EventEnum::SHOW_BUILD_BUBBLE.Listen({this, &NodeBubbleManager::OnShowBubble});
    EventEnum::UserDataUpdate.Listen({this, [this] { OnUpdateStatus(); }});
    DynamicMapManager::Instance().nodeLoaded.Add({this, &NodeBubbleManager::OnNodeLoaded});
    DynamicMapManager::Instance().nodeUnloaded.Add({this, &NodeBubbleManager::OnNodeUnloaded});
    DecoManager::Instance().bubblesExpired.Add({this, [this](DecoNode& node) { UnLoadBubble(node); }});
}

// A bubble over the door of another node comes and goes with the door.
void NodeBubbleManager::OnNodeLoaded(DecoNode& node) {
    OnLoadBubble(node);
    for (DecoNode* guest : GuestsOf(node)) OnLoadBubble(BubbleType::Normal, *guest);
}

void NodeBubbleManager::OnNodeUnloaded(DecoNode& node) {
    for (BubbleType type : AllTypes)
        if (type != BubbleType::Normal || !DoorOf(node)) UnLoadBubble(type, node);
    for (DecoNode* guest : GuestsOf(node)) UnLoadBubble(BubbleType::Normal, *guest);
}

// --- Which node gets which bubble

bool NodeBubbleManager::CanCreateNormalBubble(const DecoNode& node) {
    return node.Area().IsUnlock() && node.SuggestTest();
}

bool NodeBubbleManager::CanCreateRoomHelpBubble(const DecoNode& node) {
    return node.Area().IsUnlock() && WaitsForRooms(node);
}

bool NodeBubbleManager::CanCreateLockBubble(const DecoNode& node) {
    const DecoManager& deco = DecoManager::Instance();
    return &node.Area() == deco.GetLockArea() && deco.IsFirstNode(&node);
}

std::string_view NodeBubbleManager::GetBubblePath(BubbleType type) {
    return type == BubbleType::RoomHelp ? RoomHelpBubbleController::ViewPath : NodeBubble::ViewPath;
}

const NodeBubbleManager::Bubbles* NodeBubbleManager::GetBubblesByType(BubbleType type) const {
    auto found = bubbles.find(type);
    return found == bubbles.end() ? nullptr : &found->second;
}

FollowTargetBase* NodeBubbleManager::GetBubble(BubbleType type, const DecoNode& node) const {
    if (const Bubbles* list = GetBubblesByType(type))
        for (const Ref<FollowTargetBase>& bubble : *list)
            if (bubble && bubble->BoundNode() == &node) return bubble.Get();
    return nullptr;
}

// --- Loading

void NodeBubbleManager::OnLoadBubble(DecoNode& node) {
    for (BubbleType type : AllTypes) OnLoadBubble(type, node);
}

void NodeBubbleManager::LoadSuggested() {
    for (DecoNode* node : DecoWorld::SuggestNode) OnLoadBubble(*node);
}

FollowTargetBase* NodeBubbleManager::OnLoadBubble(BubbleType type, DecoNode& node) {
    bool isGift = type == BubbleType::Get && node.Config().costId == GiftCostId;
    if (type == BubbleType::Play || (node.Area().Config().hideAreaInDeco && !isGift)) return nullptr;
    if (FollowTargetBase* known = GetBubble(type, node)) {
        UpdateVisibility(type, *known);
        return known;
    }
    return Qualifies(type, node) ? CreateBubble(type, node) : nullptr;
}

FollowTargetBase* NodeBubbleManager::CreateBubble(BubbleType type, DecoNode& node) {
    if (type == BubbleType::Normal && AreaDownloads::Get().CountMissingBundles(node.Area().Id()) > 0) return nullptr;
    FollowTargetBase* bubble = SpawnBubble(type);
    if (!bubble) return nullptr;
    bubble->BindNode(&node);
    bubble->FollowTarget(node.IconTipTransform(), type == BubbleType::RoomHelp ? RoomHelpOffset : Vec3());
    if (type != BubbleType::RoomHelp) LeadToRooms(*bubble, node);
    bubble->UpdateStatus();
    UpdateVisibility(type, *bubble);
    bubbles[type].emplace_back(bubble);
    return bubble;
}

// --- Releasing

void NodeBubbleManager::Recycle(BubbleType type, FollowTargetBase& bubble) {
    OpUtils::UnloadObjFromBundleManager(GetBubblePath(type));
    DecoSceneRoot::Instance().PoolManager.RecycleViewObject(&bubble.GetNode());
}

bool NodeBubbleManager::UnLoadBubble(BubbleType type, const DecoNode& node) {
    bubbleActives.erase({type, node.Id()});
    FollowTargetBase* bubble = GetBubble(type, node);
    if (!bubble) return false;
    std::erase(bubbles[type], bubble);
    Recycle(type, *bubble);
    return true;
}

void NodeBubbleManager::UnLoadBubble(const DecoNode& node) {
    for (BubbleType type : AllTypes) UnLoadBubble(type, node);
}

void NodeBubbleManager::UnLoadBubble() {
    for (const auto& [type, list] : std::exchange(bubbles, {}))
        for (const Ref<FollowTargetBase>& bubble : list)
            if (bubble) Recycle(type, *bubble);
}

void NodeBubbleManager::UnLoadOrphans() {
    for (auto& [type, list] : bubbles)
        for (const Ref<FollowTargetBase>& bubble : std::exchange(list, {})) {
            if (bubble && bubble->BoundNode())
                list.push_back(bubble);
            else if (bubble)
                Recycle(type, *bubble);
        }
}

// --- Showing and hiding

void NodeBubbleManager::UpdateVisibility(BubbleType type, FollowTargetBase& bubble) const {
    const DecoNode& node = *bubble.BoundNode();
    const auto* area = dynamic_cast<const DecoAreaGraphic*>(&node.Area().Graphic());
    bool isReady = type != BubbleType::Normal || (area && area->IsResReady());
    bubble.GetNode().SetActive(isActive ? isReady : IsActive(type, node));
    bubble.OnLate();  // or a bubble that appears late in a frame would be drawn at its old place once
}

void NodeBubbleManager::SetBubbleActive(bool active) {
    if (std::exchange(isActive, active) == active) return;
    UnLoadOrphans();
    for (const auto& [type, list] : bubbles)
        for (const Ref<FollowTargetBase>& bubble : list) {
            bubble->UpdateStatus();
            if (active && type == BubbleType::Normal) LeadToRooms(*bubble, *bubble->BoundNode());
            UpdateVisibility(type, *bubble);
        }
}

void NodeBubbleManager::SetBubbleActive(BubbleType type, const DecoNode& node) {
    if (FollowTargetBase* bubble = GetBubble(type, node)) bubble->GetNode().SetActive(true);
    bubbleActives.insert({type, node.Id()});
}

void NodeBubbleManager::OnShowBubble(bool shown, bool forceRefresh) {
    if (shown) {
        bubbleActives.clear();
        LoadSuggested();
    }
    if (forceRefresh) isActive = !shown;
    SetBubbleActive(shown);
}

void NodeBubbleManager::OnUpdateStatus() {
    for (const auto& [type, list] : bubbles)
        for (const Ref<FollowTargetBase>& bubble : list)
            if (bubble) bubble->UpdateStatus();
}

}
