#pragma once
#include "framework/Game.h"
#include "framework/Singleton.h"

namespace Game {

// A singleton of tables that can release them.
template <class T>
class TableSingleton : public Singleton<T> {
public:
    virtual void Trim() {}
};

}
