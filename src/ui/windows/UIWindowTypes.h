#pragma once
namespace Game {

enum class UIWindowType : int { Normal, PopupTip, Fixed };

// Also the drawing rank: every window of a higher layer lies above every window of a lower one.
enum class UIWindowLayer : int { None, Under, Currency, Normal, Tips, Notice, Waiting, Max };

}
