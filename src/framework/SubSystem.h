#pragma once
// A subsystem lives for the whole run. A feature registers it with feature.SubSystem<T>(order), and the interfaces that
// it implements decide which calls it gets.
#include "framework/Singleton.h"

namespace Framework {

struct IInitable {
    virtual void Init() = 0;   // runs at start-up, in the order of SubSystemOrder
    virtual void Release() {}  // runs at the end, in reverse order
protected:
    ~IInitable() = default;
};

struct IStart {
    virtual void Start() = 0;  // runs before the first frame
protected:
    ~IStart() = default;
};

struct IUpdatable {
    virtual void Update(float deltaTime) = 0;  // runs every frame, with the frame time in seconds
protected:
    ~IUpdatable() = default;
};

struct IOnApplicationPause {
    virtual void OnApplicationPause(bool pauseStatus) = 0;

protected:
    ~IOnApplicationPause() = default;
};

class SubSystem {
public:
    virtual ~SubSystem() = default;
};

// A subsystem that is also a singleton, such as UserData::Instance().
template <class T>
class GlobalSystem : public SubSystem, public Singleton<T> {};

}
