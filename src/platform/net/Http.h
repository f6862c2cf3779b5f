#pragma once
// HTTP requests. The transfer runs in the background; what comes of it arrives on the main thread, exactly once and
// never inside Send or Abort. No cookies, no cache, and nothing is unpacked. A request with a line end in a header
// fails without being sent.
//
//   Http::Send({.url = url, .timeout = 10}, {this, [this](const HttpAnswer& answer) {
//       if (answer.IsGood()) Read(answer.body);
//   }});
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/core/Callback.h"

namespace Platform {

struct HttpRequest {
    std::string method = "GET";  // or HEAD, POST
    std::string url;             // http or https
    std::vector<std::pair<std::string, std::string>> headers;
    std::string body;
    double connectTimeout = 20, timeout = 60;  // seconds; the second for all of it, the body included
    bool mayTakeLong = false;                  // the timeout then counts from the last byte, in whole seconds
    uint64_t limit = 16 << 20;                 // bytes; a longer body makes the request fail
    int redirections = 0;                      // how often the server may send us elsewhere; pictures often lie there
};

enum class HttpEnd { Finished, Failed, Aborted, ConnectTimeout, Timeout };

struct HttpAnswer {
    HttpEnd end = HttpEnd::Finished;  // finished with any status
    int status = 0;                   // 0: no answer came
    std::vector<std::pair<std::string, std::string>> headers;
    std::string body;   // empty when it was handed on in pieces
    std::string error;  // why it did not finish

    std::string_view Header(std::string_view name) const;  // in any letter case; empty when missing
    bool IsGood() const { return end == HttpEnd::Finished && status >= 200 && status < 300; }
    std::string Problem() const;  // for logs: the error, or the status
};

class HttpHandle {
public:
    explicit HttpHandle(uint64_t id = 0) : id(id) {}
    void Abort();  // the answer comes nevertheless; harmless when it has come

private:
    uint64_t id;
};

class Http {
public:
    using OnAnswer = Callback<const HttpAnswer&>;
    // All bytes since the last call, in order; status and headers are known by then.
    using OnData = Callback<const HttpAnswer&, std::string_view>;

    static HttpHandle Send(HttpRequest request, OnAnswer onAnswer, OnData onData = nullptr);

    static void SetDefaultUserAgent(std::string agent);  // for requests that name none
    static int Pending();                                // requests whose answer has not arrived yet
    static double LastHeardAt();                         // the game time of the last byte that any server has sent

    static int Reachability();                   // 0 no network, 1 the carrier's, 2 a local one
    static void PretendReachability(int value);  // for tests, play scripts and servers on this device; -1 ends it
};

}
