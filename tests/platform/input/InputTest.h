#pragma once
// Base of tests that touch the screen: 768 x 1366 pixels, so that a pixel is a layout unit, with (0, 0) in the middle
// here as for the interface.
#include "platform/SceneTest.h"
#include "platform/draw/Drawable.h"
#include "platform/input/Input.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/Screen.h"

// Catches touches in its node's rectangle and shows nothing.
class Pane : public Platform::Drawable {
public:
    Pane() { catchesTouches = true; }
    void Draw(Platform::DrawList&) override {}
};

class InputTest : public SceneTest {
protected:
    InputTest() {
        Platform::Screen::SetSize(768, 1366);
        canvas = Platform::Node::Create("Canvas", &root);
        canvas->Attach<Platform::ScreenCanvas>();
    }

    // A node of that rectangle which touches meet.
    static Platform::Node* Add(const char* name, Platform::Node* parent, Platform::Rect rect) {
        Platform::Node* node = Platform::Node::Create(name, parent);
        node->SetAnchoredPosition(rect.Center());
        node->SetSizeDelta(rect.Size());
        node->Attach<Pane>();
        return node;
    }

    static void Feed(Platform::TouchPhase phase, Platform::Vec2 at, int finger = 0) {
        Platform::Input::Feed(finger, phase, ToScreen(at));
    }
    static void Press(Platform::Vec2 at, int finger = 0) { Feed(Platform::TouchPhase::Began, at, finger), Frame(); }
    static void Move(Platform::Vec2 to, int finger = 0) { Feed(Platform::TouchPhase::Moved, to, finger), Frame(); }
    static void Release(Platform::Vec2 at, int finger = 0) { Feed(Platform::TouchPhase::Ended, at, finger), Frame(); }
    static void Tap(Platform::Vec2 at) { Press(at), Release(at); }
    static Platform::Vec2 ToScreen(Platform::Vec2 at) { return at + Platform::Vec2{384, 683}; }

    Platform::Node* canvas;
};
