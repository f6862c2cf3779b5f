#pragma once
// Lets a feature's debug option close the options panel, so that the tester sees what the option does.
//
//   feature.Option({"ShowPigBank", category, label}, DebugPanel::HideThen(OpenPigBank));
#include <utility>

#include "framework/Replaceable.h"

namespace Framework {

class DebugPanel : public Replaceable<DebugPanel> {
public:
    virtual void Hide() {}

    // Returns a button's function that closes the panel first.
    template <class Action>
    static auto HideThen(Action action) {
        return [action = std::move(action)] {
            Get().Hide();
            action();
        };
    }
};

}
