#include "decoration/room/ui/bubbles/UIBubble.h"

#include "decoration/room/model/RoomManager.h"
#include "decoration/world/ui/ChoiceBar.h"
#include "game/economy/UserData.h"
#include "platform/assets/Assets.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"

namespace Game {

namespace {

void ReplaceSprite(Image& image, const std::string& name) {
    if (name.empty() || (image.GetSprite() && image.GetSprite()->name == name)) return;
    if (SpritePtr sprite = Assets::FindSprite(name)) image.SetSprite(sprite);
}

const char* BubbleBackground(int nodeBehaviour, bool costsVideo) {
    if (costsVideo) return "ui_home_main_bg_buildTouchPointSpecial2";
    if (nodeBehaviour < 1) return "ui_home_main_bg_buildTouchPoint";
    return nodeBehaviour == 2 ? "ui_home_main_bg_buildTouchPointSpecial3" : "ui_home_main_bg_buildTouchPointSpecial";
}

}

void UIBubble::Init(const Config::TableRoomNode& nodeConfig, OnBubbleClick onBubbleClick) {
    config = nodeConfig;
    clicked = std::move(onBubbleClick);
    GetNode().SetName(Format("{0}_{1}", GetNode().Name(), Id()));
    Child("PlaceBg/vfx_hint").SetActive(false);
    SetArrowActive(false);
    Child<Button>("PlaceBg").clicked.Add({this, &UIBubble::onClick});
    UpdateStatus();
}

void UIBubble::UpdateStatus() {
    Room* room = RoomManager::Instance().CurrentInRoom();
    if (!room || !room->GetNode(Id())) return;
    bool costsVideo = config.isRvGet || room->Data().isRVGetAttachedNode(Id());
    bool isForSale = room->Data().GetNodeStatus(Id()) == RoomItem::Status::UnLock;
    ReplaceSprite(Child<Image>("PlaceBg/PlaceIcon"), config.iconResName);
    ReplaceSprite(Child<Image>("PlaceBg/Background"), BubbleBackground(config.nodeBehaviour, costsVideo));
    Child("PlaceBg/Video").SetActive(costsVideo);
    ShowPrice(isForSale && !costsVideo && config.nodeBehaviour < 1 && config.unLockPrice > 0);
    Child("PlaceBg/vfx_hint").SetActive(config.nodeBehaviour < 1 && (config.isRvGet || !isForSale || CanAfford()));
}

void UIBubble::ShowPrice(bool isShown) {
    constexpr float low = 112, high = 142;
    Node &card = Child("PlaceBg"), &row = card.Child("Price");
    card.SetSize({card.Size().x, isShown ? high : low});
    row.SetActive(isShown);
    ChoiceBar::ShowCost(row, {config.unLockResType, config.unLockPrice});
}

bool UIBubble::CanAfford() const {
    return UserData::Instance().CanAfford(config.unLockResType, config.unLockPrice);
}

SpritePtr UIBubble::IconSprite() const {
    return Child<Image>("PlaceBg/PlaceIcon").GetSprite();
}

void UIBubble::onClick() {
    clicked(*this, config);
}

void UIBubble::SetArrowActive(bool isActive) {
    Child("PlaceBg/Arrow").SetActive(isActive);
}

// --- Its place

float UIBubble::Size() const {
    return GetNode().Size().y;
}

Vec2 UIBubble::GetPosition() const {
    return GetNode().LocalPosition().XY();
}

void UIBubble::JumpTo(Vec2 position) {
    gliding.Kill();
    GetNode().SetLocalPosition(position);
}

void UIBubble::GlideTo(Vec2 position) {
    constexpr float seconds = 1;
    gliding.Kill();
    gliding = Tween::MoveLocal(GetNode(), position, seconds);
}

}
