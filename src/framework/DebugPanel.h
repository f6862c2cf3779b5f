#pragma once
// Lets a feature's debug option close the options panel, so that the tester sees what the option does.
//
//   feature.Option({"ShowPigBank", category, label}, [] { DebugPanel::Get().Hide(); OpenPigBank(); });
#include "framework/Replaceable.h"

namespace Framework {

class DebugPanel : public Replaceable<DebugPanel> {
public:
    virtual void Hide() {}
};

}
