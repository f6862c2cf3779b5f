// Lets scripts start, end and spoil events on the local server, and shows what the game makes of them.
#include <algorithm>
#include <sstream>

#include "debug/script/ScriptHooks.h"
#include "debug/servers/LocalServers.h"
#include "events/kit/EventTrial.h"
#include "events/kit/model/RunSheets.h"
#include "events/kit/model/TimedEvent.h"
#include "framework/Feature.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "liveops/schedule/ActivityManager.h"
#include "local/Services.h"
#include "platform/assets/Assets.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "sdk/api/APIManager.h"
#include "services/localization/LocalizationManager.h"

namespace Game {
namespace {

// A text that is missing shows only in the window that needs it. So the server's sheets are searched for it: a column
// holds the keys of texts if all that ships in it is one.
void TellMissingTexts(const TimedEvent& event) {
    const RunSheets given = RunSheets::Read(event.Info().key);
    const char* path = event.Info().loadSheets.builtIn;
    const auto builtIn = path && !given.isBuiltIn && !given.text.empty() ? Assets::Load<TextAsset>(path) : nullptr;
    JsonValue sheets, shipped;
    if (!builtIn || !ReadJson(builtIn->text, shipped) || !ReadJson(given.text, sheets)) return;
    auto isText = [](const JsonValue& cell) {
        std::string text;
        return LocalizationManager::Instance().TryGetLocalizedString(cell.As<std::string>(), text);
    };
    for (const auto& [sheet, rows] : sheets)
        for (const auto& row : rows)
            for (const auto& [column, cell] : row.value) {
                if (isText(cell)) continue;
                auto holdsText = [&](const auto& known) {
                    return known.value.Has(column) && isText(known.value[column]);
                };
                if (shipped[sheet].Count() > 0 && std::ranges::all_of(shipped[sheet], holdsText))
                    Log::Warning("[sheets] {0}, row {1}: {2} is {3}, which is no text", sheet,
                                 row.value[0].As<std::string>(), column, cell.As<std::string>());
            }
}

// Has the game fetch the schedule at once, and keeps the script waiting until the answer and its files are there.
class ScheduleNews : public Singleton<ScheduleNews> {
public:
    static void Send() {
        ActivityManager::Instance().FetchNow();
        Instance().isAwaited = true;
    }
    static bool IsOnItsWay() {
        const ActivityManager& manager = ActivityManager::Instance();
        const bool isAskedAgain = manager.IsInDoubt() && APIManager::Instance().HasNetwork();
        if (!Instance().isAwaited || manager.IsFetching() || manager.IsDownloading() || isAskedAgain)
            return Instance().isAwaited;
        for (const RegisteredEvent& event : Registry<RegisteredEvent>::All()) TellMissingTexts(*event.model);
        return Instance().isAwaited = false;
    }

private:
    bool isAwaited = false;
};

// "KEY [SECONDS [SECONDS]]", or "KEY {...}"
struct EventArguments {
    std::string event, sheets;
    int64_t firstMs = 0, secondMs = 0;

    explicit EventArguments(const std::string& text) : sheets(text.substr(std::min(text.find('{'), text.size()))) {
        std::string first = "0", second = "0";
        std::istringstream(text.substr(0, text.size() - sheets.size())) >> event >> first >> second;
        firstMs = ScriptInteger(first) * 1000ll;
        secondMs = ScriptInteger(second) * 1000ll;
    }
};

template <class Change>
void AddEventSwitch(Feature& feature, const char* name, Change change) {
    feature.ServerSwitch(name, [change](const std::string& text) {
        const EventArguments arguments(text);
        if (!change(LocalServers::Get(), arguments))
            throw ScriptFailure("local/documents/schedule has no event " + arguments.event + ", or it has no run");
        ScheduleNews::Send();
    });
}

const char* EventState(const std::string& event) {
    const ActivityManager& manager = ActivityManager::Instance();
    const ActivityEntityBase* model =
        manager.Find(LocalServers::IsRunning() ? LocalServers::Get().EventType(event) : event);
    if (!model) throw ScriptFailure("no model has the type of the event " + event);
    if (!model->IsInitFromServer()) return "unknown";
    if (auto* timed = dynamic_cast<const TimedEvent*>(model); timed && timed->Phase() == EventPhase::Preview)
        return "preview";
    if (model->IsActivityOpened()) return model->IsOpened() && model->IsUnlocked() ? "open" : "locked";
    if (model->IsActivityInReward()) return "reward";
    if (model->ManualEnd || model->GetActivityLeftTime() == 0) return "over";
    return manager.IsActivityResourcesDownloaded(model->ActivityId) ? "waiting" : "loading";
}

JsonValue ShownEntries() {
    JsonValue keys(JsonValue::Kind::List);
    for (const DynamicEntry& entry : Registry<DynamicEntry>::All())
        if (const Node* icon = ActivityDynamicEntryManager::Instance().FindCreatedEntry(entry.key);
            icon && icon->IsActive())
            keys.Add(std::string(entry.key));
    return keys;
}

}

void AddEventSwitches(Feature& feature) {
    using Local::EventFault, Local::Services;
    feature.Add(ServerNews{ScheduleNews::IsOnItsWay});
    feature.ServerSwitch("schedule", [] { ScheduleNews::Send(); });
    feature.ServerSwitch("events", [](bool isOn) {
        LocalServers::Get().SetCalendar(isOn);
        ScheduleNews::Send();
    });

    AddEventSwitch(feature, "event", [](Services& server, const EventArguments& given) {
        return server.StartEvent(given.event, given.firstMs, given.secondMs);
    });
    AddEventSwitch(feature, "event-end", [](Services& server, const EventArguments& given) {
        return server.EndEvent(given.event, given.firstMs);
    });
    AddEventSwitch(feature, "event-stop",
                   [](Services& server, const EventArguments& given) { return server.StopEvent(given.event); });
    AddEventSwitch(feature, "event-sheets", [](Services& server, const EventArguments& given) {
        return server.SetEventSheets(given.event, given.sheets);
    });
    const std::pair<const char*, EventFault> faults[] = {{"event-drop", EventFault::Dropped},
                                                         {"event-break", EventFault::BrokenSheet},
                                                         {"event-lose-files", EventFault::LostFile},
                                                         {"event-mend", EventFault::None}};
    for (const auto& row : faults)
        AddEventSwitch(feature, row.first, [fault = row.second](Services& server, const EventArguments& given) {
            return server.SpoilEvent(given.event, fault);
        });

    feature.ScriptKey("event", EventState);
    feature.ScriptKey("entries", ShownEntries);
}

}
