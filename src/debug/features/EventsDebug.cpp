// Script keys about all events together, and about what they keep in the save.
#include <cstdint>
#include <string>

#include "events/kit/EventTrial.h"
#include "framework/Feature.h"
#include "framework/Registry.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/StorageManager.h"

namespace Game {

namespace {

JsonValue ReadEventKeys(const std::string& which) {
    if (which != "all" && which != "running") throw ScriptFailure("ask for all or running");
    JsonValue keys(JsonValue::Kind::List);
    for (const RegisteredEvent& event : Registry<RegisteredEvent>::All())
        if (which == "all" || event.model->IsRunning()) keys.Add(std::string(event.model->Info().key));
    return keys;
}

// It reads the saved text, so it finds the racers of any event. A race is settled when it or its run has ended.
int CountTimelines(const JsonValue& saved, bool ofSettled, bool isSettled = false) {
    const auto end = saved["endTime"].As<uint64_t>();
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

}

void AddEventsDebug(Feature& feature) {
    feature.ScriptKey("events", ReadEventKeys);
    feature.ScriptKey("timelines", ReadTimelines);
    feature.ScriptKey("save-size", [] { return static_cast<int>(StorageManager::Instance().ToJson().size()); });
    feature.ScriptKey("time", [] { return APIManager::Instance().GetServerTime() / 1000; });
}

}
