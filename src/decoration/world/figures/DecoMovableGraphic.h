#pragma once
#include "decoration/world/figures/IsometricObject.h"
#include "decoration/world/views/DecoGraphic.h"

namespace Game {

// The view of something that walks. It turns with the movement, and neither draws nor animates off screen.
class DecoMovableGraphic : public DecoGraphic {
public:
    Vec2 Position() const;
    void SetPosition(Vec2 position);
    bool Visible() const;
    void Update(float deltaTime);  // tests the visibility ten times a second
    void Leave();

    virtual Vec2 Front() const { return {1, 0}; }
    virtual Vec2 Up() const { return {0, -1}; }
    virtual bool SetDirection(bool isLeft, bool isFront) = 0;  // returns true when PlayMoving is due
    virtual void PlayMoving() = 0;

protected:
    virtual void OnShowGraphic(bool show) = 0;

    Ref<IsometricMoving> isometricMoving;
    float graphicWidth = 50, graphicHeight = 100;  // pixels beyond the screen in which it still counts as visible
    bool isVisible = true;

private:
    float visibleCheckTick = 0;
};

}
