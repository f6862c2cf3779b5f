#include "platform/net/Http.h"

#include <curl/curl.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <unistd.h>

#include <algorithm>
#include <functional>
#include <future>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <thread>

#include "platform/core/Clock.h"
#include "platform/core/Guard.h"
#include "platform/core/Letters.h"
#include "platform/core/Lockstep.h"
#include "platform/core/Number.h"
#include "platform/core/Threads.h"
#include "platform/net/HttpInLockstep.h"

namespace Platform {
namespace {

constexpr size_t mostBuffered = 4 << 20;  // of a body that is handed on in pieces; then the sender has to wait
constexpr size_t mostHeaders = 256;

std::string defaultUserAgent;

// One request as the network thread knows it. Callbacks stay on the main thread, see `listeners`.
struct Transfer {
    uint64_t id = 0;
    HttpRequest request;
    bool inPieces = false;
    uint64_t received = 0;  // bytes of the body
    CURL* easy = nullptr;
    curl_slist* headers = nullptr;
    HttpAnswer answer;  // complete up to the headers before the first piece is handed on

    std::mutex mutex;
    std::string pieces;        // not yet handed on
    bool isAnnounced = false;  // the main thread will look at them
    bool isPaused = false;

    std::optional<std::promise<void>> ended;  // set if the main thread waits for the whole answer
};
using TransferPtr = std::shared_ptr<Transfer>;

struct Listener {
    Http::OnAnswer onAnswer;
    Http::OnData onData;
};
std::map<uint64_t, Listener> listeners;
uint64_t lastId = 0;
double lastHeardAt = 0;

void HandOn(const TransferPtr& transfer);

// Each distribution keeps the trusted certificates elsewhere, and libcurl knows only where its own does.
const char* FindCertificates() {
    for (const char* file : {"/etc/ssl/certs/ca-certificates.crt", "/etc/pki/ca-trust/extracted/pem/tls-ca-bundle.pem",
                             "/etc/ssl/ca-bundle.pem"})
        if (access(file, R_OK) == 0) return file;
    return nullptr;  // libcurl tells what it misses
}

void Tell(uint64_t id, const HttpAnswer& answer) {
    if (answer.status) lastHeardAt = Clock::GameTime();
    listeners.extract(id).mapped().onAnswer(answer);
}

size_t OnHeader(char* line, size_t, size_t length, void* data) {
    auto& answer = static_cast<Transfer*>(data)->answer;
    if (answer.status) return length;  // behind the body; the main thread may be reading the answer already
    if (answer.headers.size() >= mostHeaders) return 0;
    std::string_view text(line, length);
    while (!text.empty() && (text.back() == '\r' || text.back() == '\n')) text.remove_suffix(1);
    size_t colon = text.find(':');
    if (text.starts_with("HTTP/")) {
        answer.headers.clear();
    } else if (colon != text.npos) {
        std::string_view value = text.substr(colon + 1);
        value.remove_prefix(std::min(value.find_first_not_of(' '), value.size()));
        answer.headers.emplace_back(text.substr(0, colon), value);
    }
    return length;
}

size_t OnBody(char* bytes, size_t, size_t length, void* data) {
    auto& transfer = **static_cast<TransferPtr*>(data);
    if (transfer.received + length > transfer.request.limit) return 0;
    if (!transfer.inPieces) {
        transfer.received += length;
        transfer.answer.body.append(bytes, length);
        return length;
    }
    std::lock_guard lock(transfer.mutex);
    if (transfer.pieces.size() + length > mostBuffered) {
        transfer.isPaused = true;
        return CURL_WRITEFUNC_PAUSE;
    }
    if (!transfer.answer.status) {
        long status = 0;
        curl_easy_getinfo(transfer.easy, CURLINFO_RESPONSE_CODE, &status);
        transfer.answer.status = static_cast<int>(status);
    }
    transfer.received += length;
    transfer.pieces.append(bytes, length);
    if (!std::exchange(transfer.isAnnounced, true))
        RunOnMain([transfer = *static_cast<TransferPtr*>(data)] { HandOn(transfer); });
    return length;
}

bool HasLineEnd(const std::pair<std::string, std::string>& header) {
    return (header.first + header.second).find_first_of(std::string_view("\r\n\0", 3)) != std::string::npos;
}

// All transfers run on one thread; everybody else leaves it calls.
class Network {
public:
    Network() : multi(curl_multi_init()), thread([this] { Run(); }) {}
    ~Network() {
        Call([this] { ending = true; });
        thread.join();
        for (auto& [id, transfer] : active) Release(*transfer);
        curl_multi_cleanup(multi);
    }

    void Call(std::function<void()> call) {
        {
            std::lock_guard lock(mutex);
            calls.push_back(std::move(call));
        }
        curl_multi_wakeup(multi);
    }

    void Begin(const TransferPtr& transfer) {
        const HttpRequest& request = transfer->request;
        CURL* easy = transfer->easy = curl_easy_init();
        for (const auto& [name, value] : request.headers)
            transfer->headers =
                curl_slist_append(transfer->headers, (value.empty() ? name + ";" : name + ": " + value).c_str());
        transfer->headers = curl_slist_append(transfer->headers, "Expect:");
        TransferPtr& kept = active[transfer->id] = transfer;
        if (std::ranges::any_of(request.headers, HasLineEnd))
            return End(transfer, HttpEnd::Failed, "a header holds a line end");

        curl_easy_setopt(easy, CURLOPT_URL, request.url.c_str());
        curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
        if (request.url.starts_with("http://127.0.0.1:") || request.url.starts_with("http://localhost:"))
            curl_easy_setopt(easy, CURLOPT_NOPROXY, "127.0.0.1,localhost");
        if (const char* file = FindCertificates()) curl_easy_setopt(easy, CURLOPT_CAINFO, file);
        curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
        // Otherwise the end of a request waits for the name server, and with it every other request.
        curl_easy_setopt(easy, CURLOPT_QUICK_EXIT, 1L);
        curl_easy_setopt(easy, CURLOPT_HTTPHEADER, transfer->headers);
        curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(request.connectTimeout * 1000));
        if (request.mayTakeLong) {
            curl_easy_setopt(easy, CURLOPT_LOW_SPEED_LIMIT, 1L);
            curl_easy_setopt(easy, CURLOPT_LOW_SPEED_TIME, static_cast<long>(request.timeout));
        } else {
            curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeout * 1000));
        }
        curl_easy_setopt(easy, CURLOPT_HEADERFUNCTION, OnHeader);
        curl_easy_setopt(easy, CURLOPT_HEADERDATA, transfer.get());
        curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, OnBody);
        curl_easy_setopt(easy, CURLOPT_WRITEDATA, &kept);
        curl_easy_setopt(easy, CURLOPT_PRIVATE, transfer.get());
        if (request.redirections > 0) {
            curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
            curl_easy_setopt(easy, CURLOPT_MAXREDIRS, static_cast<long>(request.redirections));
            curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        }
        if (request.method == "HEAD")
            curl_easy_setopt(easy, CURLOPT_NOBODY, 1L);
        else  // a body that is announced as too long is not even begun
            curl_easy_setopt(easy, CURLOPT_MAXFILESIZE_LARGE, static_cast<curl_off_t>(request.limit));
        if (request.method == "POST") {
            curl_easy_setopt(easy, CURLOPT_POST, 1L);
            curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
            curl_easy_setopt(easy, CURLOPT_POSTFIELDS, request.body.data());
        }
        curl_multi_add_handle(multi, easy);
    }

    void Abort(uint64_t id) {
        auto found = active.find(id);
        if (found != active.end()) End(found->second, HttpEnd::Aborted, "aborted");
    }

    void Resume(uint64_t id) {
        auto found = active.find(id);
        if (found != active.end()) curl_easy_pause(found->second->easy, CURLPAUSE_CONT);
    }

private:
    void Run() {
        while (true) {
            std::vector<std::function<void()>> batch;
            {
                std::lock_guard lock(mutex);
                batch.swap(calls);
            }
            for (auto& call : batch) call();
            if (ending) return;

            int count = 0;
            curl_multi_perform(multi, &count);
            while (const CURLMsg* message = curl_multi_info_read(multi, &count))
                if (message->msg == CURLMSG_DONE) OnDone(message->easy_handle, message->data.result);
            curl_multi_poll(multi, nullptr, 0, 60000, nullptr);
        }
    }

    void OnDone(CURL* easy, CURLcode result) {
        Transfer* done = nullptr;
        curl_easy_getinfo(easy, CURLINFO_PRIVATE, &done);
        HttpEnd end = result == CURLE_OK ? HttpEnd::Finished : HttpEnd::Failed;
        if (result == CURLE_OPERATION_TIMEDOUT) {
            double connected = 0;
            curl_easy_getinfo(easy, CURLINFO_CONNECT_TIME, &connected);
            end = connected > 0 ? HttpEnd::Timeout : HttpEnd::ConnectTimeout;
        }
        if (result == CURLE_WRITE_ERROR || result == CURLE_FILESIZE_EXCEEDED)
            return End(active[done->id], end, "the answer is too long");
        End(active[done->id], end, result == CURLE_OK ? "" : curl_easy_strerror(result));
    }

    void End(TransferPtr transfer, HttpEnd end, std::string error) {
        long status = 0;
        curl_easy_getinfo(transfer->easy, CURLINFO_RESPONSE_CODE, &status);
        Release(*transfer);
        active.erase(transfer->id);
        auto complete = [=, error = std::move(error)] {
            transfer->answer.end = end;
            transfer->answer.status = static_cast<int>(status);
            transfer->answer.error = error;
        };
        if (transfer->ended) {
            complete();
            return transfer->ended->set_value();
        }
        RunOnMain([=] {
            HandOn(transfer);
            complete();
            Tell(transfer->id, transfer->answer);
        });
    }

    void Release(Transfer& transfer) {
        curl_multi_remove_handle(multi, transfer.easy);
        curl_easy_cleanup(transfer.easy);
        curl_slist_free_all(transfer.headers);
    }

    CURLM* multi;
    std::map<uint64_t, TransferPtr> active;
    std::mutex mutex;
    std::vector<std::function<void()>> calls;
    bool ending = false;  // of that thread
    std::thread thread;
};

Network& TheNetwork() {
    static Network network;
    return network;
}

// On the main thread: what has arrived goes to whoever asked for it.
void HandOn(const TransferPtr& transfer) {
    std::string pieces;
    bool wasPaused;
    {
        std::lock_guard lock(transfer->mutex);
        pieces.swap(transfer->pieces);
        transfer->isAnnounced = false;
        wasPaused = std::exchange(transfer->isPaused, false);
    }
    if (wasPaused) TheNetwork().Call([id = transfer->id] { TheNetwork().Resume(id); });
    if (pieces.empty()) return;
    lastHeardAt = Clock::GameTime();
    Http::OnData onData = listeners[transfer->id].onData;
    // One that throws still gets its answer.
    Guarded("a listener for a download", [&] { onData(transfer->answer, pieces); });
}

// A request of a lockstep, from Send until its answer is told.
class SteppedRequest {
public:
    explicit SteppedRequest(TransferPtr transfer) : transfer(std::move(transfer)) {}

    void Abort() {
        isMade = true;
        due = 0;
        Fail(HttpEnd::Aborted, "aborted");
    }

    // Returns true when the answer is complete.
    bool Step() {
        if (!std::exchange(isMade, true)) Make();
        if (Clock::RealTime() < due) return false;
        if (handedOn == body.size()) return true;
        std::string_view piece = std::string_view(body).substr(handedOn, BytesAFrame);
        handedOn += piece.size();
        Http::OnData onData = listeners[transfer->id].onData;
        Guarded("a listener for a download", [&] { onData(transfer->answer, piece); });
        return false;
    }

    HttpAnswer TakeAnswer() { return std::move(failure ? *failure : transfer->answer); }

private:
    static constexpr size_t BytesAFrame = 256 << 10;
    static constexpr double StuckSeconds = 120;  // of the machine's time, which says nothing about the game's

    void Make() {
        double timeout = std::exchange(transfer->request.timeout, StuckSeconds);
        transfer->request.connectTimeout = StuckSeconds;
        bool inPieces = std::exchange(transfer->inPieces, false);
        std::future<void> ended = transfer->ended.emplace().get_future();
        TheNetwork().Call([transfer = transfer] { TheNetwork().Begin(transfer); });
        ended.wait();

        if (inPieces) body = std::exchange(transfer->answer.body, {});
        double late = ParseNumber<int>(transfer->answer.Header(LateByHeader)).value_or(0) / 1000.0;
        if (timeout > 0 && late > timeout) {
            late = timeout;
            Fail(HttpEnd::Timeout, curl_easy_strerror(CURLE_OPERATION_TIMEDOUT));
        }
        due = Clock::RealTime() + late;
    }

    void Fail(HttpEnd end, std::string error) {
        body.resize(handedOn);
        failure = {.end = end, .error = std::move(error)};
    }

    TransferPtr transfer;
    std::optional<HttpAnswer> failure;  // takes the place of what the server said
    std::string body;                   // of an answer that is taken in pieces
    size_t handedOn = 0;
    double due = 0;
    bool isMade = false;
};
std::map<uint64_t, SteppedRequest> stepped;

int pretended = -1;

}

void AbortHttpInLockstep() {
    for (auto& [id, request] : stepped) request.Abort();
    StepHttpInLockstep();
}

void StepHttpInLockstep() {
    const uint64_t last = lastId;  // What a listener sends now waits for the next frame.
    for (auto at = stepped.begin(); at != stepped.end() && at->first <= last;) {
        if (!at->second.Step()) {
            ++at;
            continue;
        }
        RunOnMain([id = at->first, answer = at->second.TakeAnswer()] { Tell(id, answer); });
        at = stepped.erase(at);
    }
}

std::string_view HttpAnswer::Header(std::string_view name) const {
    for (const auto& [known, value] : headers)
        if (EqualIgnoringCase(known, name)) return value;
    return {};
}

std::string HttpAnswer::Problem() const {
    return error.empty() ? "HTTP status " + std::to_string(status) : error;
}

void HttpHandle::Abort() {
    if (auto found = stepped.find(id); found != stepped.end()) return found->second.Abort();
    if (id) TheNetwork().Call([id = id] { TheNetwork().Abort(id); });
}

void Http::SetDefaultUserAgent(std::string agent) {
    defaultUserAgent = std::move(agent);
}

HttpHandle Http::Send(HttpRequest request, OnAnswer onAnswer, OnData onData) {
    auto isUserAgent = [](const auto& header) { return EqualIgnoringCase(header.first, "User-Agent"); };
    if (!defaultUserAgent.empty() && std::ranges::none_of(request.headers, isUserAgent))
        request.headers.emplace_back("User-Agent", defaultUserAgent);
    auto transfer = std::make_shared<Transfer>();
    transfer->id = ++lastId;
    transfer->request = std::move(request);
    transfer->inPieces = static_cast<bool>(onData);
    listeners[transfer->id] = {std::move(onAnswer), std::move(onData)};
    if (Lockstep::IsOn())
        stepped.emplace(transfer->id, transfer);
    else
        TheNetwork().Call([transfer] { TheNetwork().Begin(transfer); });
    return HttpHandle(transfer->id);
}

void Http::PretendReachability(int value) {
    pretended = value;
}

int Http::Pending() {
    return static_cast<int>(listeners.size());
}

double Http::LastHeardAt() {
    return lastHeardAt;
}

int Http::Reachability() {
    if (pretended >= 0) return pretended;
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0) return 0;
    int best = 0;
    for (const ifaddrs* device = first; device; device = device->ifa_next) {
        constexpr unsigned works = IFF_UP | IFF_RUNNING;
        bool isInternet =
            device->ifa_addr && (device->ifa_addr->sa_family == AF_INET || device->ifa_addr->sa_family == AF_INET6);
        if (!isInternet || (device->ifa_flags & works) != works || device->ifa_flags & IFF_LOOPBACK) continue;
        std::string_view name = device->ifa_name;
        best = std::max(best, name.starts_with("ww") || name.starts_with("ppp") || name.starts_with("rmnet") ? 1 : 2);
    }
    freeifaddrs(first);
    return best;
}

}
