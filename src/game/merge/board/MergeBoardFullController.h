#pragma once
#include <functional>
#include <string>

#include "ui/windows/UIWindow.h"

namespace Game {

// A few words that float over the board and go by themselves.
class MergeBoardFullController : public UIWindowController {
public:
    void PrivateAwake() override {}
    void OpenWindowAudio() override {}
    bool OnBack() override { return false; }
    void PlayAnim(const std::string& content, std::function<void()> endCall);
};

}
