#pragma once
#include <string>

#include "framework/Game.h"
#include "platform/core/Math.h"
#include "platform/scene/Component.h"

namespace Platform {
class CanvasGroup;
class Node;
}

namespace Game {

class UIWindow;

// The root of the whole interface, kept for the whole run: the parent of all windows, the layer of things that follow
// the world, the tutorial's layer and a touch blocker. It makes windows out of views, in the tablet's form where there
// is one.
class UIRoot : public Component {
public:
    static UIRoot& Instance();  // made when first asked for

    Node* mRootCanvas = nullptr;
    Node* mWorldUIRoot = nullptr;  // below the windows
    Node* mUIRoot = nullptr;       // of the windows
    Node* mGuideRoot = nullptr;    // above them
    CanvasGroup* worldCanvasGroup = nullptr;

    // Hidden from nobody yet: the manager places and shows it. None, with an error, when view or class are missing.
    UIWindow* CreateWindow(const std::string& windowName);

    // Input as a whole, through one lock of its own.
    static bool EnableEventSystem();
    static void SetEnableEventSystem(bool on);
    void EnableTouch(bool on);
    void AddTouchBlock();
    void RemoveTouchBlock();
    bool IsInputDisable() const;

    Vec2 GetScreenCanvasScale() const;  // pixels per interface unit
    Vec2 ScreenToLocal(Vec2 screenPoint) const;
    bool IsPointInArea(Vec2 screenPoint, const Node& area) const;
    bool IsTargetCenterInArea(const Node& target, const Node& area) const;
    static Vec2 GetAnchoredPositionRelativeTo(const Node& source, const Node& target);
    // Moves an element so far that it lies on the screen; true when it had to, or lay right at the edge.
    bool FitUIPos(Node* ui, float marginTop, float marginBottom, float marginLeft, float marginRight) const;
    bool FitUIPos(Node* ui, const Node* safeArea) const;

    void OnCreate() override;

private:
    Node* LoadView(const std::string& windowName);
    Node* touchBlock = nullptr;
};

}
