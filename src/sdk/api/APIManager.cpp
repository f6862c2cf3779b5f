#include "sdk/api/APIManager.h"

#include <google/protobuf/message.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "platform/Cover.h"
#include "platform/core/Clock.h"
#include "platform/core/Format.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "platform/device/DeviceFacts.h"
#include "platform/net/Http.h"
#include "protocol/Frame.h"
#include "protocol/Names.h"
#include "protocol/error_code.pb.h"
#include "protocol/others.pb.h"
#include "sdk/account/AccountManager.h"
#include "sdk/api/APIConfig.h"
#include "sdk/api/BIManager.h"
#include "sdk/core/ConfigurationController.h"
#include "sdk/core/DeviceHelper.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/OutsideServices.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/storage/records/Common.h"

namespace Sdk {

namespace Log = Platform::Log;
using google::protobuf::Message;
using Platform::HttpAnswer;
using Platform::HttpRequest;

namespace {

constexpr size_t unpackedBytes = 1024;       // a body up to this size is not worth packing
constexpr uint64_t longestAnswer = 8 << 20;  // bytes; it may unpack to no more either
constexpr double reachabilityInterval = 1, heartBeatInterval = 60;
// Seconds until the next question after the device's clock has jumped. Then it doubles.
constexpr double firstUrgentWait = 3;
constexpr auto anotherPlayer = "another player has logged in";

// No answer takes that long, unless the device has slept meanwhile. Then it tells the time of the evening before.
bool IsFromBeforeSleep(int64_t sentAt) {
    constexpr int64_t longestRequest = 90'000;  // ms
    return Platform::Clock::MsSinceBoot() - sentAt > longestRequest;
}

// Whole numbers only; anything else is none.
template <class T>
std::optional<T> Number(const HttpAnswer& answer, const char* header) {
    return Platform::ParseNumber<T>(answer.Header(header));
}

}

// One request on its way.
struct APIManager::Call {
    std::string name;  // of the request message
    const APIEntry* entry = nullptr;
    std::string body;
    std::shared_ptr<Message> response;
    std::function<void()> onResponse;
    OnError onError;
    double waited = 0;           // seconds until a login
    uint64_t player = Player();  // who is asking; 0 before the first login
    std::string token;           // with which it was sent
    int64_t sentAt = 0;          // Clock::MsSinceBoot

    static uint64_t Player() { return SavedCommon().playerId; }
    bool IsOfAnotherPlayer() const { return entry->NeedsLogin() && player && Player() && player != Player(); }
    int Timeout() const { return std::max(ConfigurationController::Instance().APIServerTimeout(), entry->timeout); }
};

void APIManager::InitImmediately() {
    Log::Info("api server host = {0}", ConfigurationController::Instance().APIServerURL());
    networkStatus = Platform::Http::Reachability();
}

void APIManager::Start(const Message& request, std::shared_ptr<Message> response, std::function<void()> onResponse,
                       OnError onError) {
    const std::string& name = request.GetDescriptor()->name();
    const std::string& answer = response->GetDescriptor()->name();
    if (name[0] != 'C' || answer[0] != 'S' || name.compare(1, std::string::npos, answer, 1, std::string::npos) != 0) {
        Log::Error("request type {0} response type {1} not match", name, answer);
        return onError(Protocol::PARAMETER_ERROR, "request and response type not match", false);
    }
    const APIEntry* entry = APIConfig::Find(name);
    if (!entry) return onError(Protocol::API_NOT_EXISTS_ERROR, "api mapping dosen't contain the " + name, false);

    auto call = std::make_shared<Call>(Call{.name = name,
                                            .entry = entry,
                                            .body = Protocol::ToBytes(request),
                                            .response = std::move(response),
                                            .onResponse = std::move(onResponse),
                                            .onError = std::move(onError)});
    if (!HasNetwork()) return Fail(*call, Protocol::NETWORK_ERROR, "no network");
    if (entry->NeedsLogin()) {
        AccountManager::Instance().RenewTokenIfDue();
        LoginStatus status = AccountManager::Instance().Status();
        if (status == LoginStatus::Logout) return Fail(*call, Protocol::TOKEN_EXPIRE_ERROR, "not login");
        if (status != LoginStatus::Login) return waitingForLogin.push_back(std::move(call));
    }
    Transfer(std::move(call));
}

// A login is under way, or the token is about to be renewed. Time in the background does not count.
void APIManager::StepWaiting() {
    bool loggedIn = AccountManager::Instance().HasLogin();
    for (CallPtr& call : std::exchange(waitingForLogin, {})) {
        if (call->IsOfAnotherPlayer())
            Fail(*call, Protocol::TOKEN_EXPIRE_ERROR, anotherPlayer);
        else if (loggedIn)
            Transfer(std::move(call));
        else if ((call->waited += Platform::Clock::UnscaledFrameTime()) > call->Timeout())
            Fail(*call, Protocol::HTTP_TIMEOUT_ERROR, "timeout wating for login lock");
        else
            waitingForLogin.push_back(std::move(call));
    }
}

void APIManager::Transfer(CallPtr call) {
    const auto& settings = ConfigurationController::Instance();
    // What is sent on the way out may get stuck when the device falls asleep. Whoever comes back must not wait for it.
    constexpr int untilAsleep = 10;  // seconds
    const int timeout = Platform::IsInBackground() ? std::min(call->Timeout(), untilAsleep) : call->Timeout();
    HttpRequest request{.method = "POST",
                        .url = settings.APIServerURL() + call->entry->uri,
                        .timeout = static_cast<double>(timeout),
                        .limit = longestAnswer};

    const Platform::DeviceFacts& device = Platform::DeviceFacts::Get();
    request.headers = {{"x-type", "protobuf"},
                       {"content-type", "application/octet-stream"},
                       {"x-method", call->entry->method},
                       {"x-accept-gzip", "1"},
                       {"x-platform", Protocol::NameOf(DeviceHelper::GetPlatform())},
                       {"x-client-version-name", device.versionName},
                       {"x-client-version-code", std::to_string(device.versionCode)},
                       {"User-Agent", DeviceHelper::GetUserAgent()},
                       {"x-device-id", DeviceHelper::GetDeviceId()},
                       {"x-user-group", std::to_string(SavedCommon().adsPredictUserGroup)}};
    bool packed = call->entry->MayPack() && call->body.size() > unpackedBytes;
    if (packed) request.headers.emplace_back("x-gzip", "1");
    request.body = Protocol::SealFrame(std::move(call->body), settings.APIServerSecret(), packed);
    call->token = AccountManager::Instance().Token();
    call->sentAt = Platform::Clock::MsSinceBoot();
    if (!call->token.empty()) request.headers.emplace_back("x-token", call->token);

    Platform::Http::Send(std::move(request),
                         {this, [this, call = std::move(call)](const HttpAnswer& answer) { Read(call, answer); }});
}

void APIManager::Read(CallPtr call, const HttpAnswer& answer) {
    if (answer.end != Platform::HttpEnd::Finished || answer.status >= 400)
        return Fail(*call, Protocol::UNKNOWN_ERROR, answer.Problem());

    auto body = Protocol::OpenFrame(answer.body, ConfigurationController::Instance().APIServerSecret(),
                                    !answer.Header("x-gzip").empty());
    if (!body || !call->response->ParseFromString(*body)) {
        std::string problem = "the answer is no " + call->response->GetTypeName();
        BIManager::Instance().SendException(std::runtime_error(problem), 0, call->name);
        return Fail(*call, Protocol::UNKNOWN_ERROR, problem);
    }
    if (auto time = Number<uint64_t>(answer, "x-server-time"); time && !IsFromBeforeSleep(call->sentAt))
        clock.Hear(*time);

    int error = Number<int>(answer, "x-errno").value_or(Protocol::UNKNOWN_ERROR);
    // A login may be told before it, so whose answer it is counts at that moment.
    if (error < 1)
        return responses.push_back({call->name, [call] {
                                        if (call->IsOfAnotherPlayer())
                                            call->onError(Protocol::TOKEN_EXPIRE_ERROR, anotherPlayer, false);
                                        else
                                            call->onResponse();
                                    }});
    if (call->IsOfAnotherPlayer()) return Fail(*call, Protocol::TOKEN_EXPIRE_ERROR, anotherPlayer);
    // The refusal of an old token may come after the next login, which it does not concern.
    if (AccountManager& account = AccountManager::Instance(); call->token == account.Token()) {
        if (error == Protocol::TOKEN_EXPIRE_ERROR) account.OnTokenExpire();
        if (error == Protocol::REFRESH_TOKEN_EXPIRE_ERROR) account.OnRefreshTokenExpire();
    }
    std::string_view message = answer.Header("x-errmsg");
    Fail(*call, static_cast<Protocol::ErrorCode>(error), std::string(message.empty() ? "Unknow" : message), true);
}

void APIManager::Fail(Call& call, Protocol::ErrorCode error, std::string message, bool hasResponse) {
    errors.push_back({call.name, [=, tell = std::move(call.onError)] { tell(error, message, hasResponse); }});
}

void APIManager::SetPushHandler(const std::string& type, PushHandler handler) {
    if (!pushHandlers.insert_or_assign(type, std::move(handler)).second)
        Log::Info("push callback duplicated, replacing...");
}

void APIManager::Push(std::shared_ptr<const Message> message) {
    auto found = pushHandlers.find(message->GetDescriptor()->name());
    if (found != pushHandlers.end())
        pushes.push_back({found->first, [message, handler = found->second] { handler(*message); }});
}

void APIManager::OnFrame() {
    StepWaiting();

    networkTimer += Platform::Clock::FrameTime();
    if (networkTimer >= reachabilityInterval) {
        networkTimer = 0;
        networkStatus = Platform::Http::Reachability();
    }
    heartBeatTimer += Platform::Clock::FrameTime();
    const bool isUrgent = HasNetwork() && clock.HasAnswer() && !IsTimeCertain();
    if (!isUrgent) urgentWait = firstUrgentWait;
    if (heartBeatTimer > (isUrgent ? urgentWait : heartBeatInterval)) {
        heartBeatTimer = 0;
        if (isUrgent) urgentWait = std::min(2 * urgentWait, heartBeatInterval);
        HeartBeat();
    }

    // One of each a frame: a burst of answers must not make one long frame.
    TellNext(pushes);
    TellNext(responses);
    TellNext(errors);
}

void APIManager::TellNext(std::deque<Outcome>& outcomes) {
    if (outcomes.empty()) return;
    Outcome outcome = std::move(outcomes.front());
    outcomes.pop_front();
    try {
        outcome.tell();
    } catch (const std::exception& problem) {
        BIManager::Instance().SendException(problem, 0, outcome.request);
    }
}

void APIManager::HeartBeat(std::function<void(bool)> onFinish) {
    Send<Protocol::CHeartBeat, Protocol::SHeartBeat>(
        {},
        {this,
         [=, this, sentAt = Platform::Clock::MsSinceBoot()](const Protocol::SHeartBeat& response) {
             if (!IsFromBeforeSleep(sentAt)) clock.Hear(response.timestamp());
             if (onFinish) onFinish(true);
         }},
        {this, [=, this](Protocol::ErrorCode error, const std::string& message, const auto*) {
             if (onFinish) onFinish(false);
             if (!clock.IsDeviceTrusted())
                 EventManager::Trigger(ServerSilentEvent{});  // a test without a server has no outage
             std::string line =
                 Platform::Format("heart beat errno = {0} errmsg = {1}", Protocol::NameOf(error), message);
             // Playing without a network is normal, and a refused token is renewed without the player.
             if (error == Protocol::TOKEN_EXPIRE_ERROR || error == Protocol::NETWORK_ERROR)
                 Log::Info("{0}", line);
             else
                 Log::Warning("{0}", line);
         }});
    if (auto* attribution = AttributionService::Find()) attribution->TrackEvent("heart_beat", {});
}

}

template class Framework::Manager<Sdk::APIManager>;
