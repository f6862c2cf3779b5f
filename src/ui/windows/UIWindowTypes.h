#pragma once
namespace Game {

enum class UIWindowType : int { Normal, PopupTip, Fixed };

// Every window of a higher layer is drawn above every window of a lower one.
enum class UIWindowLayer : int { None, Under, Currency, Normal, Tips, Notice, Waiting, Max };

// How a window is shown.
struct WindowInfo {
    UIWindowType windowType = UIWindowType::Normal;
    UIWindowLayer windowLayer = UIWindowLayer::Normal;
    bool addUIMask = false;  // adds a dimmed backdrop that closes the window when tapped
};

// A hidden window keeps its view and its state for the next opening.
enum class CloseMode { Hide, Destroy };

}
