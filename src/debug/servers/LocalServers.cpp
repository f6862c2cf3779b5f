#include "debug/servers/LocalServers.h"

#include <chrono>
#include <cstdlib>
#include <memory>

#include "debug/script/ScriptWorld.h"
#include "local/Services.h"
#include "platform/core/Clock.h"
#include "platform/core/Guard.h"
#include "platform/core/Number.h"
#include "platform/data/Files.h"
#include "platform/net/Http.h"
#include "platform/time/Timers.h"
#include "sdk/core/ConfigurationController.h"

namespace Game {

namespace {

std::unique_ptr<Local::Services> services;

int64_t clockAhead = 0;  // milliseconds by which the server's clock differs from the device's

// The server's clock goes with the game's, also where only frames move that.
void FollowClock() {
    auto now =
        std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::system_clock::now().time_since_epoch())
            .count();
    services->SetClockOffset(Clock::DeviceMs() - now + clockAhead);
}

int NumberOf(const std::string& value) {
    auto number = ParseNumber<int>(value);
    if (!number) throw ScriptFailure(value + " is no number");
    return *number;
}

struct Switch {
    const char* name;
    void (*turn)(const std::string& value);
};
constexpr Switch switches[] = {
    {"offline",
     [](const std::string& value) {
         services->SetOnline(value != "on");
         Http::PretendReachability(value == "on" ? 0 : 2);
     }},
    {"error", [](const std::string& value) { services->Add({.error = NumberOf(value)}); }},
    {"status", [](const std::string& value) { services->Add({.status = NumberOf(value)}); }},
    {"delay", [](const std::string& value) { services->Add({.delayMs = NumberOf(value) * 1000}); }},
    {"lose", [](const std::string& value) { services->Add({.path = value, .loseAnswer = true}); }},
    {"damage", [](const std::string& value) { services->Add({.path = value, .damage = true}); }},
    {"clock", [](const std::string& value) { clockAhead = NumberOf(value) * 1000ll; }},
    {"well", [](const std::string&) { services->ClearFaults(); }},
};

}

void StartLocalServers() {
    auto& settings = ConfigurationController::Instance();
    if (settings.IsRelease() || settings.API_Server_URL_Beta.find("127.0.0.1") == std::string::npos) return;
    Local::Options options{
        .dataFolder = Files::Join(Files::DataFolder(), "server"),
        .resourceFolder = Files::ShippedFolder(),
        .secret = settings.API_Server_Secret_Beta,
    };
    Guarded("starting the local servers", [&] { services = std::make_unique<Local::Services>(std::move(options)); });
    if (!services) return;  // a full disk, for one: the game plays on without them
    settings.API_Server_URL_Beta = services->GameAddress();
    settings.Res_Server_URL_Beta = services->ResourceAddress();
    Http::PretendReachability(2);  // they can be reached without any network
    clockAhead = 0;
    Every(nullptr, "the servers' clock", 0, 0, FollowClock, ClockKind::Real);
    FollowClock();
    ScriptWorld::server = [](const std::string& name, const std::string& value) {
        for (const Switch& known : switches)
            if (name == known.name) return known.turn(value);
        throw ScriptFailure("the servers have no switch " + name);
    };
}

void StopLocalServers() {
    CancelEvery(nullptr, "the servers' clock");
    services.reset();
}

}
