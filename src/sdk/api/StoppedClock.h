#pragma once
// After hours without an answer, as in a night in the background, the server's clock stands still until the next one.
// What begins in that moment begins hours too early, and would be over when the clock goes on. So it begins anew then:
//
//   StoppedClock::Instance().SetTime({this, [this] { return &Storage().endTime; }}, length);
//
// The next start reads another clock, and the game may end before the answer. So the save never holds those early
// times.
#include <cstdint>

#include "framework/Singleton.h"
#include "platform/core/Callback.h"
#include "sdk/storage/Saved.h"

namespace Sdk {

class StoppedClock : public Framework::Singleton<StoppedClock> {
public:
    // Writes the server's time in so many milliseconds. If the clock stands still, it does so again with the next
    // answer, unless the field has another value by then. `find` may return null.
    void SetTime(const Platform::Query<Saved<int64_t>*>& find, int64_t fromNow = 0);
    // Takes what begins now from one server time to another, unless it has another time by then.
    using Move = Platform::Callback<int64_t /*from*/, int64_t /*to*/>;
    // Calls `move` as soon as the next answer has set the clock, and there and back around each save before that. If
    // the clock does not stand still, nothing happens.
    void WhenItGoesOn(Move move);
    void GoOn();  // for the APIManager

    // While this lives, what has begun since the clock stopped has begun by the device's clock. For the StorageManager.
    class InSave {
    public:
        InSave();
        ~InSave();
        InSave(const InSave&) = delete;

    private:
        int64_t byDevice = 0;
    };

private:
    Platform::CallbackList<int64_t, int64_t> waiting;
    int64_t stoppedAt = 0;  // The clock showed this when they began.
};

}
