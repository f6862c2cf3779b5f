#include "framework/Presence.h"

namespace Framework {

void Presence::End() {
    isThere = false;
    owner = std::make_unique<Platform::Object>();
    ended.Raise();
}

}

template class Framework::Singleton<Framework::Presence>;
