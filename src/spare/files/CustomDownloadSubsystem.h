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
    void CancelAllDownloading();  // frees all slots; the requests under way still answer
    int CurrentDownloadCount() const { return currentDownloadCount; }
    void SetCurrentDownloadCount(int value);

    void OnFrame() override;

private:
    struct DownloadInfo {
        std::string fileUrl;
        Result callback;
    };
    void OnAnswer(const DownloadInfo& request, const Platform::HttpAnswer& answer);

    std::deque<DownloadInfo> pendingDownloads;
    int currentDownloadCount = 0;
};

}
