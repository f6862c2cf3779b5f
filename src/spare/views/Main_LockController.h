#pragma once
#include "common/view/ScreenShape.h"
#include "home/window/SuperMainController.h"
#include "platform/widgets/Image.h"

namespace Game {

// A sub-view that covers a locked scene with a picture. The home window does not use it yet.
class Main_LockController : public SuperMainController {
public:
    void OnCreate() override {
        ScreenShape::NotchAdapte(GetItem("Root"));
        background = GetItem<Image>("UIBg");
    }
    void Show() override { GetNode().SetActive(true); }
    void Hide() override { GetNode().SetActive(false); }

private:
    Ref<Image> background;
};

}
