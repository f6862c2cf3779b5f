#include "sdk/asset/CustomDownloadSubsystem.h"

#include "platform/core/Log.h"
#include "platform/net/Http.h"

namespace Sdk {

void CustomDownloadSubsystem::Download(std::string fileUrl, Result callback) {
    pendingDownloads.push_back({std::move(fileUrl), std::move(callback)});
}

void CustomDownloadSubsystem::OnFrame() {
    if (pendingDownloads.empty() || currentDownloadCount >= MaxDownloadCount) return;
    Request request = std::move(pendingDownloads.front());
    pendingDownloads.pop_front();
    if (request.fileUrl.empty()) {
        Platform::Log::Warning("url为空：");
        return request.callback(false, nullptr);
    }
    ++currentDownloadCount;
    Platform::Http::Send({.url = request.fileUrl, .connectTimeout = 5, .timeout = 10},
                         {this, [this, request](const Platform::HttpAnswer& answer) { OnAnswer(request, answer); }});
}

void CustomDownloadSubsystem::OnAnswer(const Request& request, const Platform::HttpAnswer& answer) {
    --currentDownloadCount;
    if (answer.IsGood()) return request.callback(true, &answer);
    if (answer.end == Platform::HttpEnd::Finished)
        Platform::Log::Error("Unexpected response from server: {0}, StatusCode = {1}", request.fileUrl, answer.status);
    else
        Platform::Log::Error("Response null. Server unreachable? Try again later. {0}", request.fileUrl);
    request.callback(false, nullptr);
}

}
