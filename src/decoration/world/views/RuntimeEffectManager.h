#pragma once
#include <string_view>

#include "framework/Game.h"
#include "framework/Manager.h"

namespace Game {

// Plays the pooled effects that the markers in a look name: dust at its foot, stars when it is finished.
class RuntimeEffectManager : public Manager<RuntimeEffectManager> {
public:
    void InitEffect();
    void PlayEffect(const Node& root, std::string_view effectName);  // ignores an unknown name

private:
    bool isInit = false;
};

}
