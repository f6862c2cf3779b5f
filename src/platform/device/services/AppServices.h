#pragma once
// The mobile app services: analytics, crash reports, push messages, dynamic links and remote values.
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "platform/device/services/DeviceService.h"

namespace Platform {

class AppServices : public DeviceService<AppServices> {
public:
    static constexpr const char* name = "analytics";
    using Texts = std::map<std::string, std::string>;

    enum class Status { Available, UnavailableOther };
    void CheckAndFixDependencies(Callback<Status> onEnd);

    // Analytics and crash reports
    struct Parameter {
        std::string name;
        std::variant<std::string, int64_t, double> value;
    };
    void LogEvent(const std::string& event, const std::vector<Parameter>& parameters = {});
    void SetAnalyticsUserId(const std::string& id) { Note("analytics-user {0}", id); }
    void SetCrashReportUserId(const std::string& id) { Note("crash-user {0}", id); }
    void ReportProblem(const std::string& text) { Note("problem {0}", text); }

    // The token arrives after each start that finds a network. Scripts raise the other two.
    CallbackList<const std::string&> onTokenReceived, onDynamicLink;
    CallbackList<const std::optional<Texts>&> onMessageReceived;

    // Remote values
    void Fetch(int64_t maxAgeSeconds, Callback<bool> onEnd);
    std::string Value(const std::string& key) const;
    void PublishValue(const std::string& key, std::string value) { published[key] = std::move(value); }  // for scripts

private:
    void IssueToken();

    Texts published, active;
    std::optional<double> fetchedAt;  // real time
};

}
