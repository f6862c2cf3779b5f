#pragma once
#include <optional>
#include <string>

#include "framework/Game.h"
#include "platform/core/Math.h"
#include "platform/scene/Component.h"
#include "ui/windows/PressSound.h"

namespace Platform {
class CanvasGroup;
class Node;
}

namespace Game {

class UIWindow;

// The root of the whole interface; it lives for the whole run. It holds the windows, the layer of elements that follow
// the world, the tutorial layer and a touch blocker. It creates windows from their views, and prefers a view's "_Pad"
// variant on tablets.
class UIRoot : public Component {
public:
    static UIRoot& Instance();  // creates it on first use

    Node* mRootCanvas = nullptr;
    Node* mWorldUIRoot = nullptr;  // lies below the windows
    Node* mUIRoot = nullptr;       // is the parent of the windows
    Node* mGuideRoot = nullptr;    // lies above the windows
    CanvasGroup* worldCanvasGroup = nullptr;

    // UIManager calls this and then sorts and opens the window. Logs and returns null if the view or class is missing.
    UIWindow* CreateWindow(const std::string& windowName);

    // Switches all input on and off. The switch holds one input lock of its own.
    static bool EnableEventSystem();
    static void SetEnableEventSystem(bool on);
    void EnableTouch(bool on);
    void AddTouchBlock();
    void RemoveTouchBlock();
    bool IsInputDisable() const;

    // The reference resolutions. The short side becomes the width of the interface in layout units.
    enum class ECanvasScaler : int { S1365_768, S1334_750 };
    static void SwitchCanvasScaler(ECanvasScaler scaler);
    Vec2 GetScreenCanvasScale() const;  // returns pixels per layout unit
    static Rect CameraPlanes();         // returns what the interface camera sees, in world units

    Vec2 ScreenToLocal(Vec2 screenPoint) const;
    bool IsPointInArea(Vec2 screenPoint, const Node& area) const;
    bool IsTargetCenterInArea(const Node& target, const Node& area) const;
    static Vec2 GetAnchoredPositionRelativeTo(const Node& source, const Node& target);
    // Moves an element until it lies on the screen. Returns true if it had to move or lay exactly on a limit.
    bool FitUIPos(Node* ui, float marginTop, float marginBottom, float marginLeft, float marginRight) const;
    bool FitUIPos(Node* ui, const Node* safeArea) const;

    void OnCreate() override;

private:
    Node* LoadView(const std::string& windowName);
    Node* touchBlock = nullptr;
    std::optional<PressSound> pressSound;
};

}
