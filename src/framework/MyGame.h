#pragma once
#include <map>

#include "framework/OrderedCallbacks.h"
#include "framework/StartOrder.h"
#include "framework/SubSystemManager.h"

namespace Framework {

// The game object. It owns the subsystems and runs the start-up steps that features have registered (see Feature.h).
// The program drives it; features do not call it.
class MyGame : public Singleton<MyGame> {
public:
    // Creates the subsystems in their order, then runs the features' init steps.
    void Init();
    // Runs the load steps from `first` to `last`, both included, so a loading screen can spread them over frames.
    void Load(LoadStep first, LoadStep last);
    // Runs at the end of each loading (false) and after each login (true).
    void InitManager(bool isLogin);
    // Tells the features that another save has replaced the one in use. Whoever replaced it has ended the presence:
    // since then the next player may have asked for something.
    void NotifyPlayerChanged();

    SubSystemManager subSystems;

private:
    friend class Feature;
    using SubSystemFactory = void (*)(SubSystemManager&);
    void AddSubSystem(SubSystemOrder order, SubSystemFactory factory);

    std::multimap<SubSystemOrder, SubSystemFactory> factories;
    Platform::CallbackList<> initSteps, playerChanged;
    OrderedCallbacks<LoadStep> loadSteps;
    OrderedCallbacks<ManagerStep, bool> managerSteps;
};

}

extern template class Framework::Singleton<Framework::MyGame>;
