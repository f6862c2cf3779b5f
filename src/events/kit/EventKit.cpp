// The widgets that events share, and the debug options that every event has.
#include <string>

#include "events/kit/EventTrial.h"
#include "events/kit/model/SeenWindows.h"
#include "events/kit/views/EventHost.h"
#include "events/kit/views/EventViewCache.h"
#include "events/kit/views/PrizeList.h"
#include "framework/Feature.h"
#include "game/economy/UserData.h"
#include "platform/data/JsonValue.h"

namespace Game {

namespace {

const RegisteredEvent& RunningEventOfKey(const std::string& key) {
    const RegisteredEvent& event = EventTrials::Find(key);
    if (!event.model->IsRunning()) throw ScriptFailure("the event " + key + " is not running");
    return event;
}

}

void AddEventKit(Feature& feature) {
    RegisterComponents<EventHost, PrizeList, PrizeRow>();
    feature.OnInit([] { EventViewCache::Instance(), SeenWindows::Instance(); });

    feature.ScriptKey("owned", [](int resourceId) { return UserData::Instance().GetRes(resourceId); });
    feature.Option({.name = "event-join", .label = "Join an event, in a trial run if it has none (KEY)"},
                   [](const std::string& key) { EventTrials::StartAndJoin(*EventTrials::Find(key).model); });
    feature.Option({.name = "event-earn", .label = "Earn an event's next reward (KEY)"},
                   [](const std::string& key) { RunningEventOfKey(key).trial.earn(); });
    feature.Option({.name = "event-reset", .label = "Forget the progress in an event's run (KEY)"},
                   [](const std::string& key) { EventTrials::Find(key).model->RestartRun(); });
}

}
