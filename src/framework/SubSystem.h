#pragma once
// A subsystem lives for the whole run and is registered with the SubSystemManager. What it takes part in, it says by
// the interfaces that it implements.
#include "framework/Singleton.h"

namespace Framework {

struct IInitable {
    virtual void Init() = 0;   // at registration
    virtual void Release() {}  // at the end, the last registered first
protected:
    ~IInitable() = default;
};

struct IStart {
    virtual void Start() = 0;  // before the first frame
protected:
    ~IStart() = default;
};

struct IUpdatable {
    virtual void Update(float deltaTime) = 0;  // each frame, in seconds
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

// A subsystem that is reached from anywhere: UserData::Instance(). Registering it takes the same object.
template <class T>
class GlobalSystem : public SubSystem, public Singleton<T> {};

}
