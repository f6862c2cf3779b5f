#pragma once
// How tests, window samples and debug options play an event without knowing it.
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "events/kit/model/TimedEvent.h"
#include "platform/core/Callback.h"

namespace Protocol {
class SGetResActivities;
}

namespace Game {

// All steps run on the merge board, while the event is running.
struct EventTrial {
    // Makes the player take part, as the start window would. It may be called when they have joined already, and never
    // during a preview.
    Callback<> join;
    // Plays on until the next reward is earned, through the calls that real play makes, and returns that reward as the
    // sheets state it. It need not collect it: the player must own it exactly once when the run is over. An event that
    // pays nothing returns nothing.
    Query<ResList> earn;
    // Collects all that waits for a tap, with the operations behind the buttons of the event's windows and icons. An
    // event that pays by itself needs none.
    Callback<> claim = {};
};

struct RegisteredEvent {
    TimedEvent* model;
    EventTrial trial;
};

// A row of the schedule that does not come from a server. Times are seconds from now.
struct TrialRun {
    std::string id = "trial";
    int64_t start = -1, end = 47 * 3600;
    bool hasPreview = false;  // otherwise the run has begun so early that its preview is over
    bool isEndedByHand = false;
    std::string config = {};
    std::vector<std::string> files = {};
};

namespace EventTrials {

const RegisteredEvent& Find(std::string_view key);  // throws ScriptFailure if there is none
void Schedule(TimedEvent& event, const TrialRun& run);
void AddRow(Protocol::SGetResActivities& schedule, TimedEvent& event, const TrialRun& run);
void RaiseLevelFor(const TimedEvent& event);
void StartAndJoin(TimedEvent& event);  // keeps a run that is open, and ends its preview
void ForgetGuideSteps(const std::vector<int>& steps);

}

}
