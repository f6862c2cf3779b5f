#pragma once
namespace Game {

enum class UIWindowType : int { Normal, PopupTip, Fixed };

// Every window of a higher layer is drawn above every window of a lower one.
enum class UIWindowLayer : int { None, Under, Currency, Normal, Tips, Notice, Waiting, Max };

// A hidden window keeps its view and its state for the next opening.
enum class CloseMode { Hide, Destroy };

}
