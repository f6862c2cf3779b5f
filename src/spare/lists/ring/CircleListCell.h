/*
 * Turns a cell's distance from the marker into a scale for the node given to SetScaleTransform.
 * The view calls UpdateScaleTrans on its shown cells as the content moves. Until a node is given,
 * the scale is computed but applied to nothing.
 */
#pragma once
#include "platform/scene/Layout.h"
#include "spare/lists/ring/ScrollCell.h"

namespace Game {

// A cell of a carousel. It scales the node that the data source gave it by its distance from the marker.
class CircleListCell : public ScrollCell {
public:
    float itemPos = 0, centerPos = 0, disPos = 0, maxScaleDis = 0, minScaleDis = 0, scale = 1;

    void SetScaleTransform(Node* scaled) override { scaleTrans = scaled; }
    void SetScale(float x, float y, float z) override {
        if (scaleTrans) scaleTrans->SetLocalScale(Vec3{x, y, z});
    }
    void UpdateScaleTrans(Vec3 contentPosition, const Node& marker, bool horizontal, bool vertical, float selected,
                          float unselected) override {
        if (horizontal || vertical) {
            Axis axis = horizontal ? Axis::X : Axis::Y;
            itemPos = horizontal ? contentPosition.x + GetPosX() + GetWidth() / 2
                                 : contentPosition.y + GetPosY() - GetHeight() / 2;
            centerPos = Along(marker.LocalPosition().XY(), axis);
            // A centre up to minScaleDis from the marker gets `selected`, one at maxScaleDis or
            // beyond gets `unselected`. With cell and marker both 100 wide the limits are 25 and
            // 100, so at 62.5 closeness is 0.5.
            maxScaleDis = ((horizontal ? GetWidth() : GetHeight()) + Along(marker.Size(), axis)) / 2;
            minScaleDis = Along(GetNode().Size(), axis) / 4;
            disPos = std::abs(itemPos - centerPos);
        }
        // When cell and marker have no size both limits are 0, and the division must be skipped.
        float closeness = maxScaleDis > minScaleDis ? 1 - (disPos - minScaleDis) / (maxScaleDis - minScaleDis) : 1;
        scale = std::min(std::max(LerpUnclamped(unselected, selected, closeness), unselected), selected);
        SetScale(scale, scale, scale);
    }

private:
    Ref<Node> scaleTrans;
};

}
