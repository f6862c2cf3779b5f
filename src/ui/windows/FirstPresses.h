#pragma once

namespace Game {

class UIWindow;

// For a window that opens while the finger is busy with what lies below: its buttons and the back key do nothing for
// half a second, and a second longer if quick taps go on. Else one of those for Play or for a producer would buy what
// the window offers there, and the key would close it unread. After that time, they are meant for the window. Each
// window that no button has called for does this by itself.
void IgnoreFirstPresses(UIWindow& window);

}
