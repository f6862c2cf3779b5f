#pragma once
// After hours without an answer, as in a night in the background, the server's clock stands still until the next one.
// What begins in that moment begins hours too early, and would be over when the clock goes on. So it begins anew then:
//
//   StoppedClock::Instance().SetTime({this, [this] { return &Storage().endTime; }}, length);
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
    // Calls back as soon as the next answer has set the clock. If it does not stand still, nothing happens.
    void WhenItGoesOn(Platform::Callback<> call);
    void GoOn();  // for the APIManager

private:
    Platform::CallbackList<> waiting;
};

}
