#pragma once
#include "framework/SubSystemManager.h"
#include "platform/core/Callback.h"

namespace Framework {

// The game as a whole: the subsystems that live as long as it does, and the managers that look at tables and player.
// The program fills both at start-up, in one place and in their order.
class MyGame : public Singleton<MyGame> {
public:
    SubSystemManager subSystems;

    // At the end of each loading, and after each login (true): the managers look anew.
    void InitManager(bool isLogin) { managers.Raise(isLogin); }
    Platform::CallbackList<bool> managers;
};

}
