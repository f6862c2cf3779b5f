#include "events/kit/views/EventSkins.h"

#include <algorithm>
#include <cctype>

#include "framework/Registry.h"
#include "platform/core/Letters.h"
#include "ui/windows/UIManager.h"

namespace Game::EventSkins {

std::string_view NameOf(std::string_view skin) {
    bool isName = !skin.empty() && std::ranges::all_of(skin, [](unsigned char c) { return std::isalnum(c) != 0; });
    return isName ? skin : Default;
}

std::string PathOf(std::string_view path, std::string_view skin) {
    std::string skinned(path);
    if (size_t end = path.rfind('/'); end != path.npos) skinned.insert(end, "llllll" + std::string(NameOf(skin)));
    return skinned;
}

bool IsFileOf(std::string_view skin, std::string_view file) {
    return file.find(ToLower(NameOf(skin))) != file.npos;
}

void Use(const TimedEvent& event, std::string_view skin) {
    UIManager& windows = UIManager::Instance();
    for (const SkinnedWindowRow& row : Registry<SkinnedWindowRow>::All()) {
        std::string path = PathOf(row.path, skin);
        if (row.event != &event || windows.FindWindowClass(path)) continue;
        row.add(path);
    }
}

}
