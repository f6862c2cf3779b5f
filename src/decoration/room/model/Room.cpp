#include "decoration/room/model/Room.h"

#include <algorithm>
#include <cmath>

#include "common/text/Texts.h"
#include "common/view/ScreenShape.h"
#include "config/room/TableConfigManage.h"
#include "decoration/room/model/RoomGraphic.h"
#include "decoration/room/model/RoomView.h"
#include "decoration/room/view_config/HomeViewConfig.h"
#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/scene/Camera.h"
#include "platform/time/Tween.h"
#include "platform/views/Views.h"
#include "sdk/asset/RoomResSystem.h"

namespace Game {

namespace {

// A tablet shows only a part of the room's height. Returns the height from which the camera sees a piece in the middle
// between the choice bar and the progress bar, or as near to it as the room's edges allow.
float HeightBetweenBars(float pieceHeight, float shownWidth) {
    constexpr float aboveMiddle = 0.16f;  // of half the screen
    float half = Room::CalculateOrthographicSize(shownWidth, Room::DESIGN_HEIGHT) * Screen::unitsPerWorldUnit;
    float spare = std::max(Room::DESIGN_HEIGHT / 2 - half, 0.f);
    return std::clamp(pieceHeight - aboveMiddle * half, -spare, spare);
}

}

Room::Room(int roomId, int resId) : data(roomId), resId(resId) {
    Screen::Changed().Add({this, &Room::OnScreenChanged});
}

Room::~Room() = default;

Node* Room::Transform() const {
    return graphic ? graphic->Transform() : nullptr;
}

// --- The scene

// A download that was broken off leaves some of the files, and an entered room would not notice the others arrive.
bool Room::CanBuild() const {
    auto config = HomeViewConfig::GetRoomNodeViewConfig(resId);
    if (!config) return false;
    const bool hasContent =
        !config->roomNodes.empty() || Assets::Load<ViewTemplate>(RoomGraphic::BackgroundPath(resId));
    if (hasContent && RoomResSystem::CanShowRoom(Id())) return true;
    Log::Error("the files of room {0} are not on this device", Id());
    return false;
}

// The whole scene is built in one frame, so that the player never sees the room without its furniture.
void Room::InitGraphic(Furniture furniture) {
    ClearGraphic();
    InitNodeStorage();
    UpdateNodeStorage();
    InitCamera();
    isDetailRoom = Config::TableConfigManage::IsDetailRoom(Id());
    graphic = std::make_unique<RoomGraphic>(Id(), resId);
    InitNodes();
    if (furniture == Furniture::Saved)
        InitItemFromStorage();
    else
        ShowAllOldItem();
    UpdateDetailNodesStatus(/*isShow=*/false);
}

void Room::InitNodeStorage() {
    for (const Config::TableRoomNode* row : Config::TableConfigManage::GetTableRoomNode(Id())) {
        if (data.IsGetNode(row->id)) continue;
        data.StorageRoomNode(row->id);
        if (row->isOpen) data.SetNodeStatus(row->id, RoomItem::Status::UnLock);
    }
}

// Opens successors that an older table did not have, and forgets a preview during which the game ended.
void Room::UpdateNodeStorage() {
    using Status = RoomItem::Status;
    for (const Config::TableRoomNode* row : Config::TableConfigManage::GetTableRoomNode(Id())) {
        Status status = data.GetNodeStatus(row->id);
        if (status == Status::UnLock) data.SetSelectId(row->id, "");
        if (status < Status::Received) continue;
        for (int next : row->nextNode) {
            if (!data.IsGetNode(next) || data.GetNodeStatus(next) != Status::Lock) continue;
            data.SetNodeStatus(next, Status::UnLock);
            Log::Warning("挂点状态重置 {0}\t{1}", Id(), next);
        }
    }
}

void Room::InitNodes() {
    if (Config::TableConfigManage::GetTableRoomNode(Id()).empty())
        return Log::Error("_roomId:{0} nodeGameConfigList is null ", Id());
    viewConfig = HomeViewConfig::GetRoomNodeViewConfig(resId);
    if (!viewConfig) return;
    for (const RoomNodeCfg& config : viewConfig->roomNodes)
        if (const Config::TableRoomNode* row = data.GetRoomNode(config.id))
            nodes.push_back(std::make_unique<RoomNode>(config, *row, *this));
}

void Room::InitItemFromStorage() {
    for (const auto& node : nodes) {
        if (data.GetNodeStatus(node->Id()) > RoomItem::Status::UnLock)
            GetItem(node->Id());
        else
            node->ShowOldItem();
    }
}

bool Room::IsCurrentRoomReady() const {
    return graphic && std::ranges::all_of(nodes, [](const auto& node) { return node->IsReady(); });
}

void Room::ClearGraphic() {
    nodes.clear();
    graphic.reset();
}

void Room::Show() {
    if (graphic) graphic->Show();
}

void Room::Hide() {
    if (graphic) graphic->Hide();
}

// --- Nodes and items

RoomNode* Room::GetNode(int64_t nodeId) const {
    for (const auto& node : nodes)
        if (node->Id() == nodeId) return node.get();
    Log::Info("Node not found:{0}", nodeId);
    return nullptr;
}

void Room::SetItem(int64_t nodeId, const std::string& itemId, ItemEntrance entrance) {
    if (RoomNode* node = GetNode(nodeId)) node->SetItem(itemId, entrance);
}

void Room::GetItem(int64_t nodeId, ItemEntrance entrance) {
    std::string choice = data.StorageRoomNode(nodeId).selectId;
    if (StringExtension::IsEmptyString(choice)) return;
    if (RoomNode* node = GetNode(nodeId); node && node->GetItem(choice))
        node->SetItem(choice, entrance);
    else
        Log::Info("roomItem not found:{0}", nodeId);
}

void Room::UpdateNodeIfParentIs(int64_t nodeId) {
    for (const auto& node : nodes)
        if (node->ParentId == nodeId) node->UpdateItemOffset();
}

void Room::SetNodeActive(int64_t nodeId, bool active) {
    if (RoomNode* node = GetNode(nodeId)) node->Transform().SetActive(active);
}

void Room::PlayAnim(int nodeId) {
    RoomNode* node = GetNode(nodeId);
    RoomItem* item = node ? node->GetItem(0) : nullptr;
    if (item && item->IsOld()) item = node->GetItem(1);
    if (item)
        item->PlayAnim();
    else
        Log::Info("roomItem not found:{0}", nodeId);
}

Vec2 Room::GetRoomNodeScreenPos(int64_t nodeId) const {
    RoomNode* node = GetNode(nodeId);
    return node ? node->ScreenPos() : Vec2{};
}

RoomNode* Room::TapNode(Vec2 screenPos) {
    RoomNode* front = nullptr;
    for (const auto& node : nodes)
        if (node->TouchMe(screenPos) && (!front || node->RenderQueue() > front->RenderQueue())) front = node.get();
    if (front) front->CurrentItem()->OnTap();
    return front;
}

void Room::ClearAllGraphic() {
    for (const auto& node : nodes)
        if (!node->Config().isClear && !node->Config().notClearGraphic) node->ClearGraphic();
}

void Room::ShowAllOldItem() {
    for (const auto& node : nodes) {
        if (node->Config().isClear || node->Config().isHideOld) continue;
        node->ShowOldItem();
        node->SetShowNodes(RoomNode::Controlled::Hidden);
    }
}

void Room::PlayCleanRoomAnim(const Config::TableRoomNode* row, Callback<> animEnd) {
    if (RoomNode* node = row && row->isClear ? GetNode(row->id) : nullptr)
        node->PlayCleanRoomAnim(std::move(animEnd));
    else
        animEnd();
}

void Room::PlayEffect() {
    for (const auto& node : nodes) node->PlayEffect();
}

void Room::StopEffect() {
    for (const auto& node : nodes) node->StopEffect();
}

// --- Saved states

void Room::BuyNode(int64_t nodeId) {
    data.SetNodeStatus(nodeId, RoomItem::Status::UnLock);
}

void Room::UpdateNodeSelect(int64_t nodeId, const std::string& selectId) {
    RoomNode* node = GetNode(nodeId);
    bool hasExtra = node && node->hasAttachedAdNode();
    data.SetNodeStatus(nodeId, hasExtra ? RoomItem::Status::ReceivedAll : RoomItem::Status::Received);
    data.SetSelectId(nodeId, selectId);
}

// --- The camera

Camera& Room::GetCamera() {
    if (Camera* main = Camera::Main()) return *main;
    Camera* created = Node::Create("Main Camera", &Node::Root())->Attach<Camera>();
    created->SetRole(Camera::Role::Main);
    return *created;
}

float Room::CalculateOrthographicSize(float width, float height) {
    Vec2 screen = RoomView::GetViewportRectSize();
    return std::min(height, width * screen.y / screen.x) / 2 / Screen::unitsPerWorldUnit;
}

void Room::InitCamera() {
    ResetCamera();
    Camera& camera = GetCamera();
    Tween::KillOf(&camera);
    camera.GetNode().SetLocalScale(1);
    camera.GetNode().SetLocalAngle(0);
    camera.GetNode().SetLocalPosition({0, 0, CAMERA_BASE_Z});
    camera.SetOrthographicSize(CalculateOrthographicSize(DESIGN_WIDTH, DESIGN_HEIGHT));
}

void Room::ResetCamera() {
    focused = nullptr;
    designCenter = {};
    designSize = {DESIGN_WIDTH, DESIGN_HEIGHT};
}

void Room::OnScreenChanged() {
    if (!graphic) return;
    const RoomNode* node = focused.Get();
    InitCamera();
    FocusOn(node);
    Tween::KillOf(&GetCamera(), /*complete=*/true);
}

void Room::MoveCamera(Vec3 position, float size) {
    constexpr float seconds = 0.5f, smallestSize = 0.1f;
    Camera& camera = GetCamera();
    Tween::KillOf(&camera);
    Tween::Move(camera.GetNode(), position, seconds).SetTarget(&camera);
    Tween::CameraSize(camera, std::max(size, smallestSize), seconds).SetTarget(&camera);
}

void Room::FocusOn(const RoomNode* node) {
    if (!node) return;
    focused = node;
    constexpr float noFocus = 0.1f;
    const Config::TableRoomNode& row = node->Config();
    if (row.focusScale > noFocus) {
        float aside = std::max(std::abs(float{row.focusX}), std::abs(float{row.focusY}));
        float size = CalculateOrthographicSize(DESIGN_WIDTH, DESIGN_HEIGHT) - 2 * aside;
        MoveCamera({row.focusX, row.focusY, CAMERA_BASE_Z}, std::min<float>(size, row.focusScale));
    } else if (const RoomItem* item = node->CurrentItem()) {
        // The camera goes a third of the way, and comes so much nearer that it sees nothing outside the room.
        constexpr float share = 1.f / 3;
        designCenter = node->Offset() * share;
        Vec3 target = Lerp(Vec3{0, 0, CAMERA_BASE_Z}, item->WorldPosition(), share);
        designSize.x = DESIGN_WIDTH - 2 * std::abs(designCenter.x);
        if (ScreenShape::IsLE_16_10()) {
            designCenter.y = HeightBetweenBars(node->Offset().y, designSize.x);
            target.y = designCenter.y / Screen::unitsPerWorldUnit;
        }
        designSize.y = DESIGN_HEIGHT - 2 * std::abs(designCenter.y);
        MoveCamera(target, CalculateOrthographicSize(designSize.x, designSize.y));
    }
}

void Room::FocusOff() {
    MoveCamera({0, 0, CAMERA_BASE_Z}, CalculateOrthographicSize(DESIGN_WIDTH, DESIGN_HEIGHT));
    ResetCamera();
}

// --- The close-up

Config::Ints Room::DetailNodes() const {
    return isDetailRoom ? Config::TableConfigManage::GetFirstDetailNodes(Id()) : Config::Ints();
}

void Room::UpdateDetailNodesStatus(bool isShow) {
    const Config::Ints details = DetailNodes();
    if (details.empty()) return;
    for (const auto& node : nodes) {
        bool isDetail = std::ranges::count(details, node->Id()) > 0;
        node->Transform().SetLocalPosition(isDetail == isShow ? Vec3{} : hidePosition);
    }
    UpdateChildNodesStatus(isShow);
}

void Room::UpdateChildNodesStatus(bool isShow) {
    const Config::Ints details = DetailNodes();
    for (const auto& [parentId, childId] : Config::TableConfigManage::GetChildNodeConfigs(Id())) {
        if (!std::ranges::count(details, isShow ? childId : parentId)) continue;
        RoomNode *parent = GetNode(parentId), *child = GetNode(childId);
        if (!parent || !child) continue;
        std::vector<RoomItem*> styles = parent->ItemListWithOutOld(), twins = child->ItemListWithOutOld();
        auto chosen = std::ranges::find(styles, data.GetNodeSelectedItemId(parentId), &RoomItem::Id);
        if (chosen == styles.end() || chosen - styles.begin() >= std::ssize(twins)) continue;
        const std::string& twin = twins[chosen - styles.begin()]->Id();
        data.SetSelectId(childId, twin);
        child->SetItem(twin);
    }
}

void Room::ReceiveDetailNodes() {
    for (int nodeId : DetailNodes()) GetItem(nodeId);
}

}
