#include "events/minigames/newbie_room/NewbieRoomDragItem.h"

#include "events/minigames/newbie_room/NewbieRoomConfigManager.h"
#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Image.h"

namespace Game {

void NewbieRoomDragItem::Init(Node& mask, Node& aboveMask) {
    insideCrate = &mask;
    aboveCrate = &aboveMask;
}

void NewbieRoomDragItem::Show(const Config::NewbieRoomNode& piece, Node& place) {
    auto& image = GetNode().Child<Image>("");
    image.SetSprite(Assets::FindSprite("NewbieRoomAtlas", piece.DragImage));
    image.SetNaturalSize();
    originalPosition = {piece.OriginalX, piece.OriginalY};
    snapDistance = static_cast<float>(piece.SnapDistance);
    targetPosition = &place;
    Tween::KillOf(&GetNode());
    GetNode().SetParent(insideCrate.Get());
    GetNode().SetAnchoredPosition(originalPosition);
    GetNode().SetActive(true);
}

bool NewbieRoomDragItem::IsInPlace() const {
    const Vec3 place = GetNode().Parent()->ToLocal(targetPosition->Position()), here = GetNode().LocalPosition();
    return Vec2{place.x - here.x, place.y - here.y}.Length() <= snapDistance;
}

void NewbieRoomDragItem::OnPointerDown(PointerEvent& event) {
    constexpr float offectY = 0.3f;  // in the world: the piece shows above the finger
    if (IsCarried()) return;
    finger = event.pointer;
    isDragged = false;
    Tween::KillOf(&GetNode());
    GetNode().SetParent(aboveCrate.Get(), Keep::World);
    GetNode().SetPosition(GetNode().Position() + Vec3{0, offectY});
    const Vec3 here = GetNode().LocalPosition();
    grip = Vec2{here.x, here.y} - ScreenToLocal(event.position, *aboveCrate);
    lifted();
}

void NewbieRoomDragItem::OnDrag(PointerEvent& event) {
    if (event.pointer != finger) return;
    isDragged = true;
    const Vec2 to = ScreenToLocal(event.position, *aboveCrate) + grip;
    GetNode().SetLocalPosition({to.x, to.y});
    moved(IsInPlace());
}

void NewbieRoomDragItem::OnPointerUp(PointerEvent& event) {
    constexpr float returnTime = 0.3f;
    if (event.pointer != finger) return;
    finger = -1;
    const bool isInPlace = isDragged && IsInPlace();  // some belong close to the crate, and a tap is no answer
    Log::Debug(isInPlace ? "Puzzle piece placed correctly!" : "Puzzle piece returned to original position.");
    GetNode().SetActive(!isInPlace);
    GetNode().SetParent(insideCrate.Get(), Keep::World);
    if (isInPlace) return placed();
    Tween::MoveAnchored(GetNode(), originalPosition, returnTime).SetEase(Ease::OutBack);
    returned();
}

}
