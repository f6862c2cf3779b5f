#include "program/StartSubSystems.h"

#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "platform/data/Preferences.h"
#include "platform/input/Pointer.h"

namespace Game {

// --- DownloadRecorder

void DownloadRecorder::Start(const std::string& key) {
    startDownloadTime[key] = static_cast<int>(Clock::GameTime());
}

int DownloadRecorder::GetDownloadTime(const std::string& key) const {
    auto start = startDownloadTime.find(key);
    return start == startDownloadTime.end() ? 0 : static_cast<int>(Clock::GameTime()) - start->second;
}

int DownloadRecorder::End(const std::string& key) {
    int seconds = GetDownloadTime(key);
    startDownloadTime.erase(key);
    return seconds;
}

// --- PreloadSubSystem

Node* PreloadSubSystem::GetTemplate(TemplateName name) const {
    auto found = PreloadTemplates.find(name);
    return found == PreloadTemplates.end() ? nullptr : found->second.Get();
}

int PreloadSubSystem::ExceptTag() const {
    return Preferences::GetInt("ExceptTag");
}

void PreloadSubSystem::SetExceptTag(int tag) {
    Preferences::SetInt("ExceptTag", tag);
}

void PreloadSubSystem::Release() {
    Log::Info("PreloadSubSystem Release");
    PreloadTemplates.clear();
}

// --- GameplayInfoManager

void GameplayInfoManager::Register(const Node& node, GameplayInfo info) {
    Entry& entry = infos[&node];
    if (entry.node) return Log::Error("{0} is registered already", node.Name());
    entry = {&node, info};
}

const GameplayInfoManager::GameplayInfo* GameplayInfoManager::QueryByTransform(const Node* node, int queryDeep) const {
    for (; node && queryDeep > 0; node = node->Parent(), --queryDeep)
        if (auto found = infos.find(node); found != infos.end() && found->second.node) return &found->second.info;
    return nullptr;
}

const GameplayInfoManager::GameplayInfo* GameplayInfoManager::QueryByRaycast(Vec2 screenPoint, int queryDeep) const {
    return QueryByTransform(HitTop(screenPoint).node, queryDeep);
}

}
