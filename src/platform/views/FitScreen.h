#pragma once
#include "platform/core/Callback.h"
#include "platform/scene/Component.h"

namespace Platform {

// Scales a full-screen view designed for tall phones down until its design height fits a shorter screen, such as a
// tablet. The view widens in its own units so that it always covers its parent.
class FitScreen : public Component {
public:
    float designHeight = 1366;

    void OnCreate() override;
    void OnShow() override { Fit(); }
    void Fit();
};

}
