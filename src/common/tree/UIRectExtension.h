#pragma once
// Places a rectangle against the edges of its parent from code. Margins count inwards from the edges that are named.
#include "framework/Game.h"
#include "platform/core/Math.h"

namespace Platform {
class Camera;
class Node;
}

namespace Game {

enum class AnchorType : int { BOTTOM = 1, RIGHT_TOP, LEFT, LEFT_TOP, MIDDLE, RIGHT_BOTTOM, RIGHT, LEFT_BOTTOM, TOP };

namespace UIRectExtension {
void SetUIRectAnchor(Node& rect, AnchorType type);  // ignores an unknown type
void MoveOrigin(Node& rect);                        // centres it at scale 1
void SetFullRect(Node& rect);                       // stretches it over its parent
void SetLocalPositionZ(Node& node, float z);
void CopyPositionFrom(Node& to, const Node& from);
void SetMargin(Node& rect, AnchorType type, Vec2 margin);  // keeps the anchors; pivot and anchors must be centred
void SetAnchorWithMarginAndSize(Node& rect, AnchorType type, Vec2 margin, Vec2 size);  // leaves a centred axis alone
void SetAnchorWithMargin(Node& rect, AnchorType type, Vec2 margin);
}

namespace XUtility {
Rect GetWorldRect(const Node& rect);                      // ignores rotation
Rect GetCameraWorldRect(const Camera* camera = nullptr);  // null means the camera of the interface
bool Near(Vec3 a, Vec3 b, float threshold);               // on each axis
}

}
