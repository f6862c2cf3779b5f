#pragma once
namespace Game {

enum class UIWindowType : int { Normal, PopupTip, Fixed };

// Every window of a higher layer is drawn above every window of a lower one.
enum class UIWindowLayer : int { None, Under, Currency, Normal, Tips, Notice, Waiting, Max };

}
