#pragma once
#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "framework/SubSystem.h"

namespace Framework {

// The registry of subsystems, in named groups and in the order of registration. MyGame owns it and fills it at
// start-up. It forwards start, frame, pause and release to the subsystems.
class SubSystemManager {
public:
    SubSystemManager();
    ~SubSystemManager();

    bool AddGroup(const std::string& name);  // returns false if the name is taken

    // Creates and initialises a T. Without a group name it joins the group used last. Returns false if there is no
    // group.
    template <class T>
    bool AddSubSystem(const std::string& groupName = {}) {
        Group* group = FindOrAdd(groupName);
        if (!group) return false;
        if constexpr (std::is_base_of_v<GlobalSystem<T>, T>)
            Enrol(*group, &T::Instance());
        else
            Adopt(*group, std::unique_ptr<SubSystem>(new T()));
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
    void Adopt(Group& group, std::unique_ptr<SubSystem> subSystem);

    std::vector<std::unique_ptr<Group>> groups;
    Group* currentGroup = nullptr;
    std::vector<IUpdatable*> updateList;
    std::vector<IOnApplicationPause*> appPauseList;
    std::vector<std::unique_ptr<SubSystem>> owned;
};

}
