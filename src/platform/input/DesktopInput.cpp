#include "platform/input/DesktopInput.h"

#include <SDL.h>

#include <memory>
#include <sstream>
#include <string>
#include <utility>

#include "platform/input/Input.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/InputField.h"

namespace Platform {

namespace {

// In the desktop's units; those of the screen when there is no such window.
Vec2 WindowSize(uint32_t windowId) {
    int width = 0, height = 0;
    if (SDL_Window* window = SDL_GetWindowFromID(windowId)) SDL_GetWindowSize(window, &width, &height);
    return width > 0 && height > 0 ? Vec2{static_cast<float>(width), static_cast<float>(height)}
                                   : Vec2{static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
}

// Windows count in the desktop's units from the upper left corner, the game in pixels from the lower left corner of its
// screen, which stands in the middle of the window.
Vec2 ToScreen(uint32_t windowId, Vec2 at) {
    Vec2 size = WindowSize(windowId);
    float scale = static_cast<float>(Screen::Height()) / size.y,
          margin = (size.x * scale - static_cast<float>(Screen::Width())) / 2;
    return {at.x * scale - margin, (size.y - at.y) * scale};
}

// The middle of the desktop's pixel.
Vec2 ToScreen(uint32_t windowId, int x, int y) {
    return ToScreen(windowId, {static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f});
}

Vec2 ToWindow(uint32_t windowId, Vec2 onScreen) {
    const Vec2 size = WindowSize(windowId);
    const float scale = size.y / static_cast<float>(Screen::Height());
    return {size.x / 2 + (onScreen.x - static_cast<float>(Screen::Width()) / 2) * scale, size.y - onScreen.y * scale};
}

// Input methods list the signs to choose from beside this place.
void TellPlace(uint32_t windowId, const Node& field) {
    const Rect area = field.LocalRect();
    const Vec2 from = ToWindow(windowId, WorldToScreen(field.ToWorld({area.x, area.Top(), 0}))),
               to = ToWindow(windowId, WorldToScreen(field.ToWorld({area.Right(), area.y, 0})));
    const SDL_Rect place{static_cast<int>(from.x), static_cast<int>(from.y), static_cast<int>(to.x - from.x),
                         static_cast<int>(to.y - from.y)};
    SDL_SetTextInputRect(&place);
}

// The text of the clipboard as one line, since a line end would end the typing.
std::string CopiedLine() {
    const std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
    std::istringstream words(text.get());
    std::string line;
    for (std::string word; words >> word;) line += (line.empty() ? "" : " ") + word;
    return line;
}

bool IsPaste(const SDL_Keysym& key) {
    return (key.sym == SDLK_v && (key.mod & KMOD_CTRL) != 0) || (key.sym == SDLK_INSERT && (key.mod & KMOD_SHIFT) != 0);
}

}

void DesktopInput::Take(const SDL_Event& event) {
    LeaveComposing();
    switch (event.type) {
        case SDL_MOUSEMOTION:
            if (event.motion.which == SDL_TOUCH_MOUSEID) return;  // already handled as a touch
            mouse = ToScreen(event.motion.windowID, event.motion.x, event.motion.y);
            return Input::Feed(0, TouchPhase::Moved, mouse);
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP: {
            bool down = event.type == SDL_MOUSEBUTTONDOWN;
            if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT ||
                down == mouseIsDown)
                return;
            mouseIsDown = down;
            mouse = ToScreen(event.button.windowID, event.button.x, event.button.y);
            return Input::Feed(0, down ? TouchPhase::Began : TouchPhase::Ended, mouse);
        }
        case SDL_MOUSEWHEEL: return Input::FeedWheel({event.wheel.preciseX, event.wheel.preciseY}, mouse);
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP: return TakeFinger(event);
        case SDL_KEYDOWN:
            if (IsPaste(event.key.keysym)) return Input::FeedText(CopiedLine());
            return TakeKey(event.key.keysym.sym, event.key.repeat != 0);
        case SDL_TEXTEDITING: return Compose(event.edit.windowID, event.edit.text);
        case SDL_TEXTEDITING_EXT: {
            const std::unique_ptr<char, void (*)(void*)> letters(event.editExt.text, SDL_free);
            return Compose(event.editExt.windowID, letters.get());
        }
        case SDL_TEXTINPUT:
            if (std::exchange(left, {}) != event.text.text) Input::FeedText(event.text.text);
            return;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Cancel();
            return;
    }
}

void DesktopInput::Compose(uint32_t windowId, const char* letters) {
    composed = letters;
    if (!composed.empty()) left.clear();
    composer = Input::Selected();
    auto* field = composer ? composer->Get<InputField>() : nullptr;
    if (!field) return;
    field->ShowComposing(composed);
    TellPlace(windowId, *composer);
}

// The field has kept the letters, so the input method must not go on with them in the next one.
void DesktopInput::LeaveComposing() {
    if (composed.empty() || (composer && composer == Input::Selected())) return;
    left = std::exchange(composed, {});
    SDL_StopTextInput();
    SDL_StartTextInput();
}

void DesktopInput::TakeKey(int key, bool isRepeated) {
    if (key == SDLK_BACKSPACE) Input::FeedText("\b");
    if (key == SDLK_RETURN || key == SDLK_KP_ENTER) Input::FeedText("\n");
    if ((key == SDLK_ESCAPE || key == SDLK_AC_BACK) && !isRepeated) Input::FeedBack();
}

void DesktopInput::TakeFinger(const SDL_Event& event) {
    const SDL_TouchFingerEvent& finger = event.tfinger;
    // A touch pad moves the mouse; only a touch screen shows where its fingers are.
    SDL_TouchDeviceType device = SDL_GetTouchDeviceType(finger.touchId);
    if (device == SDL_TOUCH_DEVICE_INDIRECT_ABSOLUTE || device == SDL_TOUCH_DEVICE_INDIRECT_RELATIVE) return;

    bool began = event.type == SDL_FINGERDOWN;
    auto place =
        std::find(fingers.begin(), fingers.end(), began ? std::nullopt : std::optional<int64_t>(finger.fingerId));
    if (place == fingers.end()) {
        if (!began) return;
        place = fingers.insert(place, std::nullopt);
    }
    *place = event.type == SDL_FINGERUP ? std::nullopt : std::optional<int64_t>(finger.fingerId);
    Vec2 window = WindowSize(finger.windowID);
    Input::Feed(static_cast<int>(place - fingers.begin()),
                began                            ? TouchPhase::Began
                : event.type == SDL_FINGERMOTION ? TouchPhase::Moved
                                                 : TouchPhase::Ended,
                ToScreen(finger.windowID, {finger.x * window.x, finger.y * window.y}));
}

// After losing the focus the release would go to another window, so the press is cancelled.
void DesktopInput::Cancel() {
    if (mouseIsDown) Input::Feed(0, TouchPhase::Cancelled, mouse);
    for (size_t i = 0; i < fingers.size(); ++i)
        if (fingers[i]) Input::Feed(static_cast<int>(i), TouchPhase::Cancelled, {});
    mouseIsDown = false;
    fingers.clear();
}

}
