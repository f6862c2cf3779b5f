#pragma once
// The events by which outside services report through EventManager.
#include <algorithm>
#include <map>
#include <optional>
#include <string>
#include <utility>

#include "platform/core/Log.h"
#include "platform/data/OrderedMap.h"

namespace Sdk {

// Ads and attribution.
struct AdsLoadFailEvent {};
struct AdsCloseEvent {};
struct AdjustIdUpdatedEvent {};
struct AdsOnCurrencySpend {
    std::string name;
    int cut = 0;  // never negative

    static AdsOnCurrencySpend Data(std::string name, int cut) {
        Platform::Log::Info("AdsOnCurrencySpend : {0} {1}", name, cut);
        return {std::move(name), std::max(cut, 0)};
    }
};

// A link has opened the game: DeepLinkEvent::Data(Utils::ParseQueryString(link)).
struct DeepLinkEvent {
    using Values = Platform::OrderedMap<std::string, std::string>;
    std::string route, title, content;
    Values rawData;

    static DeepLinkEvent Data(const Values& values) {
        return {values.Get("route"), values.Get("title"), values.Get("content"), values};
    }
};

// Push messages.
struct FirebaseInstanceIdReceived {
    std::string firebaseInstanceId;
};
struct FireBaseOnMessageReceivedEvent {
    std::optional<std::map<std::string, std::string>> message;
};

// The socket connection.
struct SocketIOConnected {};
struct SocketIODisconnected {};
struct SocketIOError {};

}
