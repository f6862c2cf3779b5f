#include "framework/SubSystemManager.h"

#include "platform/core/Guard.h"
#include "platform/core/Log.h"

namespace Framework {

SubSystemManager::SubSystemManager() = default;

SubSystemManager::~SubSystemManager() {
    Release();
}

bool SubSystemManager::AddGroup(const std::string& name) {
    for (const auto& group : groups)
        if (group->name == name) {
            Platform::Log::Error("SubSystemManager AddGroup failed, manager has already contains group of name: {0}",
                                 name);
            return false;
        }
    currentGroup = groups.emplace_back(std::make_unique<Group>(Group{name, {}})).get();
    return true;
}

SubSystemManager::Group* SubSystemManager::FindOrAdd(const std::string& name) {
    if (name.empty()) return currentGroup;
    for (const auto& group : groups)
        if (group->name == name) return group.get();
    AddGroup(name);
    return currentGroup;
}

void SubSystemManager::Enrol(Group& group, SubSystem* subSystem) {
    if (auto* initable = dynamic_cast<IInitable*>(subSystem))
        Platform::Guarded("a subsystem's Init", [&] { initable->Init(); });
    group.subSystems.push_back(subSystem);
    if (auto* updatable = dynamic_cast<IUpdatable*>(subSystem)) updateList.push_back(updatable);
    if (auto* pausing = dynamic_cast<IOnApplicationPause*>(subSystem)) appPauseList.push_back(pausing);
    currentGroup = &group;
}

void SubSystemManager::Adopt(Group& group, std::unique_ptr<SubSystem> subSystem) {
    Enrol(group, owned.emplace_back(std::move(subSystem)).get());
}

void SubSystemManager::Start() {
    for (const auto& group : groups)
        for (SubSystem* subSystem : group->subSystems)
            if (auto* starting = dynamic_cast<IStart*>(subSystem))
                Platform::Guarded("a subsystem's Start", [&] { starting->Start(); });
}

void SubSystemManager::Update(float deltaTime) {
    for (IUpdatable* updatable : updateList)
        Platform::Guarded("a subsystem's Update", [&] { updatable->Update(deltaTime); });
}

void SubSystemManager::OnApplicationPause(bool pauseStatus) {
    for (IOnApplicationPause* pausing : appPauseList)
        Platform::Guarded("a subsystem's pause step", [&] { pausing->OnApplicationPause(pauseStatus); });
}

void SubSystemManager::Release() {
    for (auto group = groups.rbegin(); group != groups.rend(); ++group)
        for (auto subSystem = (*group)->subSystems.rbegin(); subSystem != (*group)->subSystems.rend(); ++subSystem)
            if (auto* initable = dynamic_cast<IInitable*>(*subSystem))
                Platform::Guarded("a subsystem's Release", [&] { initable->Release(); });
    updateList.clear();
    appPauseList.clear();
    groups.clear();
    currentGroup = nullptr;
    while (!owned.empty()) owned.pop_back();
}

}
