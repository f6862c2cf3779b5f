#pragma once
// Overrides the size that a node asks of its layout group.
#include "platform/scene/Component.h"

namespace Platform {

class LayoutElement : public Component {
public:
    static constexpr auto componentKind = ComponentType::LayoutElement;
    struct Sizes {  // a negative value means no override
        float minWidth = -1, minHeight = -1, preferredWidth = -1, preferredHeight = -1, flexibleWidth = -1,
              flexibleHeight = -1;
        bool ignoresGroup = false;  // the parent's layout group skips this node
        bool operator==(const Sizes&) const = default;
    };
    const Sizes& GetSizes() const { return sizes; }
    void SetSizes(const Sizes& value);

    void OnShow() override;
    void OnHide() override;

private:
    Sizes sizes;
};

}
