#pragma once
#include "home/window/SuperMainController.h"

namespace Game {

// The sub-view with the side bars and the settings button. Only its animated group hides it.
class Main_HomeController : public SuperMainController {
public:
    void OnCreate() override;
    void Show() override;
};

}
