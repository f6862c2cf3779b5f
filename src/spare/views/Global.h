#pragma once
// Odds and ends of the interface. WaitingManager.h has the spinner, and AppStore.h opens the store.
#include <string>
#include <string_view>

#include "framework/Game.h"
#include "platform/core/Format.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/WaitingManager.h"

namespace Game::Global {

inline const Vec3 BottomMargin{0, 50, 0};
inline Vec3 GetFullScreenIOSBias() {
    return {50, 0, 0};
}

inline bool IsUIWaiting() {
    return WaitingManager::IsOpen();
}

// Returns the picture of a corner sign, or an empty name.
inline std::string GetSignResName(std::string_view type) {
    return type == "prize" || type == "new" ? Format("ui_public_pic_{0}_bg", type) : "";
}

// Takes every text at and below the node for a key, and translates it.
inline void SetLocal(const Node& node) {
    for (Text* text : node.GetInChildren<Text>()) {
        std::string key = text->GetText();
        key.erase(0, key.find_first_not_of(" \t\r\n"));
        key.erase(key.find_last_not_of(" \t\r\n") + 1);
        text->SetText(Localized(key));
    }
}

template <class... Values>
void LogError(std::string content, const Values&... values) {
    ((content += Format(", {0}", values)), ...);
    Log::Error("异常：{0}", content);
}

// The game shows no flying hints.
inline void ShowHint(std::string_view /*text*/) {}

}

// These shortcuts are switched off: they show nothing. Use WaitingManager for a spinner.
namespace Game::CommonUtils {

inline void OpenWaitingWindow(float /*timeOut*/, float /*delayTime*/) {}
inline void CloseWaitingWindow() {}
inline void ShowTipAtTouchPosition(std::string_view /*key*/) {}

}
