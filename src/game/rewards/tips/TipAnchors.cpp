#include "game/rewards/tips/TipAnchors.h"

#include <algorithm>

#include "platform/input/Input.h"
#include "platform/scene/Node.h"
#include "platform/widgets/ScrollView.h"
#include "ui/windows/UIRoot.h"

namespace Game {

void TipAnchors::Add(Node& button) {
    std::erase_if(buttons, [](const Ref<Node>& known) { return !known; });
    buttons.emplace_back(&button);
}

void TipAnchors::Remove(const Node& button) {
    if (auto found = std::ranges::find(buttons, &button, &Ref<Node>::Get); found != buttons.end()) buttons.erase(found);
}

bool TipAnchors::IsDismissed(const Node& bubble) const {
    auto isScrolled = [](const Ref<Node>& button) {
        auto* list = button ? button->GetInParents<ScrollView>() : nullptr;
        return list && (list->IsDragged() || Input::Wheel() != Vec2{});
    };
    if (std::ranges::any_of(buttons, isScrolled)) return true;
    Vec2 where;
    if (!Input::WentDown(&where)) return false;
    const UIRoot& root = UIRoot::Instance();
    auto isHit = [&](const Ref<Node>& button) {
        return button && button->IsActive() && root.IsPointInArea(where, *button);
    };
    return !root.IsPointInArea(where, bubble) && std::ranges::none_of(buttons, isHit);
}

}
