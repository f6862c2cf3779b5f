/*
 * Runs a review in two steps: RequestFlow hands out a numbered Info, and LaunchFlow takes it and
 * opens the review sheet. Both pass their result on through Later.
 */
#pragma once
// The app store's review prompt. Like the real one, it does not tell whether the player has left a review.
#include <optional>

#include "platform/device/services/DeviceService.h"

namespace Platform {

class ReviewService : public DeviceService<ReviewService> {
public:
    static constexpr const char* name = "review";

    enum class Error { NoError, ErrorRequestingFlow, ErrorLaunchingFlow, PlayStoreNotFound };
    struct Info {
        int number = 0;
    };

    void RequestFlow(Callback<Error, Info> onEnd) {
        Note("request");
        const Error error = Connect() ? Error::NoError : Error::ErrorRequestingFlow;
        // The number goes up even if the connection has failed, so the first request carries 1 in
        // any case.
        Later([onEnd, error, info = Info{++flows}] { onEnd(error, info); });
    }

    void LaunchFlow(Info info, Callback<Error> onEnd) {
        Note("launch {0}", info.number);
        auto end = [this, onEnd](Error error) { Later([=] { onEnd(error); }); };
        // Whatever the player answers becomes NoError; only a sheet that does not open gives
        // ErrorLaunchingFlow.
        const DeviceScreens::Sheet sheet{.kind = DeviceScreens::SheetKind::Review,
                                         .onAnswer = {this, [end](bool) { end(Error::NoError); }}};
        if (!DeviceScreens::Get().openSheet(sheet)) end(Error::ErrorLaunchingFlow);
    }

private:
    int flows = 0;
};

}
