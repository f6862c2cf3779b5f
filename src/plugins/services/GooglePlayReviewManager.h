#pragma once
#include <optional>

#include "framework/Manager.h"
#include "platform/device/services/ReviewService.h"

namespace Bridgekit {

// Opens the store's own review prompt. The rating pop-up calls Prepare when it opens and OpenReview when the player
// agrees. One Prepare serves one launch, and the game never learns what the player did.
class GooglePlayReviewManager : public Framework::Manager<GooglePlayReviewManager> {
public:
    void InitImmediately() override { reviewManager = &Platform::ReviewService::Get(); }
    void Prepare();
    void OpenReview();

private:
    Platform::Ref<Platform::ReviewService> reviewManager;
    std::optional<Platform::ReviewService::Info> playReviewInfo;
};

}
