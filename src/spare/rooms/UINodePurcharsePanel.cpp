#include "spare/rooms/UINodePurcharsePanel.h"

#include "decoration/room/model/RoomView.h"
#include "game/economy/UserData.h"
#include "home/popups/UIPopupNoMoneyController.h"
#include "platform/assets/Assets.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "spare/rooms/BubbleLabelInfo.h"
#include "spare/views/EventTrigger.h"
#include "ui/windows/UIRoot.h"

namespace Game {

namespace {

constexpr auto DragParent = "BuyButton/DragButton", Token = "BuyButton/DragButton/DragObject",
               TargetCircle = "TargetPos", Highlight = "TargetPos/Particle System";

}

void UINodePurcharsePanel::Init(Node& origin) {
    screenOrigin = &origin;
    Node& token = Child(Token);
    CommonUtils::AddEventTrigger(token, PointerEventKind::BeginDrag,
                                 {this, [this](PointerEvent&) { Child("Arrow").SetActive(false); }});
    CommonUtils::AddEventTrigger(token, PointerEventKind::Drag, {this, &UINodePurcharsePanel::OnDrag});
    CommonUtils::AddEventTrigger(token, PointerEventKind::EndDrag, {this, &UINodePurcharsePanel::OnEndDrag});
}

void UINodePurcharsePanel::SetBuyCallback(UIBubble& bubble, const Config::TableRoomNode& row,
                                          UIBubble::OnBubbleClick callback) {
    price = {row.unLockResType, row.unLockPrice};
    Child(Token).Child<Image>("Icon").SetSprite(Assets::FindSprite(std::string(row.iconResName)));
    buyCB = {&bubble, [&bubble, row, callback] { callback(bubble, row); }};
}

void UINodePurcharsePanel::SetInfo(const ResData& cost, const std::string& nodeName) {
    Child<Image>("BuyButton/PriceGroup/CoinImage").SetSprite(UserData::GetResourceIcon(cost.id));
    Child<Text>("BuyButton/PriceGroup/NumberText").SetText(Utils::FormatNumber(cost.count));
    Child<Text>("BuyButton/TitleText").SetText(nodeName.empty() ? "" : Localized(nodeName));
}

// --- The layout

void UINodePurcharsePanel::SetOffset() {
    constexpr float buttonRadius = 80;
    BubbleLabelInfo label(GetNode(), *UIRoot::Instance().mUIRoot);
    Child(Token).SetAnchoredPosition({});
    Child(Token).SetActive(true);
    Child("BuyButton").SetLocalPosition(label.DragOrgPos);

    // The arrow stands halfway between the edges of the button and of the circle.
    Vec2 button = PlaceOf("BuyButton"), target = PlaceOf(TargetCircle);
    Vec2 start = button + (target - button).Normalized() * buttonRadius, way = target - start;
    Node& arrow = Child("Arrow");
    arrow.SetActive(true);
    arrow.SetAnchoredPosition(start + way.Normalized() * ((way.Length() - TargetRadius) / 2));
    arrow.SetLocalAngle(-label.Angle45);
}

void UINodePurcharsePanel::InitSelectUIFlagPosition() {
    if (!screenOrigin) return;
    Vec2 pixels = screenOrigin->ToLocal(GetNode().Position()).XY() * Screen::PixelsPerUnit();
    Vec2 share = RoomView::GetNormalizedPosition(pixels);
    float up = share.y > 0.5f ? -1 : 1;
    Vec2 place{0, 250 * up};
    if (share.x < 0.2f) place = {215, 220 * up};
    if (share.x > 0.5f) place = {-215, 220 * up};
    Child("SelectUIFlag").SetLocalPosition(place);
}

Vec3 UINodePurcharsePanel::GetDragStartPosition() const {
    return Child(DragParent).Position();
}

Vec3 UINodePurcharsePanel::GetDragEndPosition() const {
    return Child(TargetCircle).Position();
}

Vec3 UINodePurcharsePanel::GetSelectUIFlagPos() const {
    return Child("SelectUIFlag").Position();
}

Vec2 UINodePurcharsePanel::PlaceOf(std::string_view path) const {
    return GetNode().ToLocal(Child(path).Position()).XY();
}

// --- The gesture

bool UINodePurcharsePanel::IsTokenInTarget() const {
    return (PlaceOf(Token) - PlaceOf(TargetCircle)).Length() <= TargetRadius;
}

void UINodePurcharsePanel::OnDrag(PointerEvent& event) {
    Child(Token).SetAnchoredPosition(ScreenToLocal(event.position, Child(DragParent)));
    Child(Highlight).SetActive(IsTokenInTarget());
}

void UINodePurcharsePanel::OnEndDrag(PointerEvent&) {
    bool isInside = IsTokenInTarget(), isBought = isInside && UserData::Instance().CanAfford(price);
    Child(Token).SetAnchoredPosition({});
    Child(Token).SetActive(!isBought);
    Child(Highlight).SetActive(false);
    Child("Arrow").SetActive(!isBought);
    if (isBought) {
        AudioManager::PlaySound(SoundId::RoomFurnish);
        buyCB();
    } else if (isInside) {
        UIPopupNoMoneyController::ShowUI();
    }
}

}
