#pragma once
#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "framework/SubSystem.h"

namespace Framework {

// The registry of subsystems, in named groups and in the order of registration. The game object owns the one there is,
// fills it at start-up and hands on start, frame, pause and release.
class SubSystemManager {
public:
    ~SubSystemManager() { Release(); }

    bool AddGroup(const std::string& name);  // false when there is one of that name

    // Makes and initialises a T and enrols it in the calls that it takes part in. Without a name it joins the group
    // used last. False when there is no group.
    template <class T>
    bool AddSubSystem(const std::string& groupName = {}) {
        Group* group = FindOrAdd(groupName);
        if (!group) return false;
        if constexpr (std::is_base_of_v<GlobalSystem<T>, T>)
            Enrol(*group, &T::Instance());
        else
            Enrol(*group, owned.emplace_back(std::make_unique<T>()).get());
        return true;
    }

    void Start();
    void Update(float deltaTime);
    void OnApplicationPause(bool pauseStatus);
    void Release();  // empties the registry too

private:
    struct Group {
        std::string name;
        std::vector<SubSystem*> subSystems;
    };
    Group* FindOrAdd(const std::string& name);
    void Enrol(Group& group, SubSystem* subSystem);

    std::vector<std::unique_ptr<Group>> groups;
    Group* currentGroup = nullptr;
    std::vector<IUpdatable*> updateList;
    std::vector<IOnApplicationPause*> appPauseList;
    std::vector<std::unique_ptr<SubSystem>> owned;
};

}
