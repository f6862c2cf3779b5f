#include "framework/MyGame.h"

#include "framework/Presence.h"

namespace Framework {

void MyGame::Init() {
    auto addGroup = [this](const char* name, auto first, auto end) {
        if (!subSystems.AddGroup(name)) return;
        for (; first != end; ++first) first->second(subSystems);
    };
    auto firstOfFramework = factories.lower_bound(SubSystemOrder::SDKManagerPack);
    addGroup("Gameplay", factories.begin(), firstOfFramework);
    addGroup("Framework", firstOfFramework, factories.end());
    initSteps.Raise();
}

void MyGame::Load(LoadStep first, LoadStep last) {
    loadSteps.RaiseRange(first, last);
}

void MyGame::InitManager(bool isLogin) {
    managerSteps.Raise(isLogin);
}

void MyGame::NotifyPlayerChanged() {
    playerChanged.Raise();
}

void MyGame::AddSubSystem(SubSystemOrder order, SubSystemFactory factory) {
    factories.emplace(order, factory);
}

}

template class Framework::Singleton<Framework::MyGame>;
