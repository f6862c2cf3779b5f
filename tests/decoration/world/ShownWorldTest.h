#pragma once
// Base of tests that play in the shown world, on a screen of 768 x 1366 pixels.
#include "GameTest.h"
#include "decoration/world/camera/PinchMapComponent.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/views/DecoWorldGraphic.h"
#include "platform/input/Input.h"
#include "platform/scene/Screen.h"

class ShownWorldTest : public GameTest {
protected:
    static constexpr int Signpost = 101101, FallenSignpost = 1011010, OakSignpost = 1011011, EnamelSign = 1011012;

    void EnterWorld(int mendedNodes = 0) {
        StartGame();
        Play("option world-mend " + std::to_string(mendedNodes), "run 0.6");
    }

    static Game::DecoManager& Deco() { return Game::DecoManager::Instance(); }
    static Game::DecoWorldGraphic& View() { return Game::DecoWorldGraphic::Of(*Deco().CurrentWorld()); }
    static Game::PinchMapComponent& Map() { return *View().PinchMap(); }
    static Platform::Vec2 Centre() { return Deco().GetCamera()->GetNode().Position().XY(); }
    static void Look(Platform::Vec2 at, float scale = 1) { View().Camera().AreaFocusWithoutSuggestNode(at, scale); }
    static bool Shows(int itemId) {
        const Platform::Node* view = Deco().FindItem(itemId)->ViewNode();
        return view && view->IsActive();
    }

    // Each takes one frame.
    static void Feed(Platform::TouchPhase phase, Platform::Vec2 pixels) {
        Platform::Input::Feed(0, phase, pixels);
        Frame(1. / 60);
    }
    static void Press(Platform::Vec2 pixels) { Feed(Platform::TouchPhase::Began, pixels); }
    static void Move(Platform::Vec2 pixels) { Feed(Platform::TouchPhase::Moved, pixels); }
    static void Lift(Platform::Vec2 pixels) { Feed(Platform::TouchPhase::Ended, pixels); }
};
