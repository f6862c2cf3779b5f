#include "decoration/room/ui/UISelectableItem.h"

#include "common/view/ShieldButtonOnClick.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"

namespace Game {

void UISelectableItem::OnCreate() {
    GetNode().Require<Animator>()->SetEnabled(false);
    CommonUtils::SetShieldButUnEnable(&GetNode());
    GetNode().Require<Button>()->clicked.Add({this, [this] { clicked(); }});
    SetSelected(false);
}

void UISelectableItem::SetSelected(bool selected, Price price) {
    Child("SelectedBase").SetActive(selected);
    Child("NormalBase").SetActive(!selected);
    Child("NoBadge/SelectedIndicator").SetActive(selected && price == Price::Hidden);
}

void UISelectableItem::ShowBadge(Badges badges) {
    Child("NoBadge").SetActive(badges.plain);
    Child("WithPremiumBadge").SetActive(badges.premium);
    showPriceBadge = badges.price;
}

void UISelectableItem::SetIcon(SpritePtr icon) {
    Child<Image>("UIIconMask/IconTesture").SetSprite(std::move(icon));
}

void UISelectableItem::SetNew(bool isNew) {
    Child("UINewTag").SetActive(isNew);
}

void UISelectableItem::updateStatus(bool newTag) {
    constexpr double delay = 0.3, seconds = 3.3;
    if (!newTag) return;
    Animator* animator = GetNode().Require<Animator>();
    animator->SetEnabled(true);
    After(animator, delay, [animator] { animator->Play("FurnitureItem_unlock_animate"); });
    After(animator, delay + seconds, [animator] { animator->SetEnabled(false); });
}

}
