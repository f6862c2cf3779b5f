#pragma once
#include "platform/core/Callback.h"
#include "platform/scene/Component.h"

namespace Platform {

// For full-screen views drawn for tall phones: on a lower screen (a tablet) the whole view gets smaller, and wider in
// its own units, until its design height fits. It always covers its parent.
class FitScreen : public Component {
public:
    float designHeight = 1366;

    void OnCreate() override;
    void OnShow() override { Fit(); }
    void Fit();
};

}
