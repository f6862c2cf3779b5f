#pragma once
#include <string_view>

#include "framework/Game.h"
#include "framework/Replaceable.h"
#include "platform/core/Callback.h"

namespace Game {

// What the world's camera asks of the home screen, the tutorial and the story. The home feature provides it.
class WorldHost : public Replaceable<WorldHost> {
public:
    virtual bool IsShowingGuide() const { return false; }
    virtual void ShowHomeUI(bool /*shown*/) {}
    // Starts a dialogue of the opening. Returns false, and never calls back, when none starts.
    virtual bool TriggerOpeningStory(std::string_view /*parameter*/, Callback<bool /*finished*/>) { return false; }
    virtual void StartGuideLogic() {}  // the tutorial's checks on a return home
};

}
