#include "ui/widgets/FitHeight.h"

#include <algorithm>

#include "platform/scene/Node.h"

namespace Game {

void FitHeight(Node& window, const Node& list, float contentHeight, float most) {
    const float aroundList = window.Size().y - list.Size().y;
    window.SetSize({window.Size().x, std::min(aroundList + contentHeight, most)});
}

}
