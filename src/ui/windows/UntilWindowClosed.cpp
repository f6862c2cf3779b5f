#include "ui/windows/UntilWindowClosed.h"

#include <string>

#include "ui/windows/UIManager.h"

namespace Game {

Wait UntilWindowClosed(std::string_view path) {
    return Until([path = std::string(path)] { return !UIManager::Instance().GetOpenedWindowByPath(path); });
}

}
