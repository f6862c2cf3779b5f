#include "liveops/entries/ActivityDynamicEntryManager.h"

#include "framework/Registry.h"
#include "liveops/schedule/ActivityManager.h"

namespace Game {

ActivityDynamicEntryManager::ActivityDynamicEntryManager() {
    ActivityManager::Instance().resourcesChanged.Add({this, &ActivityDynamicEntryManager::ForgetMissingViews});
}

void ActivityDynamicEntryManager::RegisterAllDynamicEntry() {
    for (const DynamicEntry& row : Registry<DynamicEntry>::All()) RegisterDynamicEntry(row.key, row);
    ForgetMissingViews();
}

void ActivityDynamicEntryManager::RegisterDynamicEntry(std::string_view key, ActivityDynamicEntryBase entryBase) {
    entries.try_emplace(std::string(key), std::move(entryBase));
}

Node* ActivityDynamicEntryManager::GetDynamicEntry(std::string_view key) {
    auto found = entries.find(key);
    return found == entries.end() ? nullptr : found->second.EntryObj();
}

Node* ActivityDynamicEntryManager::FindCreatedEntry(std::string_view key) const {
    auto found = entries.find(key);
    return found == entries.end() ? nullptr : found->second.CreatedView();
}

Component* ActivityDynamicEntryManager::FindBehaviour(std::string_view key) {
    auto found = entries.find(key);
    return found == entries.end() ? nullptr : found->second.Behaviour();
}

void ActivityDynamicEntryManager::ForgetMissingViews() {
    for (auto& [key, entry] : entries) entry.ForgetMissingView();
}

}

template class Framework::Singleton<Game::ActivityDynamicEntryManager>;
