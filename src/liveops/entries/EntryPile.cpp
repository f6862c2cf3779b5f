#include "liveops/entries/EntryPile.h"

#include <algorithm>
#include <string>

#include "platform/input/Input.h"
#include "platform/input/Pointer.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/LayoutElement.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/ScrollView.h"
#include "platform/widgets/Text.h"
#include "ui/widgets/RedDot.h"

namespace Game {

namespace {

void SetInRow(Node& icon, bool isInRow) {
    auto* element = icon.Require<LayoutElement>();
    LayoutElement::Sizes sizes = element->GetSizes();
    sizes.ignoresGroup = !isInRow;
    element->SetSizes(sizes);
}

void Show(CanvasGroup& icon, bool isShown) {
    icon.SetAlpha(isShown ? 1 : 0);
    icon.SetCatchesTouches(isShown);
}

// The parts of an icon lie on its face, which is its root or the icon itself.
const Node* FindPart(const Node& icon, const std::string& part) {
    const Node* found = icon.Find("Root/" + part);
    return found ? found : icon.Find(part);
}

bool ShowsPart(const Node& icon, const std::string& part) {
    const Node* found = FindPart(icon, part);
    return found && found->IsActiveSelf();
}

bool CostsMoney(const Node* icon) {
    return ShowsPart(*icon, "Price");
}

// Some icons have no dot, but a button on which a prize is claimed. The button of an offer only names its price.
bool HasNews(const Node& icon) {
    return ShowsPart(icon, "RedPoint") || (ShowsPart(icon, "Button") && !CostsMoney(&icon));
}

}

void EntryPile::OnCreate() {
    GetNode().Get<Button>()->clicked.Add({this, &EntryPile::Turn});
}

void EntryPile::OnLate() {
    HideCovered();
    Vec2 finger;
    if (!isSpread || !Input::WentDown(&finger)) return;
    const Node* touched = HitTop(finger).node;  // also between two icons, where a drag of their list may begin
    if (!touched || !touched->IsDescendantOf(&GetNode().GetInParents<ScrollView>()->GetNode())) Turn();
}

void EntryPile::Turn() {
    isSpread = !isSpread;
    if (isSpread && aside == Vec2())  // Another icon of the row lies here now.
        After(this, Input::DoubleTap, [lock = InputLock(this, "the icons spread")] {});
    spreadChanged.Raise();
}

void EntryPile::Gather(const Icons& icons, const Room& room) {
    Icons loose(icons.begin() + static_cast<std::ptrdiff_t>(std::min(room.fixed, icons.size())), icons.end());
    std::ranges::reverse(loose);
    std::ranges::stable_partition(loose, CostsMoney);
    const bool isNeeded = icons.size() > room.places;
    isSpread = isSpread && isNeeded;
    loose.resize(isNeeded ? std::min(icons.size() - room.places + 1, loose.size()) : 0);

    aside = room.aside;
    const bool spreadsInRow = isSpread && aside == Vec2();
    for (const Ref<Node>& icon : held)
        if (icon) Show(*icon->Require<CanvasGroup>(), true);
    held.assign(loose.begin(), loose.end());
    for (Node* icon : loose) icon->Require<CanvasGroup>();
    HideCovered();
    for (Node* icon : icons) SetInRow(*icon, spreadsInRow || !Holds(*icon));

    GetNode().SetActive(isNeeded);
    Child("Root/Count").SetActive(!isSpread);
    Child("Root/Back").SetActive(isSpread);
    Child("Root/Offers").SetActive(!isSpread && std::ranges::all_of(loose, CostsMoney));
    Child<Text>("Root/Count").SetText("+" + std::to_string(loose.size()));
    ShowDot();
}

// Dozens of icons can lie here, and would cost more to draw than the whole board. A lesson lifts one by a canvas.
void EntryPile::HideCovered() {
    for (const Ref<Node>& icon : held)
        if (auto* group = icon ? icon->GetEnabled<CanvasGroup>() : nullptr)
            Show(*group, isSpread || icon->GetEnabled<Canvas>());
}

void EntryPile::FollowLayout() {
    if (isSpread && aside == Vec2()) return;
    constexpr int rows = 6;
    int i = 0;
    for (const Ref<Node>& icon : held) {
        if (!icon) continue;
        icon->SetInset(Node::Edge::Left, 0, icon->Size().x);
        icon->SetInset(Node::Edge::Top, 0, icon->Size().y);
        Vec3 place = GetNode().LocalPosition();
        if (isSpread)
            place += Vec3{aside.x * static_cast<float>(1 + i / rows), aside.y * static_cast<float>(i % rows), 0};
        icon->SetLocalPosition(place);
        ++i;
    }
}

void EntryPile::ShowDot() {
    auto hasNews = [](const Ref<Node>& icon) { return icon && HasNews(*icon); };
    Child<RedDot>("Root/RedPoint").SetOn(!isSpread && std::ranges::any_of(held, hasNews));
}

bool EntryPile::Holds(const Node& icon) const {
    return std::ranges::count(held, &icon, &Ref<Node>::Get) > 0;
}

EntryPile* EntryPile::Over(const Node& icon) {
    for (const Node* sibling : icon.Parent()->Children())
        if (auto* pile = sibling->Get<EntryPile>(); pile && !pile->isSpread && pile->Holds(icon)) return pile;
    return nullptr;
}

}
