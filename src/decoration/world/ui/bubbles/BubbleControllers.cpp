#include "decoration/world/ui/bubbles/BubbleControllers.h"
#include "decoration/room/windows/UIPopupDescriptionController.h"

#include <algorithm>

#include "decoration/world/model/DecoManager.h"
#include "decoration/world/ui/ChoiceBar.h"
#include "decoration/world/ui/bubbles/NodeBubbleManager.h"
#include "framework/SceneFsm.h"
#include "game/economy/UserData.h"
#include "home/window/UIHomeMainController.h"
#include "platform/animation/Animator.h"
#include "platform/assets/Assets.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/view/PlayAnimation.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

constexpr auto Glow = "PlaceBg/vfx_hint", PriceRow = "PlaceBg/Offer/Price";

}

// --- All kinds

void NodeBubble::OnCreate() {
    Child<Button>("PlaceBg").clicked.Add({this, [this] {
                                              if (boundNode) OnTap();
                                          }});
}

void NodeBubble::OnLate() {
    boundNode ? FollowTargetBase::OnLate() : NodeBubbleManager::Instance().UnLoadOrphans();
}

void NodeBubble::BindNode(DecoNode* value) {
    FollowTargetBase::BindNode(value);
    GetNode().SetActive(false);
    for (const char* part : {Glow, PriceRow})
        if (Node* shown = GetNode().Find(part)) shown->SetActive(false);
    UpdateIcon(value->Config().icon);
}

void NodeBubble::UpdateIcon(std::string_view iconName) {
    if (SpritePtr sprite = iconName.empty() ? nullptr : Assets::FindSprite(iconName))
        GetNode().FindDeep("PlaceIcon")->Get<Image>()->SetSprite(sprite);
}

// --- The next place

void SuggestBubbleController::BindNode(DecoNode* value) {
    NodeBubble::BindNode(value);
    const DecoTables::TableNodes& row = value->Config();
    ChoiceBar::ShowCost(Child(PriceRow), {row.costId, row.price});
    GuideSubSystem::Instance().RegisterTarget(GuideTargetType::TouchBubble, &GetNode(), {.topLayers = {&GetNode()}});
}

void SuggestBubbleController::UpdateStatus() {
    if (!boundNode) return;
    Child(Glow).SetActive(boundNode->IsOwned() || boundNode->CanAfford());  // the door to a room is open
    Child(PriceRow).SetActive(!boundNode->IsOwned() && !boundNode->IsFree());
}

// Steps out from under the event icons at the sides, while its tail goes on pointing at the place. Below the counters
// and buttons at the top it sinks over its place, as far down as that goes.
Vec3 SuggestBubbleController::KeepClear(Vec3 position) {
    const Node& layer = *GetNode().Parent();
    const Rect own = GetNode().LocalRect();
    const Vec2 place = layer.ToLocal(position).XY();
    Vec2 tip = place;
    const std::optional<float> edge = CountersEdge();
    const Node* foot = boundNode->ViewNode();
    if (edge && foot && !boundNode->IsOwned()) {
        const float height = place.y - layer.ToLocal(PlaceOnScreen(foot->Position())).y;
        tip.y -= std::clamp(place.y + own.Top() - *edge, 0.f, std::max(height, 0.f));
    }
    constexpr float gap = 8;
    float aside = 0;
    for (auto side : {UIHomeMainController::AuxUIType::Left, UIHomeMainController::AuxUIType::Right}) {
        const SuperMainController* bar = UIHomeMainController::GetAuxController(side);
        const Node* icons = bar ? bar->GetTransform() : nullptr;
        if (!icons || boundNode->IsOwned()) continue;  // over a door it has company that would not step aside
        Vec3 corners[4];
        icons->GetWorldCorners(corners);
        const Vec2 low = layer.ToLocal(corners[0]).XY(), high = layer.ToLocal(corners[2]).XY();
        const bool isLeft = side == UIHomeMainController::AuxUIType::Left;
        const float covered = gap + (isLeft ? high.x - (tip.x + own.x) : tip.x + own.Right() - low.x);
        // It moves gently when the lane is dragged past the last icon, and leaves the screen together with its place.
        const float beside = std::min(high.y, tip.y + own.Top()) - std::max(low.y, tip.y + own.y);
        const float step = std::clamp(std::min(covered, 2 * beside), 0.f, own.width);
        aside += isLeft ? step : -step;
    }
    const float tailReach = own.width / 2 - 36;
    Node& tail = Child("PlaceBg/Speech/Tail");
    const Vec2 tailPlace{std::clamp(-aside, -tailReach, tailReach), tail.AnchoredPosition().y};
    if (tail.AnchoredPosition() != tailPlace) tail.SetAnchoredPosition(tailPlace);
    return aside == 0 && tip == place ? position : layer.ToWorld({tip.x + aside, tip.y, 0});
}

void SuggestBubbleController::OnTap() {
    if (!SceneFsm::IsAtHome()) return;
    if (boundNode->BindRoomConfig() && boundNode->IsOwned())
        DecoManager::Instance().EnterRoomOf(*boundNode);
    else
        DecoManager::Instance().SelectNode(*boundNode);
    GuideSubSystem::Instance().FinishCurrent(GuideTargetType::TouchBubble);
}

// --- The other kinds

void LockBubbleController::PlayUnLockAnim(Callback<> action) {
    XUtility::PlayAnimation(GetNode().Get<Animator>(), "appear", std::move(action));
}

void LockBubbleController::HideNodeBuyUI() {
    GetNode().SetActive(false);
}

void LockBubbleController::OnTap() {
    if (SceneFsm::IsAtHome()) DecoManager::Instance().SelectNode(*boundNode);
}

void PlayBubbleController::OnTap() {
    if (!SceneFsm::IsAtHome()) return;
    NodeBubbleManager& manager = NodeBubbleManager::Instance();
    manager.UnLoadBubble(NodeBubbleManager::BubbleType::Play, *boundNode);
    manager.playTapped.Raise(*boundNode);
}

void RoomHelpBubbleController::BindNode(DecoNode* value) {
    NodeBubble::BindNode(value);
    UpdateIcon("ui_icon_noode_description");
}

void RoomHelpBubbleController::OnTap() {
    UIManager::Open<UIPopupDescriptionController>({boundNode->GetBuildingRoom()});
}

}
