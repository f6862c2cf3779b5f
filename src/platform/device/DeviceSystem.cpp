#include "platform/device/DeviceSystem.h"

#include <SDL.h>

#include "platform/core/Letters.h"
#include "platform/core/Log.h"

namespace Platform {

namespace {

bool HasWindow() {
    return SDL_WasInit(SDL_INIT_VIDEO) != 0;
}

std::string lastAddress, ownClipboard;

}

void DeviceSystem::KeepAwake(bool awake) {
    if (!HasWindow()) return;
    if (awake)
        SDL_DisableScreenSaver();
    else
        SDL_EnableScreenSaver();
}

bool DeviceSystem::OpenAddress(const std::string& address) {
    size_t end = address.find("://");
    std::string_view scheme = std::string_view(address).substr(0, end == address.npos ? 0 : end);
    if (!EqualIgnoringCase(scheme, "http") && !EqualIgnoringCase(scheme, "https")) {
        Log::Error("[device] not an address for a browser: {0}", address);
        return false;
    }
    lastAddress = address;
    if (!HasWindow() || SDL_OpenURL(address.c_str()) == 0) return true;
    Log::Error("[device] {0}: {1}", address, SDL_GetError());
    return false;
}

const std::string& DeviceSystem::LastAddress() {
    return lastAddress;
}

void DeviceSystem::SetClipboard(const std::string& text) {
    if (HasWindow())
        SDL_SetClipboardText(text.c_str());
    else
        ownClipboard = text;
}

std::string DeviceSystem::Clipboard() {
    if (!HasWindow()) return ownClipboard;
    char* text = SDL_GetClipboardText();
    std::string copy = text ? text : "";
    SDL_free(text);
    return copy;
}

}
