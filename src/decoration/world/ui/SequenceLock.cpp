#include "decoration/world/ui/SequenceLock.h"

#include <algorithm>

#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"
#include "ui/windows/UIWindow.h"

namespace Game {

namespace {

bool IsWindowOverHome() {
    return std::ranges::any_of(UIManager::Instance().ShownWindows(), [](const UIWindow* window) {
        return window->WindowName() != UINameConst::UIMainHome && window->WindowName() != UINameConst::UICurrencyGroup;
    });
}

}

Routine SequenceLock::WaitFor(Task<> task) {
    return WaitUntil([task] { return task.IsDone(); });
}

Routine SequenceLock::WaitUntil(std::function<bool()> isOver) {
    for (;;) {
        const bool isDone = isOver();
        if (!isDone && IsWindowOverHome())
            lock.Release();
        else if (!lock.IsHeld())
            lock = InputLock(nullptr, reason);
        if (isDone) co_return;
        co_await NextFrame();
    }
}

}
