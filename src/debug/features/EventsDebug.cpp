// Script keys about all events together, and about what they keep in the save.
#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "events/kit/EventFace.h"
#include "events/kit/EventTrial.h"
#include "events/offers/kit/ScheduledOffer.h"
#include "framework/DebugSwitches.h"
#include "framework/Feature.h"
#include "framework/Registry.h"
#include "framework/Singleton.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "platform/assets/Assets.h"
#include "platform/core/Lockstep.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "platform/scene/Node.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/StorageManager.h"
#include "ui/popups/AutoPopUpUIQueue.h"

namespace Game {

namespace {

// Lists the events of which the server has announced a run.
JsonValue ReadRuns() {
    JsonValue runs(JsonValue::Kind::List);
    for (const RegisteredEvent& event : Registry<RegisteredEvent>::All()) {
        if (!event.model->IsInitFromServer()) continue;
        JsonValue run;
        run.Set("type", std::string(event.model->Guid()));
        run.Set("id", std::string(event.model->ActivityId));
        run.Set("open", event.model->IsRunning());
        runs.Add(std::move(run));
    }
    return runs;
}

JsonValue ReadEventKeys(const std::string& which) {
    if (which.empty()) return ReadRuns();
    if (which != "all" && which != "running") throw ScriptFailure("ask for all or running");
    JsonValue keys(JsonValue::Kind::List);
    for (const RegisteredEvent& event : Registry<RegisteredEvent>::All())
        if (which == "all" || event.model->IsRunning()) keys.Add(std::string(event.model->Info().key));
    return keys;
}

bool HasIconOnScreen(std::string_view event) {
    return std::ranges::any_of(Registry<EventFace>::All(), [event](const EventFace& face) {
        const Node* icon = ActivityDynamicEntryManager::Instance().FindCreatedEntry(face.name);
        return face.event == event && icon && icon->IsActive();
    });
}

JsonValue ReadOfferKeys(const std::string& which) {
    if (which != "all" && which != "shown") throw ScriptFailure("ask for all or shown");
    JsonValue keys(JsonValue::Kind::List);
    for (const RegisteredEvent& event : Registry<RegisteredEvent>::All())
        if (std::string_view key = event.model->Info().key;
            dynamic_cast<ScheduledOffer*>(event.model) && (which == "all" || HasIconOnScreen(key)))
            keys.Add(std::string(key));
    return keys;
}

int64_t ServerSeconds() {
    return static_cast<int64_t>(APIManager::Instance().GetServerTime() / 1000);
}

// Notes what the pop-up queue opens, an event's pop-ups under the event's key.
class PopUpHistory : public Singleton<PopUpHistory> {
public:
    void Note(std::string_view name) {
        const EventFace* face = Registry<EventFace>::Find(&EventFace::name, name);
        opened.emplace_back(ServerSeconds(), face ? face->event : name);
    }
    JsonValue Since(int64_t serverSeconds) const {
        JsonValue names(JsonValue::Kind::List);
        for (auto [when, name] : opened)
            if (when >= serverSeconds) names.Add(std::string(name));
        return names;
    }

private:
    std::vector<std::pair<int64_t, std::string_view>> opened;
};

// It reads the saved text, so it finds the racers of any event. A race is settled when it has ended, or its run a day
// ago; until then the server may prolong the run.
int CountTimelines(const JsonValue& saved, bool ofSettled, bool isSettled = false) {
    constexpr uint64_t day = 86'400'000;
    const uint64_t savedEnd = saved["endTime"].As<uint64_t>(), end = savedEnd > 0 ? savedEnd + day : 0;
    if (saved.Has("playerList"))
        isSettled = saved["isDone"].As<bool>() || (end > 0 && end <= APIManager::Instance().GetServerTime());
    int count = isSettled == ofSettled && saved["addScoreList"].Count() > 0;
    for (const auto& member : saved) count += CountTimelines(member.value, ofSettled, isSettled);
    return count;
}

int ReadTimelines(const std::string& which) {
    if (which != "running" && which != "settled") throw ScriptFailure("ask for running or settled");
    JsonValue saved;
    if (!ReadJson(StorageManager::Instance().ToJson(), saved)) throw ScriptFailure("the save cannot be read");
    return CountTimelines(saved, which == "settled");
}

// Names what makes the save large, with its bytes. Very large records are opened, and their members named.
void AddLargeParts(const JsonValue& record, const std::string& path, JsonValue& parts) {
    constexpr size_t large = 1000, veryLarge = 10000;
    for (const auto& member : record) {
        const size_t size = WriteJson(member.value).size();
        if (size >= veryLarge && member.value.IsObject())
            AddLargeParts(member.value, path + member.key + "/", parts);
        else if (size >= large)
            parts.Set(path + member.key, size);
    }
}

JsonValue ReadSaveParts() {
    JsonValue saved, parts(JsonValue::Kind::Object);
    if (!ReadJson(StorageManager::Instance().ToJson(), saved)) throw ScriptFailure("the save cannot be read");
    AddLargeParts(saved, "", parts);
    return parts;
}

void AllowLevelPopUps(bool isOn) {
    DebugSwitches::Instance().holdsLevelPopUps = !isOn;
}

// Returns the shipped sheets in the form in which the server sends others.
JsonValue ReadShippedSheets(const std::string& event) {
    const char* path = EventTrials::Find(event).model->Info().loadSheets.builtIn;
    const auto shipped = path ? Assets::Load<TextAsset>(path) : nullptr;
    JsonValue sheets;
    if (!shipped || !ReadJson(shipped->text, sheets)) throw ScriptFailure(event + " ships no sheets");
    return sheets;
}

}

void AddEventsDebug(Feature& feature) {
    feature.ScriptKey("events", ReadEventKeys);
    feature.ScriptKey("sheets", ReadShippedSheets);
    feature.ScriptKey("timelines", ReadTimelines);
    feature.ScriptKey("save-size", [] { return static_cast<int>(StorageManager::Instance().ToJson().size()); });
    feature.ScriptKey("save-parts", ReadSaveParts);
    feature.ScriptKey("time", ServerSeconds);
    feature.ScriptKey("offers", ReadOfferKeys);
    feature.OnInit([] { AutoPopUpUIQueue::Instance().opened.Add({&PopUpHistory::Instance(), &PopUpHistory::Note}); });
    // Like events, the pop-ups that need none stay out of a script or test that does not ask for them.
    feature.OnInit([] { AllowLevelPopUps(!Lockstep::IsOn()); });
    feature.ServerSwitch("events", AllowLevelPopUps);
    feature.Option({.name = "level-popups", .label = "Let pop-ups come that need no event"}, AllowLevelPopUps,
                   [] { return !DebugSwitches::Instance().holdsLevelPopUps; });
    feature.ScriptKey("popups", [](int since) { return PopUpHistory::Instance().Since(since); });
}

}
