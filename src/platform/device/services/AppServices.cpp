#include "platform/device/services/AppServices.h"

#include "platform/core/Clock.h"
#include "platform/net/Http.h"

namespace Platform {

namespace {

constexpr double tokenSeconds = 5;

}

void AppServices::CheckAndFixDependencies(Callback<Status> onEnd) {
    const bool isAvailable = Connect();
    Later([=] { onEnd(isAvailable ? Status::Available : Status::UnavailableOther); });
    if (isAvailable) IssueToken();
}

void AppServices::IssueToken() {
    Later([this] { Http::Reachability() != 0 ? onTokenReceived.Raise(InstallId("push")) : IssueToken(); },
          tokenSeconds);
}

void AppServices::LogEvent(const std::string& event, const std::vector<Parameter>& parameters) {
    std::string line = "event " + event;
    for (const Parameter& parameter : parameters)
        std::visit([&](const auto& value) { line += Format(" {0}={1}", parameter.name, value); }, parameter.value);
    Note("{0}", line);
}

void AppServices::Fetch(int64_t maxAgeSeconds, Callback<bool> onEnd) {
    Later([this, maxAgeSeconds, onEnd] {
        if (fetchedAt && Clock::RealTime() - *fetchedAt < static_cast<double>(maxAgeSeconds)) return onEnd(true);
        if (Http::Reachability() == 0) return onEnd(false);
        active = published;
        fetchedAt = Clock::RealTime();
        onEnd(true);
    });
}

std::string AppServices::Value(const std::string& key) const {
    auto found = active.find(key);
    return found == active.end() ? "" : found->second;
}

}
