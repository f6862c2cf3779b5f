#pragma once
// Sizes and places a widget's rectangle. Resizing keeps the pivot where it is, and placing keeps z.
#include "platform/scene/Node.h"

namespace Game::WidgetRectExtensions {

using Platform::Node;
using Platform::Vec2;

inline void SetWidth(Node& rect, float width) {
    rect.SetSize({width, rect.Size().y});
}

inline void SetHeight(Node& rect, float height) {
    rect.SetSize({rect.Size().x, height});
}

inline void SetPivotAndAnchors(Node& rect, Vec2 share) {
    rect.SetPivot(share);
    rect.SetAnchors(share, share);
}

inline void SetLocalPosition(Node& rect, Vec2 position) {
    rect.SetLocalPosition({position, rect.LocalPosition().z});
}

// Moves the rectangle so that a corner, given in shares of its size, is at a position in the parent's space.
inline void SetCornerPosition(Node& rect, Vec2 corner, Vec2 position) {
    Vec2 toPivot = rect.Pivot() - corner, size = rect.Size();
    SetLocalPosition(rect, position + Vec2{toPivot.x * size.x, toPivot.y * size.y});
}

inline void SetLeftBottomPosition(Node& rect, Vec2 position) {
    SetCornerPosition(rect, {0, 0}, position);
}

inline void SetLeftTopPosition(Node& rect, Vec2 position) {
    SetCornerPosition(rect, {0, 1}, position);
}

inline void SetRightBottomPosition(Node& rect, Vec2 position) {
    SetCornerPosition(rect, {1, 0}, position);
}

inline void SetRightTopPosition(Node& rect, Vec2 position) {
    SetCornerPosition(rect, {1, 1}, position);
}

}
