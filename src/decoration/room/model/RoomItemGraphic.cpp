#include "decoration/room/model/RoomItemGraphic.h"

#include <algorithm>
#include <utility>

#include "common/events/EventEnum.h"
#include "decoration/room/model/Room.h"
#include "decoration/room/model/RoomGraphic.h"
#include "decoration/room/model/RoomView.h"
#include "decoration/room/view_config/AnimItemEffect.h"
#include "platform/animation/Animator.h"
#include "platform/animation/SkeletonView.h"
#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/draw/WorldSprite.h"
#include "platform/input/TouchShape.h"
#include "platform/views/Views.h"
#include "sdk/asset/PathManager.h"

namespace Game {

namespace {

// Only these take time and reach the controller.
bool IsTimedAnimation(std::string_view name) {
    return name == Room::ANI_FIRST_CONFIRM || name == Room::ANI_CLEAN || name == Room::ANI_CHOICE ||
           name == Room::ANI_ONETIME || name == Room::ANI_NORMAL;
}

}

RoomItemGraphic::RoomItemGraphic(RoomItem& item, Vec2 offset) : item(item), offset(offset) {
    SetItemSprite(offset);
}

// --- The view

void RoomItemGraphic::SetItemSprite(Vec2 anchorOffset) {
    anchor = anchorOffset;
    transform ? transform->SetActive(true) : Load();
}

void RoomItemGraphic::Load() {
    int resId = item.GetRoom().ResId();
    transform = Views::TryCreate(RoomGraphic::ViewPath(resId, item.Id()), &item.GetNode().Transform());
    if (!transform)
        return Log::Error("RoomItemGraphic.SetItemSprite, cannot load item, room = {0}  abroom = {0}, item = {1}",
                          resId, item.Id());
    transform->SetLayer(RoomResLayer::Item);
    transform->SetLocalPosition({});
    transform->SetLocalAngle(0);
    transform->SetLocalScale(1);
    transform->SetActive(true);

    if (!item.Controller().empty())
        if (auto controller = Assets::Load<AnimationController>(PathManager::ROOM_ANIM_PATH + ("/" + item.Controller()),
                                                                item.Controller()))
            transform->Require<Animator>()->SetController(controller);
    AttachEffects();
    animator = transform->Get<Animator>();
    for (TouchShape* shape : transform->GetInChildren<TouchShape>()) {
        shape->catchesTouches = false;  // The room asks them itself.
        colliders.emplace_back(shape);
    }
    for (SkeletonView* skeleton : transform->GetInChildren<SkeletonView>()) skeletons.emplace_back(skeleton);
    PlayAnimation(Room::ANI_NORMAL);
}

void RoomItemGraphic::AttachEffects() {
    Node* holder = transform->Find("01");
    if (!holder) return;
    for (const AnimItemEffect& config : item.Effects()) {
        Node* effect = Views::TryCreate(PathManager::ROOM_EFFECT_PATH + ("/" + config.prefabName), holder);
        if (!effect) continue;
        effect->SetName(config.objectName);
        effect->SetLocalPosition({});
        effect->SetLocalAngle(0);
        effect->SetLocalScale(1);
        config.Cover(*effect);
        effects.emplace_back(effect);
    }
    StopEffect();
}

void RoomItemGraphic::Clear() {
    if (transform) transform->SetActive(false);
}

bool RoomItemGraphic::TouchMe(Vec2 screenPoint) const {
    Vec3 point = ScreenToWorld(screenPoint, &Room::GetCamera());
    return std::ranges::any_of(
        colliders, [&](const auto& shape) { return shape && shape->IsActiveAndEnabled() && shape->Contains(point); });
}

void RoomItemGraphic::SetLastRender(const std::vector<SpritePtr>& lastSprites) {
    for (int i = 0; transform && i < std::min<int>(transform->ChildCount(), std::ssize(lastSprites)); ++i)
        if (Node* last = transform->Child(i)->Find("last"); last && last->Get<WorldSprite>())
            last->Child<WorldSprite>("").SetSprite(lastSprites[i]);
}

// --- The anchor

Vec2 RoomItemGraphic::ScreenPos() const {
    return ConvertOffsetToScreenPos(item.GetRoom(), anchor);
}

Vec3 RoomItemGraphic::WorldPosition() const {
    return anchor / Screen::unitsPerWorldUnit;
}

Vec2 RoomItemGraphic::ConvertOffsetToScreenPos(const Room& room, Vec2 offset) {
    Vec2 screen = RoomView::GetViewportRectSize();
    float scale = std::max(screen.x / room.DesignWidth(), screen.y / room.DesignHeight());
    return screen / 2 + (offset - room.CenterPosition()) * scale;
}

// --- Animations

void RoomItemGraphic::PlayAnim() {
    if (transform) transform->SetActive(true);
    PlayAnimation(Room::ANI_FIRST_CONFIRM);
}

void RoomItemGraphic::PlayCleanRoomAnim(Callback<> animEnd) {
    if (transform) transform->SetActive(true);
    PlayAnimation(Room::ANI_CLEAN, std::move(animEnd));
}

void RoomItemGraphic::PlayAnimation(std::string_view name, Callback<> animEnd) {
    std::string_view state = SwitchAnimName(name);
    if (name == Room::ANI_FIRST_CONFIRM)
        if (StorageNode* saved = item.GetRoom().Data().GetNodeStorage(item.GetNode().Id())) saved->oneTimeChoice = true;
    BeginSpecialLogic(name);
    PlayState(state);

    if (float seconds = GetAnimationTime(state); seconds > 0) {
        completion.Cancel();
        completion =
            After(this, seconds, [this, name = std::string(name), animEnd] { OnAnimationTimeOver(name, animEnd); });
        return;
    }
    if (name == Room::ANI_FIRST_CONFIRM) RecoverSpecialLogic();
    item.GetNode().SetShowNodes(IsDecorated() ? RoomNode::Controlled::Appearing : RoomNode::Controlled::Hidden);
    ChangeSkeletonLoopAnim(name);
    animEnd();
}

std::string_view RoomItemGraphic::SwitchAnimName(std::string_view name) const {
    bool isOneTime = name == Room::ANI_FIRST_CONFIRM && item.GetNode().Config().oneTimeClean && item.CanOneTimeChoice();
    return isOneTime ? Room::ANI_ONETIME : name;
}

float RoomItemGraphic::GetChangeDifferentItemLength() const {
    return AnimatorTime(Room::ANI_FIRST_CONFIRM);
}

float RoomItemGraphic::AnimatorTime(std::string_view state) const {
    return animator && animator->HasState(state) ? animator->ClipLength(state) : 0;
}

float RoomItemGraphic::GetAnimationTime(std::string_view state) const {
    if (!IsTimedAnimation(state)) return 0;
    float longest = AnimatorTime(state);
    for (const auto& skeleton : skeletons) longest = std::max(longest, skeleton->Duration(state));
    return longest;
}

// While an item arrives, some of its objects hide, and its first skeleton may come to the front.
void RoomItemGraphic::BeginSpecialLogic(std::string_view name) {
    if (name != Room::ANI_FIRST_CONFIRM || std::exchange(isArriving, true)) return;
    item.GetNode().HideNodes();
    int layer = item.GetNode().Config().orderLayer;
    if (layer <= 0 || skeletons.empty()) return;
    for (Drawable* part : skeletons.front()->GetNode().GetInChildren<Drawable>()) {
        raised.push_back({part, part->WorldLayer()});
        part->SetWorldOrder(layer, part->WorldOrder());
    }
}

// This also runs for an animation that has replaced the arrival.
void RoomItemGraphic::RecoverSpecialLogic() {
    if (!std::exchange(isArriving, false)) return;
    item.GetNode().RecoverNodes();
    item.GetNode().SetShowNodes(RoomNode::Controlled::Appearing);
    for (const auto& [part, layer] : std::exchange(raised, {}))
        if (part) part->SetWorldOrder(layer, part->WorldOrder());
}

void RoomItemGraphic::OnAnimationTimeOver(const std::string& name, Callback<> animEnd) {
    constexpr double effectSeconds = 1.5;
    const bool playsEffects = std::exchange(isAutoPlayEffect, true);
    if (playsEffects) PlayEffect(true);
    RecoverSpecialLogic();
    item.GetNode().SetShowNodes(RoomNode::Controlled::Appearing);
    if (effects.empty()) return Finish(name, animEnd);
    // An animation without effects must not end those of the next one.
    After(this, effectSeconds, [this, name, animEnd, playsEffects] {
        if (playsEffects) StopEffect();
        Finish(name, animEnd);
    });
}

// The callback comes last, because it may leave the room.
void RoomItemGraphic::Finish(const std::string& name, Callback<> animEnd) {
    EventEnum::RoomAnimationEnd.Post(item.GetRoom().Id());
    ChangeSkeletonLoopAnim(name);
    animEnd();
}

void RoomItemGraphic::PlayState(std::string_view state) {
    bool hasController = IsTimedAnimation(state) && animator && animator->Play(state);
    if (!hasController || IsDecorated()) PlaySkeletonAnim(state, /*isLoop=*/false);
}

void RoomItemGraphic::ChangeSkeletonLoopAnim(std::string_view name) {
    if (item.GetNode().Config().isLoop && (name == Room::ANI_FIRST_CONFIRM || name == Room::ANI_NORMAL))
        PlaySkeletonAnim(Room::ANI_NORMAL, /*isLoop=*/true);
}

void RoomItemGraphic::PlaySkeletonAnim(std::string_view name, bool isLoop) {
    for (const auto& skeleton : skeletons) {
        if (!skeleton->Find(name)) continue;
        skeleton->mixTime = 0;
        skeleton->Initialize();
        skeleton->Set(0, name, isLoop);
        skeleton->Advance(0);
    }
}

bool RoomItemGraphic::IsDecorated() const {
    RoomItem::Status status = item.GetRoom().Data().GetNodeStatus(item.GetNode().Id());
    return status == RoomItem::Status::Received || status == RoomItem::Status::ReceivedAll;
}

// --- Effects

void RoomItemGraphic::PlayEffect(bool isShow) {
    for (const auto& effect : effects) {
        if (!effect) continue;
        effect->SetActive(false);
        effect->SetActive(isShow);
    }
}

}
