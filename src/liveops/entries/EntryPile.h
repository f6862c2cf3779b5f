#pragma once
// The last of the places that a screen has for entry icons. What finds no room lies under it: offers first, then what
// stands last. A tap spreads the pile out; another one, or a touch beside their list, gathers it again. The covered
// icons stay active, so tokens fly to them and lessons lift them up, but they are neither drawn nor touched.
//
//   pile.spreadChanged.Add({this, &SideBar::Arrange});
//   pile.Gather(icons, {.places = 6, .aside = {-112, 120}});
//   RebuildNow(content);
//   pile.FollowLayout();
#include <vector>

#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/core/Math.h"
#include "platform/core/Object.h"
#include "platform/scene/Component.h"

namespace Game {

class EntryPile : public Component {
public:
    using Icons = std::vector<Node*>;
    struct Room {
        size_t places;
        size_t fixed = 0;  // so many icons, from the first, are never covered
        Vec2 aside = {};   // from icon to icon in the columns beside the pile; by default they spread out in their row
    };
    // Takes the icons that are shown now, in their order. They are the pile's siblings.
    void Gather(const Icons& icons, const Room& room);
    void FollowLayout();
    void ShowDot();  // if a covered icon has one, or a prize to claim
    void Close() { isSpread = false; }
    CallbackList<> spreadChanged;

    // Returns the pile under which an icon lies, or null.
    static EntryPile* Over(const Node& icon);

    void OnCreate() override;
    void OnLate() override;

private:
    void Turn();
    void HideCovered();
    bool Holds(const Node& icon) const;

    std::vector<Ref<Node>> held;
    Vec2 aside;
    bool isSpread = false;
};

}
