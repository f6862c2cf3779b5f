#include "events/kit/EventSetup.h"

#include "events/core/entries/ActivityDynamicEntryBase.h"
#include "events/kit/EventFace.h"
#include "platform/data/JsonValue.h"
#include "ui/popups/AutoPopUpUIQueue.h"

namespace Game {

EventSetup::EventSetup(Feature& feature, TimedEvent& model, EventTrial trial) : feature(feature), model(model) {
    feature.OnInit({&model, [&model] { model.Init(); }});
    feature.OnPlayerChanged({&model, &TimedEvent::ForgetPlayer});
    feature.Add(RegisteredEvent{&model, std::move(trial)});
}

void EventSetup::AddEntry(const ComponentType& type, EventEntry entry) {
    TimedEvent* event = &model;
    auto isDue = [event, entry] { return EventIcon::IsDue(*event, entry); };
    auto bind = [event, entry](Component& icon) { static_cast<EventIcon&>(icon).Bind(*event, entry); };
    feature.Add(DynamicEntry{entry.key, entry.view, &type, {event, isDue}, {event, bind}});
    feature.Add(EventFace{entry.key, model.Info().key});
}

void EventSetup::PopUp(std::string_view name, Query<bool> tryOpen) {
    feature.Add(AutoPopUp{.name = name, .popAction = std::move(tryOpen)});
    feature.Add(EventFace{name, model.Info().key});
}

void EventSetup::ResetGuideOption(OptionInfo info, std::vector<int> steps) {
    feature.Option(info, [steps = std::move(steps)] { EventTrials::ForgetGuideSteps(steps); });
}

}
