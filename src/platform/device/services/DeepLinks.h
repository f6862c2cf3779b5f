#pragma once
#include <string>

#include "platform/device/services/DeviceService.h"

namespace Platform {

// Reports the links that open the game. On the desktop they come from scripts and the debug options.
class DeepLinks : public DeviceService<DeepLinks> {
public:
    static constexpr const char* name = "deep-links";

    struct Link {
        std::string uri, rawQuery;
    };
    void Listen(Callback<const Link&> listener) {
        if (Connect()) listeners.Add(std::move(listener));
    }

    void PretendOpened(const std::string& uri) {
        const std::string address = uri.substr(0, uri.find('#'));
        const size_t mark = address.find('?');
        Later(
            [this, link = Link{uri, mark == address.npos ? "" : address.substr(mark + 1)}] { listeners.Raise(link); });
    }

private:
    CallbackList<const Link&> listeners;
};

}
