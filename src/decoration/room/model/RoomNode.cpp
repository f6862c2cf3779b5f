#include "decoration/room/model/RoomNode.h"

#include <algorithm>
#include <utility>

#include "common/text/Texts.h"
#include "decoration/room/model/Room.h"
#include "decoration/room/model/RoomItemGraphic.h"
#include "decoration/room/view_config/HomeViewConfig.h"
#include "platform/animation/Animator.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"

namespace Game {

RoomNode::RoomNode(const RoomNodeCfg& graphicConfig, const Config::TableRoomNode& gameConfig, Room& room)
    : config(gameConfig), graphicConfig(graphicConfig), room(room) {
    transform = Node::Create(Format("Node_{0}", config.id), room.Transform());
    for (const RoomItemCfg& item : graphicConfig.ItemCfgs) items.push_back(std::make_unique<RoomItem>(item, *this));
    for (const std::string& entry : config.showNodes) {
        size_t mark = entry.find('#');
        if (auto nodeId = ParseNumber<int>(entry.substr(0, mark)); nodeId && mark != entry.npos)
            showNodes.push_back({*nodeId, entry.substr(mark + 1)});
        else
            Log::Error("room node {0}: \"{1}\" is not of the form node#path", config.id, entry);
    }
}

RoomNode::~RoomNode() = default;

int64_t RoomNode::Id() const {
    return graphicConfig.id;
}

int RoomNode::RenderQueue() const {
    return graphicConfig.baseNodeCfg.renderQueue + Room::QUEUE_BASE_ITEM;
}

// --- The anchor

Vec2 RoomNode::ScreenPos() const {
    if (currentItem) return currentItem->ScreenPos();
    std::optional<Vec2> offset = graphicConfig.FirstOffset();
    return offset ? RoomItemGraphic::ConvertOffsetToScreenPos(room, *offset) : Vec2{};
}

Vec3 RoomNode::WorldPos() const {
    return ScreenToWorld(ScreenPos(), &Room::GetCamera());
}

Vec2 RoomNode::Offset() const {
    return currentItem ? currentItem->Offset() : graphicConfig.FirstOffset().value_or(Vec2{});
}

// --- Items

RoomItem* RoomNode::GetItem(const std::string& itemId) const {
    auto found = std::ranges::find(items, itemId, &RoomItem::Id);
    return found == items.end() ? nullptr : found->get();
}

RoomItem* RoomNode::GetItem(int index) const {
    return index >= 0 && index < std::ssize(items) ? items[index].get() : nullptr;
}

bool RoomNode::hasAttachedAdNode() const {
    return std::ranges::any_of(items, &RoomItem::IsAttachedAd);
}

std::vector<RoomItem*> RoomNode::ItemListWithOutOld() const {
    using Status = RoomItem::Status;
    Status status = hasAttachedAdNode() ? room.Data().GetNodeStatus(Id()) : Status::ReceivedAll;
    auto isOffered = [status](const RoomItem& item) {
        if (status == Status::Lock || status == Status::UnLock) return !item.IsOld() && !item.IsAttachedAd();
        if (status == Status::Received || status == Status::LockAttachedAd) return item.IsAttachedAd();
        return !item.IsOld();
    };
    std::vector<RoomItem*> offered;
    for (const auto& item : items)
        if (isOffered(*item)) offered.push_back(item.get());
    return offered;
}

void RoomNode::SetItem(const std::string& itemId, ItemEntrance entrance) {
    if (itemId.empty() || itemId == "0") return ShowOldItem();
    if (RoomItem* item = GetItem(itemId)) {
        if (currentItem) currentItem->ClearGraphic();
        currentItem = item;
        item->UpdateSpriteAndOffset();
        entrance.change ? item->OnChangeDifferentItem() : item->OnNormal();
        item->SetPlayEffect(entrance.playEffect);
    }
    room.UpdateNodeIfParentIs(Id());
    if (entrance.change) return;  // The animation shows the controlled objects when it ends.
    SetShowNodes(Controlled::Shown);
    ReverseControlNodes();
}

void RoomNode::ShowOldItem() {
    for (const auto& item : items)
        if (item->IsOld()) SetItem(item->Id());
    if (currentItem && !currentItem->IsOld()) currentItem->ClearGraphic();
}

void RoomNode::UpdateItemOffset() {
    if (!currentItem || std::exchange(isFollowingParent, true)) return;  // Nodes may be anchored to each other.
    SetItem(currentItem->Id());
    isFollowingParent = false;
}

void RoomNode::ResetDefault() {
    std::string choice = room.Data().GetNodeSelectedItemId(Id());
    SetItem(choice);
    if (RoomItem* item = GetItem(choice)) item->OnDeSelect();
}

bool RoomNode::IsReady() const {
    return !currentItem || currentItem->IsReady();
}

bool RoomNode::TouchMe(Vec2 screenPos) const {
    return currentItem && currentItem->TouchMe(screenPos);
}

void RoomNode::PlayCleanRoomAnim(Callback<> animEnd) {
    if (std::ranges::none_of(items, &RoomItem::IsOld)) return animEnd();
    for (const auto& item : items)
        if (item->IsOld()) item->PlayCleanRoomAnim(animEnd);
}

void RoomNode::PlayEffect() {
    for (const auto& item : items)
        if (!item->IsOld()) item->PlayEffect();
}

void RoomNode::StopEffect() {
    for (const auto& item : items)
        if (!item->IsOld()) item->StopEffect();
}

void RoomNode::ClearGraphic() {
    for (const auto& item : items) item->ClearGraphic();
}

// --- Objects that it controls in other nodes

void RoomNode::SetShowNodes(Controlled state) {
    for (const ControlNode& control : showNodes) {
        const RoomNode* holder = room.GetNode(control.roomNodeId);
        if (!holder) continue;
        for (const Node* view : holder->Transform().Children()) {
            Node* object = view->Find(control.findObjName);
            if (!object) continue;
            object->SetActive(state != Controlled::Hidden);
            if (auto* animator = object->Get<Animator>(); animator && state == Controlled::Appearing)
                animator->Play("appear");
        }
    }
}

void RoomNode::ReverseControlNodes() {
    for (const auto& other : room.AllNodes())
        if (std::ranges::count(other->showNodes, Id(), &ControlNode::roomNodeId) &&
            !StringExtension::IsEmptyString(room.Data().GetNodeSelectedItemId(other->Id())))
            other->SetShowNodes(Controlled::Shown);
}

// --- Objects of its own

void RoomNode::HideNodes() {
    hideNodesTag.clear();
    for (const std::string& path : config.hideNodes)
        for (const Node* view : transform->Children()) {
            Node* object = view->Name().find("_old") == std::string::npos ? view->Find(path) : nullptr;
            if (!object) continue;
            hideNodesTag.try_emplace(path, object->IsActiveSelf());
            object->SetActive(false);
        }
}

void RoomNode::RecoverNodes() {
    for (const std::string& path : config.hideNodes)
        for (const Node* view : transform->Children())
            if (Node* object = view->Find(path)) object->SetActive(hideNodesTag.contains(path) && hideNodesTag[path]);
}

}
