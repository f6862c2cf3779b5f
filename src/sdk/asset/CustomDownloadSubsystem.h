#pragma once
#include <deque>
#include <string>

#include "framework/Manager.h"
#include "platform/core/Callback.h"

namespace Platform {
struct HttpAnswer;
}

namespace Sdk {

// A queue of small downloads whose whole answer goes to the caller. It starts one a frame and runs at most four.
class CustomDownloadSubsystem : public Framework::Manager<CustomDownloadSubsystem> {
public:
    using Result = Platform::Callback<bool, const Platform::HttpAnswer*>;  // the answer is null after a failure
    static constexpr int MaxDownloadCount = 4;

    void Download(std::string fileUrl, Result callback);
    void CancelAllDownloading() { pendingDownloads.clear(); }  // those under way still answer and keep their slots
    int CurrentDownloadCount() const { return currentDownloadCount; }

    void OnFrame() override;

private:
    struct Request {
        std::string fileUrl;
        Result callback;
    };
    void OnAnswer(const Request& request, const Platform::HttpAnswer& answer);

    std::deque<Request> pendingDownloads;
    int currentDownloadCount = 0;
};

}
