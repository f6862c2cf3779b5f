#include "debug/servers/LocalServers.h"

#include "framework/Feature.h"
#include "local/Services.h"
#include "platform/assets/Assets.h"
#include "platform/core/Clock.h"
#include "platform/data/Files.h"
#include "platform/net/Http.h"
#include "sdk/asset/AssetConfigController.h"
#include "sdk/core/ConfigurationController.h"

namespace Game {

namespace {

constexpr int NoNetwork = 0, LocalNetwork = 2;
constexpr std::string_view BuiltInAddress = "http://127.0.0.1:8137";  // Any other address is used as it is.

}

LocalServers::LocalServers() = default;
LocalServers::~LocalServers() = default;

Local::Services& LocalServers::Get() {
    if (!Instance().services) throw ScriptFailure("there are no local servers");
    return *Instance().services;
}

void LocalServers::Init() {
    if (isDisabled) return Http::PretendReachability(NoNetwork);
    auto& settings = ConfigurationController::Instance();
    if (settings.IsRelease() || ConfigurationController::AsShipped().API_Server_URL_Beta != BuiltInAddress) return;
    // If this throws, on a full disk for example, the error is logged and the game plays on without servers.
    services = std::make_unique<Local::Services>(Local::Options{
        .dataFolder = Files::Join(Files::DataFolder(), "server"),
        .resourceFolder = Files::ShippedFolder(),
        .secret = settings.API_Server_Secret_Beta,
        .clock = Clock::DeviceMs,
        .runsCalendar = runsCalendar,
    });
    // Scripts and tests choose their ads too.
    if (!runsCalendar) services->SetDocument("advertisement_splitter", "{}");
    settings.API_Server_URL_Beta = services->GameAddress();
    settings.Res_Server_URL_Beta = services->ResourceAddress();
    Assets::Withhold(AssetConfigController::Instance().DownloadedBundles());
    Http::PretendReachability(LocalNetwork);  // they can be reached without a real network
    SetClockAhead(clockAheadMs);
}

void LocalServers::SetClockAhead(int64_t ms) {
    clockAheadMs = ms;
    if (services) services->SetClockOffset(ms);
}

void AddLocalServers(Feature& feature) {
    feature.SubSystem<LocalServers>(SubSystemOrder::LocalServers);

    feature.ServerSwitch("offline", [](bool isOffline) {
        LocalServers::Get().SetOnline(!isOffline);
        Http::PretendReachability(isOffline ? NoNetwork : LocalNetwork);
    });
    feature.Option({.name = "ship-all", .label = "Use all bundles without downloading them"},
                   [] { Assets::Withhold({}); });
    feature.ServerSwitch("clock", [](int seconds) { LocalServers::Instance().SetClockAhead(seconds * 1000ll); });

    // Each of these spoils the next request; `well` takes back those that have not happened yet.
    feature.ServerSwitch("error", [](int error) { LocalServers::Get().Add({.error = error}); });
    feature.ServerSwitch("status", [](int status) { LocalServers::Get().Add({.status = status}); });
    feature.ServerSwitch("delay", [](int seconds) { LocalServers::Get().Add({.delayMs = seconds * 1000}); });
    feature.ServerSwitch("lose",
                         [](const std::string& path) { LocalServers::Get().Add({.path = path, .loseAnswer = true}); });
    feature.ServerSwitch("damage",
                         [](const std::string& path) { LocalServers::Get().Add({.path = path, .damage = true}); });
    feature.ServerSwitch("well", [] { LocalServers::Get().ClearFaults(); });
}

}
