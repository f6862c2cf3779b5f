#pragma once
#include "framework/Game.h"

namespace Platform {
class Node;
}

namespace Game {

// What kind of screen this is, and how views make room for a notch.
class ScreenShape {
public:
    static float GetScreenRatio();  // long side by short side
    static bool IsLE_16_10();       // tablets: at most 1.605
    static bool IsWideScreenDevice();
    static bool IsPad();
    static float Px2Dp(float px);
    static float Dp2Px(float dp);

    static int TopInset();  // pixels above the safe area
    static bool IsNotch() { return TopInset() > 0; }
    static int SafeAreaOffset() { return TopInset() - TopInset() / 2; }
    // Moves a view's upper edge below the notch, with a margin; nothing without one.
    static void NotchAdapte(Node* view);
    static void NotchAdapte(Node* view, float offsetSet);
    // Of two children, shows the one for this screen and answers with it.
    static Node* GetParObjByPlatform(Node& uiObj, const char* objNamePad, const char* objName);
};

}
