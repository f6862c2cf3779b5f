#include "events/kit/EventSetup.h"

#include "events/kit/EventFace.h"
#include "events/kit/views/EventSkins.h"
#include "game/rewards/TokenIcon.h"
#include "liveops/entries/ActivityDynamicEntryBase.h"
#include "platform/data/JsonValue.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/PlayersWindow.h"

namespace Game {

EventSetup::EventSetup(Feature& feature, TimedEvent& model, EventTrial trial) : feature(feature), model(model) {
    if (model.HasSchedule()) feature.OnInit({&model, [&model] { model.Init(); }});
    feature.OnPlayerChanged({&model, &TimedEvent::ForgetPlayer});
    feature.Add(RegisteredEvent{&model, std::move(trial)});
}

void EventSetup::AddEntry(const ComponentType& type, EventEntry entry) {
    TimedEvent* event = &model;
    auto isDue = [event, entry] { return EventIcon::IsDue(*event, entry); };
    auto bind = [event, entry](Component& icon) { static_cast<EventIcon&>(icon).Bind(*event, entry); };
    const EntryPlace place = entry.place.value_or(IsOnBoard(entry.key) ? EntryPlace::OrderStrip : EntryPlace::LeftBar);
    feature.Add(DynamicEntry{entry.key, place, entry.view, &type, {event, isDue}, {event, bind}});
    feature.Add(EventFace{entry.key, model.Info().key});
    for (int token : entry.tokens) feature.Add(TokenIcon{token, entry.key});
}

void EventSetup::AddLook(std::string_view key, std::string view) {
    auto path = [&model = model, view = std::move(view)] { return EventSkins::PathOf(view, model.SkinName()); };
    feature.Add(DynamicEntryLook{key, {&model, path}});
}

void EventSetup::AddWindow(std::string_view path) {
    feature.Add(EventWindowRow{std::string(path), &model});
    feature.Add(PlayersWindow{std::string(path)});
}

void EventSetup::AddSkinned(std::string_view path, Callback<std::string_view> add) {
    add(EventSkins::PathOf(path, EventSkins::Default));
    feature.Add(SkinnedWindowRow{std::string(path), &model, std::move(add)});
}

void EventSetup::PopUp(AutoPopUp popUp) {
    popUp.comesLast = popUp.name.starts_with(model.Info().key);
    feature.Add(EventFace{popUp.name, model.Info().key});
    feature.Add(std::move(popUp));
}

void EventSetup::PopUp(std::string_view name, Query<bool> tryOpen) {
    PopUp(AutoPopUp{.name = name, .popAction = std::move(tryOpen)});
}

void EventSetup::EndPopUp(std::string_view name, Query<bool> tryOpen) {
    RanksPopUp(name, {&model, [&model = model, tryOpen] { return model.HasEndNews() && tryOpen(); }});
}

void EventSetup::RanksPopUp(std::string_view name, Query<bool> tryOpen) {
    model.endWindows.push_back(tryOpen);
    PopUp(AutoPopUp{.name = name,
                    .popAction = {&model, [&model = model, tryOpen] { return model.ShowSettledNow() || tryOpen(); }},
                    .tellsEnd = true});
}

void EventSetup::ResetGuideOption(OptionInfo info, std::vector<int> steps) {
    feature.Option(info, [steps = std::move(steps)] { EventTrials::ForgetGuideSteps(steps); });
}

}
