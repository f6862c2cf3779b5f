#pragma once
// Groups bundle providers of one kind, and pass a call to all of them or ask them in turn. An exception of a member
// ends the call there and reaches the caller, as does std::bad_cast for a member of another kind.
#include <memory>
#include <string>
#include <vector>

#include "plugins/PluginStructs.h"

namespace Bridgekit {

class ILogProvider : public IServiceProvider {
public:
    virtual void SendLog(const std::string& logFilePath) = 0;
    virtual void SendErrorReport(const PARAMErrorReport& report) = 0;
};

class GroupServiceProvider {
public:
    virtual ~GroupServiceProvider() = default;
    virtual std::string ToString() const;
    virtual void DisposePlugin(const std::string& pluginId);      // empties the group, last member first
    void AddService(std::shared_ptr<IServiceProvider> provider);  // ignores null and a known member

protected:
    std::vector<std::shared_ptr<IServiceProvider>> services;
};

class GroupAdsProvider : public GroupServiceProvider {
public:
    bool PlayAds(const AdsUnitDefine& unit);  // stops at the first member that plays
    bool IsAdsReady(const AdsUnitDefine& unit) const;
    void PreloadAds(const PreloadAdsParam&);
};

class GroupDataStatProvider : public GroupServiceProvider {
public:
    void TrackEvent(const std::string& eventId, int64_t secondsInUTC, const std::string& info);
    void TrackLogin(const DataStatLogin& login, int64_t secondsInUTC);
    void TrackPurchase(const DataStatPurchase& purchase, int64_t secondsInUTC);
    void TrackLaunch(int64_t secondsInUTC);
    std::string GetTrackeeID() const;  // the first one that is not empty
};

class GroupLogProvider : public GroupServiceProvider {
public:
    void SendLog(const std::string& logFilePath);
    void SendErrorReport(const PARAMErrorReport& report);
};

}
