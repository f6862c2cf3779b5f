#include "spare/files/CustomDownloadSubsystem.h"

#include <algorithm>
#include <utility>

#include "platform/core/Log.h"
#include "platform/net/Http.h"

namespace Sdk {

void CustomDownloadSubsystem::Download(std::string fileUrl, Result callback) {
    pendingDownloads.push_back({std::move(fileUrl), std::move(callback)});
}

void CustomDownloadSubsystem::CancelAllDownloading() {
    pendingDownloads.clear();
    SetCurrentDownloadCount(0);
}

void CustomDownloadSubsystem::SetCurrentDownloadCount(int value) {
    // The answers that follow a cancellation must not add slots for the rest of the run.
    currentDownloadCount = std::max(value, 0);
    if (value > MaxDownloadCount)
        Platform::Log::Error("CustomDownloadSubsystem: currentDownloadCount exceed, value = {0}", value);
}

void CustomDownloadSubsystem::OnFrame() {
    if (pendingDownloads.empty() || currentDownloadCount >= MaxDownloadCount) return;
    DownloadInfo request = std::move(pendingDownloads.front());
    pendingDownloads.pop_front();
    if (request.fileUrl.empty()) {
        Platform::Log::Warning("url为空：");
        return request.callback(false, nullptr);
    }
    SetCurrentDownloadCount(currentDownloadCount + 1);
    Platform::Http::Send({.url = request.fileUrl, .connectTimeout = 5, .timeout = 10, .redirections = 5},
                         {this, [this, request](const Platform::HttpAnswer& answer) { OnAnswer(request, answer); }});
}

void CustomDownloadSubsystem::OnAnswer(const DownloadInfo& request, const Platform::HttpAnswer& answer) {
    SetCurrentDownloadCount(currentDownloadCount - 1);
    if (answer.IsGood()) return request.callback(true, &answer);
    if (answer.end == Platform::HttpEnd::Finished)
        Platform::Log::Error("Unexpected response from server: {0}, StatusCode = {1}", request.fileUrl, answer.status);
    else
        Platform::Log::Error("Response null. Server unreachable? Try again later. {0}", request.fileUrl);
    request.callback(false, nullptr);
}

}
