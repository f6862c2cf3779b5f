#pragma once
#include <string>

#include "platform/core/Callback.h"
#include "platform/device/services/DeviceService.h"

namespace Platform {

// The system's sheet for passing a file to another application. The desktop has none, so the game's interface tells
// the player where the file lies.
class ShareSheet : public DeviceService<ShareSheet> {
public:
    static constexpr const char* name = "share";
    struct Request {
        std::string file, title, subject, text;
    };

    void Show(const Request& request) {
        Note("share {0} {1} {2} {3}", request.file, request.title, request.subject, request.text);
        Later([this, request] { onShown.Raise(request); });
    }
    CallbackList<const Request&> onShown;
};

}
