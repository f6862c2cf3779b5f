#include "decoration/room/model/RoomItem.h"

#include "decoration/room/model/Room.h"
#include "decoration/room/model/RoomItemGraphic.h"
#include "decoration/room/view_config/HomeViewConfig.h"
#include "platform/assets/Assets.h"
#include "platform/core/Format.h"
#include "platform/core/Number.h"

namespace Game {

RoomItem::RoomItem(const RoomItemCfg& viewConfig, RoomNode& node) : graphicConfig(viewConfig), node(node) {}

RoomItem::~RoomItem() = default;

const std::string& RoomItem::Id() const {
    return graphicConfig.id;
}

bool RoomItem::IsOld() const {
    return graphicConfig.oldFurItemCfg.isOld;
}

bool RoomItem::IsAttachedAd() const {
    return graphicConfig.attachedAdItemCfg.isAttachedAd;
}

const std::string& RoomItem::Controller() const {
    return graphicConfig.animItemCfg.controller;
}

const std::vector<AnimItemEffect>& RoomItem::Effects() const {
    return graphicConfig.animItemCfg.effects;
}

SpritePtr RoomItem::Icon() const {
    return IsOld() ? nullptr : GetItemIcon(Id(), GetRoom().ResId());
}

Room& RoomItem::GetRoom() const {
    return node.GetRoom();
}

SpritePtr RoomItem::GetItemIcon(std::string_view itemId, int roomResId) {
    std::string lastPiece(itemId.substr(itemId.rfind('#') + 1));
    return Assets::FindSprite(Format("Icon{0}", roomResId), lastPiece + "_2d_256");
}

int64_t RoomItem::ParseNodeID(std::string_view itemId) {
    return ParseNumber<int64_t>(itemId.substr(0, itemId.find('_'))).value_or(0);
}

// --- The anchor

Vec2 RoomItem::ScreenPos() const {
    return graphic ? graphic->ScreenPos() : Vec2{};
}

Vec3 RoomItem::WorldPosition() const {
    return graphic ? graphic->WorldPosition() : Vec3{};
}

Vec2 RoomItem::Offset() const {
    return graphic ? graphic->Offset() : Vec2{};
}

bool RoomItem::CheckParentNode(const std::string& parentItemId) {
    if (parentItemId.empty()) return true;
    node.ParentId = ParseNodeID(parentItemId);
    const RoomNode* parent = GetRoom().GetNode(node.ParentId);
    return parent && parent->CurrentItem() && parent->CurrentItem()->Id() == parentItemId;
}

// --- The view

void RoomItem::UpdateSpriteAndOffset() {
    Vec2 offset;
    for (const OffsetInfoCfg& candidate : graphicConfig.offsetItemCfg.pos)
        if (CheckParentNode(candidate.key)) offset = candidate.value.ToVec3().XY();
    if (graphic)
        graphic->SetItemSprite(offset);
    else
        graphic = std::make_unique<RoomItemGraphic>(*this, offset);
}

void RoomItem::PendingReceived() {
    UpdateSpriteAndOffset();
    OnChangeDifferentItem();
}

void RoomItem::ClearGraphic() {
    if (graphic) graphic->Clear();
}

bool RoomItem::TouchMe(Vec2 screenPos) const {
    return !IsOld() && graphic && graphic->TouchMe(screenPos);
}

// --- Animations

void RoomItem::OnConfirm(Callback<> animEnd) {
    graphic ? graphic->PlayAnimation(Room::ANI_FIRST_CONFIRM, std::move(animEnd)) : animEnd();
}

void RoomItem::PlayCleanRoomAnim(Callback<> animEnd) {
    graphic ? graphic->PlayCleanRoomAnim(std::move(animEnd)) : animEnd();
}

void RoomItem::PlayAnim() {
    if (graphic) graphic->PlayAnim();
}

void RoomItem::OnSelected() {
    if (graphic) graphic->PlayAnimation(Room::ANI_CHOICE);
}

void RoomItem::OnNormal() {
    if (graphic) graphic->PlayAnimation(Room::ANI_NORMAL);
}

void RoomItem::OnTap() {
    if (graphic) graphic->PlayAnimation(Room::ANI_TAP);
}

float RoomItem::GetChangeDifferentItemLength() const {
    return graphic ? graphic->GetChangeDifferentItemLength() : 0;
}

bool RoomItem::CanOneTimeChoice() const {
    const StorageNode* saved = GetRoom().Data().GetNodeStorage(node.Id());
    return saved && !saved->oneTimeChoice;
}

// --- Effects

void RoomItem::PlayEffect() {
    if (graphic) graphic->PlayEffect(true);
}

void RoomItem::StopEffect() {
    if (graphic) graphic->StopEffect();
}

void RoomItem::SetPlayEffect(bool playEffect) {
    if (graphic) graphic->SetPlayEffect(playEffect);
}

}
