// Script keys and options for looking at windows.
#include <stdexcept>

#include "events/kit/views/EventWindow.h"
#include "framework/Feature.h"
#include "platform/data/JsonValue.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

JsonValue ListOfNames(const std::vector<std::string>& names) {
    JsonValue list(JsonValue::Kind::List);
    for (const std::string& name : names) list.Add(name);
    return list;
}

}

void AddWindowsDebug(Feature& feature) {
    feature.ScriptKey("registered", [] { return ListOfNames(UIManager::Instance().RegisteredPaths()); });
    feature.ScriptKey("unbuilt", [] {
        std::vector<std::string> names = UIManager::Instance().UnbuiltPaths();
        for (std::string& name : AutoPopUpUIQueue::UnbuiltNames()) names.push_back(std::move(name));
        return ListOfNames(names);
    });
    feature.Option("open", [](const std::string& path) {
        if (UIManager::Instance().OpenSample(path)) return;
        const EventWindowRow* window = Registry<EventWindowRow>::Find(&EventWindowRow::path, path);
        if (!window) throw std::runtime_error("cannot open " + path);
        throw std::runtime_error(
            Format("cannot open {0}: first say server event {1}", path, window->event->Info().key));
    });
    feature.Option("close",
                   [](const std::string& path) { UIManager::Instance().CloseWindow(path, CloseMode::Destroy); });
}

}
