#pragma once
// The room that a node asks for, in place of what its contents ask for.
#include "platform/scene/Component.h"

namespace Platform {

class LayoutElement : public Component {
public:
    static constexpr auto componentKind = ComponentType::Room;
    struct Wishes {  // below 0: no wish of its own
        float minWidth = -1, minHeight = -1, preferredWidth = -1, preferredHeight = -1, flexibleWidth = -1,
              flexibleHeight = -1;
        bool ignoresGroup = false;  // takes no place in its parent's group and stays where it is
        bool operator==(const Wishes&) const = default;
    };
    const Wishes& GetWishes() const { return wishes; }
    void SetWishes(const Wishes& value);

    void OnShow() override;
    void OnHide() override;

private:
    Wishes wishes;
};

}
