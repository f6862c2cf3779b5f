#pragma once
// The base of every provider, and the two records that all kinds of provider share.
#include <string>
#include <vector>

#include "platform/core/Object.h"
#include "plugins/Constants.h"

namespace Bridgekit {

struct PluginDefine {
    PluginDefine() = default;
    PluginDefine(std::string id, std::string type, std::string version, const std::vector<int>& /*services*/ = {})
        : m_PluginParam(std::move(id)), m_PluginName(std::move(type)), m_PluginVersion(std::move(version)) {}
    std::string ToString() const;

    std::string m_PluginParam, m_PluginName, m_PluginVersion;
};

// The result of an outside service. The default value is a success.
struct SDKError {
    int err = Constants::kErrorSuccess;
    int channelErrno = 0;  // the service's own number
    std::string errmsg;

    bool IsSuccess() const { return err == Constants::kErrorSuccess; }
    std::string ToString() const;
};

class IServiceProvider : public Platform::Object {
public:
    virtual void DisposePlugin(const std::string& pluginName) = 0;

    PluginDefine m_PluginDefine;
};

}
