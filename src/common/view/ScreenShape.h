#pragma once
#include "framework/Game.h"

namespace Platform {
class Node;
}

namespace Game {

// Tells what kind of screen this is, and moves views clear of a notch.
class ScreenShape {
public:
    static float GetScreenRatio();  // the long side divided by the short side
    static bool IsLE_16_10();       // tablets: at most 1.605
    static bool IsWideScreenDevice();
    static bool IsPad();
    static float Px2Dp(float px);
    static float Dp2Px(float dp);

    static int TopInset();      // pixels above the safe area
    static float BelowNotch();  // the same in layout units: how far down a view begins that keeps clear of the notch
    static bool IsNotch() { return TopInset() > 0; }
    static int SafeAreaOffset() { return TopInset() - TopInset() / 2; }
    // Moves a view's upper edge below the notch, with a margin; does nothing if there is no notch.
    static void NotchAdapte(Node* view);
    static void NotchAdapte(Node* view, float offsetSet);
    // For a window that stands right below the counters, which a notch pushes down: its "Root" moves with them, and the
    // view shrinks as far as it must to keep its lower edge on the screen.
    static void StayBelowCounters(Node& window);
    // Pop-ups are smaller on a tablet, and in a wide window as small as it takes to show them whole.
    static void FitPopUp(Node& view);
    // Shows whichever of the two children suits this screen, and returns it.
    static Node* GetParObjByPlatform(Node& uiObj, const char* objNamePad, const char* objName);
};

}
