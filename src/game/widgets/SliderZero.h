#pragma once
#include "framework/Game.h"
#include "platform/App.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

// Sets the progress bar "Slider" and its text back to zero when hidden, so that it starts empty the next time.
class SliderZero : public Component {
public:
    void OnHide() override {
        if (GetNode().IsDestroyed() || App::IsQuitting()) return;
        Child<Slider>("Slider").SetValue(0);
        Child<Text>("Slider/progressinfo").SetText(Localized("&key.UI_loading_progress_text", "0.0"));
    }
};

}
