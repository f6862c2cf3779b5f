#pragma once
// The common question to the player:
//
//   CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("UI_quit_game_tips_text"),
//                                         .OKCallback = [] { App::RequestQuit(); },
//                                         .HasCancelButton = true});
#include <functional>
#include <memory>
#include <string>

#include "framework/Game.h"

namespace Platform {
class Sprite;
}

namespace Game {

// Texts are shown as they are: localise them first. Buttons without a text say "OK" and "No".
struct NoticeUIData {
    std::string TitleString;  // empty: the one written in the view
    std::string DescString;
    std::function<void()> OKCallback;
    std::string OKButtonText;
    bool HasCancelButton = false;
    std::function<void()> CancelCallback;  // also of the close button
    std::string CancelButtonText;
    bool HasCloseButton = true;
    bool IsLockSystemBack = false;  // the back key does nothing
    int sortingOrder = 200;         // 0: like any other window
    std::shared_ptr<const Sprite> OkButtonSprite, CancelButtonSprite;
};

namespace CommonUtils {
// There is one such window: a second question takes the place of the first.
void OpenCommonConfirmWindow(NoticeUIData data);
}

}
