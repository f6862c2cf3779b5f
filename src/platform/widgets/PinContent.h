#pragma once
#include "platform/scene/Layout.h"
#include "platform/scene/Node.h"

namespace Platform {

// Anchors a list's content at one edge of its viewport (0: left or bottom, 1: right or top), so that it grows away from
// that edge and its anchored position is the scrolled distance. Content that is pinned there already does not move.
inline void PinContent(Node& content, Axis axis, float edge) {
    RectPlacement place = content.Placement();
    if (Along(place.pivot, axis) == edge && Along(place.anchorMin, axis) == edge) return;
    Along(place.pivot, axis) = Along(place.anchorMin, axis) = Along(place.anchorMax, axis) = edge;
    Along(place.anchoredPosition, axis) = 0;
    Along(place.sizeDelta, axis) = Along(content.Size(), axis);
    content.SetPlacement(place);
}

}
