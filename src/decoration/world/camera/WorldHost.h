#pragma once
#include "framework/Game.h"
#include "framework/Replaceable.h"

namespace Game {

// What the world's opening asks of the home screen, which provides it.
class WorldHost : public Replaceable<WorldHost> {
public:
    virtual void ShowHomeUI(bool /*shown*/) {}
    virtual void StartGuideLogic() {}  // the tutorial's checks on a return home
};

}
