#include "plugins/services/GooglePlayReviewManager.h"

namespace Bridgekit {

using namespace Platform;

namespace {

const char* ReviewErrorName(ReviewService::Error error) {
    constexpr const char* names[] = {"NoError", "ErrorRequestingFlow", "ErrorLaunchingFlow", "PlayStoreNotFound"};
    return names[static_cast<int>(error)];
}

}

void GooglePlayReviewManager::Prepare() {
    auto keep = [this](ReviewService::Error error, ReviewService::Info info) {
        if (error != ReviewService::Error::NoError)
            return Log::Error("In App Review Prepare Error : {0}", ReviewErrorName(error));
        playReviewInfo = info;
    };
    Guarded("In App Review Prepare", [&] { reviewManager->RequestFlow({this, keep}); });
}

void GooglePlayReviewManager::OpenReview() {
    if (!playReviewInfo) return Log::Error("In App Review Launch Error : _playReviewInfo is null (没有拉到信息)!");
    auto forget = [this](ReviewService::Error error) {
        playReviewInfo.reset();
        if (error != ReviewService::Error::NoError)
            Log::Error("In App Review Launch Error : {0}", ReviewErrorName(error));
    };
    reviewManager->LaunchFlow(*playReviewInfo, {this, forget});
}

}
