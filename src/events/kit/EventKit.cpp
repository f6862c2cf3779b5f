// The widgets that events share, and the debug options that every event has.
#include <algorithm>
#include <string>

#include "events/kit/EventTrial.h"
#include "events/kit/model/SeenWindows.h"
#include "events/kit/ranks/CommonLeaderBoardModel.h"
#include "events/kit/views/EventHost.h"
#include "events/kit/views/EventViewCache.h"
#include "events/kit/views/PrizeList.h"
#include "framework/Feature.h"
#include "game/economy/UserData.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/data/JsonValue.h"
#include "sdk/storage/SaveComparison.h"
#include "ui/popups/AutoPopUpUIQueue.h"

namespace Game {

namespace {

const RegisteredEvent& RunningEventOfKey(const std::string& key) {
    const RegisteredEvent& event = EventTrials::Find(key);
    if (!event.model->IsRunning()) throw ScriptFailure("the event " + key + " is not running");
    return event;
}

bool ShowSettled() {
    return std::ranges::any_of(Registry<RegisteredEvent>::All(),
                               [](const RegisteredEvent& event) { return event.model->ShowSettledNow(); });
}

}

void AddEventKit(Feature& feature) {
    RegisterComponents<EventHost, PrizeList, PrizeRow>();
    feature.OnInit([] {
        EventViewCache::Instance(), SeenWindows::Instance();
        ActivityManager::Instance().scheduleRead.Add(Unowned(&CommonLeaderBoardModel::CatchUp));
        SaveComparison::Instance().done.Add(Unowned(&CommonLeaderBoardModel::CatchUp));
    });
    // What is owed comes before all that is new, also from events that have no word for their end.
    feature.Add(AutoPopUp{
        .name = "TimedEvent.ShowSettled", .popAction = Unowned(&ShowSettled), .tellsEnd = true, .comesLast = true});

    feature.ScriptKey("owned", [](int resourceId) { return UserData::Instance().GetRes(resourceId); });
    feature.Option({.name = "event-join", .label = "Join an event, in a trial run if it has none (KEY)"},
                   [](const std::string& key) { EventTrials::StartAndJoin(*EventTrials::Find(key).model); });
    feature.Option({.name = "event-earn", .label = "Earn an event's next reward (KEY)"},
                   [](const std::string& key) { RunningEventOfKey(key).trial.earn(); });
    feature.Option({.name = "event-reset", .label = "Forget the progress in an event's run (KEY)"},
                   [](const std::string& key) { EventTrials::Find(key).model->RestartRun(); });
}

}
