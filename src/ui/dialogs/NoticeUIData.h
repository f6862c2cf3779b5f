#pragma once
// Asks the player a question, or tells them something.
//
//   CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("UI_quit_game_tips_text"),
//                                         .OKCallback = [] { App::RequestQuit(); },
//                                         .HasCancelButton = true});
#include <memory>
#include <string>

#include "framework/Game.h"
#include "platform/core/Callback.h"

namespace Platform {
class Sprite;
}

namespace Game {

// The texts are shown as given, so localise them first. Buttons without a text say "OK" and "No".
struct NoticeUIData {
    std::string TitleString;  // when empty, the ribbon says whose question it is
    std::string DescString;
    Callback<> OKCallback;
    std::string OKButtonText;
    bool HasCancelButton = false;
    Callback<> CancelCallback;  // the close button calls it too
    std::string CancelButtonText;
    bool HasCloseButton = true;
    bool NoTweenClose = false;                                // the second dialog closes without its animation
    bool IsLockSystemBack = false;                            // the dialog ignores the back key
    bool IsHighSortingOrder = false, IsHideMainGroup = true;  // carried for callers; the dialogs do not read them
    int sortingOrder = 200;                                   // with 0 the dialog is sorted like any other window
    std::shared_ptr<const Sprite> OkButtonSprite, CancelButtonSprite;
    std::shared_ptr<const Sprite> ToolPicture, TargetPicture;  // shown above the text, with an arrow between them
    bool IsNoGreen = false;                                    // the answer that changes nothing is the main one
    const char* Speaker = "June";  // who says it, unless an event's host does; see NeighbourSays
};

namespace CommonUtils {
// Opens the usual dialog, which calls back as soon as a button is tapped. A second question declines the first, so this
// is for what a tap has called for. All else goes through TellInTurn.
void OpenCommonConfirmWindow(NoticeUIData data);
// Opens the same dialog for what comes by itself, as soon as MayTell allows it and no story is being told. One that
// says what another says already is left out. What still waits when the player leaves the game is not told to the next
// one.
void TellInTurn(NoticeUIData data);
// Returns whether the player is in the game, has answered the dialog before, and can answer another one. Whoever tells
// of a state that may have passed by then asks this itself, again and again.
bool MayTell();
// Opens the second dialog, which calls back for OK and for the close button only after it has closed.
void OpenCommon1ConfirmWindow(NoticeUIData data);
}

}
