#pragma once
#include <cstdint>
#include <string>

#include "plugins/IServiceProvider.h"

namespace Bridgekit {

// An outside service that is told of the game's events.
class IDataStatProvider : public IServiceProvider {
public:
    virtual void Initialize() = 0;
    virtual void TrackEvent(const std::string& eventId, int64_t secondsInUTC, const std::string& infoJson) = 0;
    virtual std::string GetTrackeeID() const = 0;  // the service's name for this installation
    virtual std::string GetTrackerUrl(const std::string& name) const = 0;
};

}
