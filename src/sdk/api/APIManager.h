#pragma once
// The one door to the game server. A request message CName is answered by the message SName:
//
//   APIManager::Instance().Send<CListMail, SListMail>(request, {this, &MailBox::OnList}, {this, &MailBox::OnError});
//
// Exactly one of the two calls comes, in a later frame, unless its owner has died; both may be left out. Nothing is
// sent twice: who needs that tries again. If another player has logged in meanwhile, the answer counts as a failure.
//
// It also keeps the server's clock, by which all events, offers and orders run.
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "framework/Manager.h"
#include "platform/core/Callback.h"
#include "sdk/api/ServerClock.h"

namespace google::protobuf {
class Message;
}
namespace Platform {
struct HttpAnswer;
}
namespace Protocol {
enum ErrorCode : int;
}

namespace Sdk {

struct APIEntry;

// What went wrong, in a number and in words; the answer if the server sent one along.
template <class Response>
using APIError = Platform::Callback<Protocol::ErrorCode, const std::string&, const Response*>;

class APIManager : public Framework::Manager<APIManager> {
public:
    template <class Request, class Response>
    void Send(const Request& request, Platform::Callback<const Response&> onResponse,
              APIError<Response> onError = nullptr) {
        auto response = std::make_shared<Response>();
        Start(
            request, response, [=] { onResponse(*response); },
            [=](Protocol::ErrorCode error, const std::string& message, bool hasResponse) {
                onError(error, message, hasResponse ? response.get() : nullptr);
            });
    }

    // Sets the one handler for messages of type T that the server sends unasked.
    template <class T>
    void OnPush(Platform::Callback<const T&> callback) {
        SetPushHandler(T::descriptor()->name(), [=](const auto& message) { callback(static_cast<const T&>(message)); });
    }
    // Queues a pushed message for its handler, if it has one. No channel calls this yet.
    void Push(std::shared_ptr<const google::protobuf::Message> message);

    // --- The server's clock

    uint64_t GetServerTime() const { return clock.Now(); }                             // UTC milliseconds
    static int64_t Now() { return static_cast<int64_t>(Instance().GetServerTime()); }  // to subtract and compare
    // Whether that can be relied on for what cannot be taken back: an answer has told the time, there is a network, and
    // no clock is in doubt.
    bool IsTimeCertain() const { return clock.IsDeviceTrusted() || (HasNetwork() && !clock.IsInDoubt()); }
    bool IsClockInDoubt() const { return clock.IsInDoubt(); }  // Let nothing that cannot be taken back follow from it.
    // For tests without a server, which get no answer: the device's clock is right until SaveServerTime.
    void TrustDeviceClock(bool isRight = true) { clock.TrustDevice(isRight); }
    void SaveServerTime(uint64_t serverTime) { clock.Set(serverTime); }
    uint64_t GetLastSyncServerTime() const { return clock.LastAnswer(); }
    uint64_t GetLastSyncLocalTime() const { return clock.LastAnswerByDevice(); }
    int64_t GetServerTimeOffset() const {
        return static_cast<int64_t>(clock.LastAnswer() - clock.LastAnswerByDevice());
    }
    void HeartBeat(std::function<void(bool)> onFinish = nullptr);

    // As it was found at most a second ago.
    bool HasNetwork() const { return networkStatus != 0; }
    int GetNetworkStatus() const { return networkStatus; }  // 0 none, 1 the carrier's, 2 a local one

    void InitImmediately() override;
    void OnFrame() override;

private:
    struct Call;
    using CallPtr = std::shared_ptr<Call>;
    struct Outcome {
        std::string request;
        std::function<void()> tell;
    };
    using OnError = std::function<void(Protocol::ErrorCode, const std::string&, bool hasResponse)>;

    void Start(const google::protobuf::Message& request, std::shared_ptr<google::protobuf::Message> response,
               std::function<void()> onResponse, OnError onError);
    using PushHandler = std::function<void(const google::protobuf::Message&)>;
    void SetPushHandler(const std::string& type, PushHandler handler);
    void StepWaiting();
    void Transfer(CallPtr call);
    void Read(CallPtr call, const Platform::HttpAnswer& answer);
    void Fail(Call& call, Protocol::ErrorCode error, std::string message, bool hasResponse = false);
    static void TellNext(std::deque<Outcome>& outcomes);

    std::vector<CallPtr> waitingForLogin;
    std::map<std::string, PushHandler> pushHandlers;
    std::deque<Outcome> pushes, responses, errors;
    double networkTimer = 0, heartBeatTimer = 0, urgentWait = 0;
    int networkStatus = 0;
    ServerClock clock;
};

}

extern template class Framework::Manager<Sdk::APIManager>;
