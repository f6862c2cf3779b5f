#pragma once
// Whether the server has said in this run that its copy of this player's save does not take the place of ours any more.
// Until then nothing may be granted that a store or the server counts as delivered: purchases stay pending, and letters
// and coupons unclaimed. StorageManager asks at each login, and again until it has an answer.
#include <cstdint>
#include <optional>

#include "framework/Singleton.h"
#include "platform/core/Callback.h"

namespace Sdk {

class SaveComparison : public Framework::Singleton<SaveComparison> {
public:
    static bool IsDone();
    Platform::CallbackList<> done;  // it has just said so

    // The server may have deleted this player's account. If it has no copy of their save, none is made then.
    void Doubt(uint64_t player);
    void Trust();
    Platform::CallbackList<> missing;  // the server has just said that it has none

private:
    static constexpr double firstInterval = 5, longestInterval = 60;  // seconds between two questions
    friend class StorageManager;
    void Finish();
    bool IsDoubted() const;
    // For the frame step: whether a question without an answer is due again.
    bool IsDueAgain(double seconds);

    std::optional<uint64_t> comparedPlayer, doubtedPlayer;
    bool wasAsked = false;  // by the first login of this run
    double passed = 0;      // since the last question
    double interval = firstInterval;
};

}
