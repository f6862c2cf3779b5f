#pragma once
// The base of the pop-ups that offer something for a video. Such a window stays open from the tap on its video button
// until the outcome, and both its close button and the back key lead to OnDecline.
#include "ads/rules/AdSubSystem.h"
#include "ui/windows/Window.h"

namespace Game {

template <class Arguments>
class VideoOfferWindow : public Window<Arguments> {
public:
    void OnCloseClicked() final {
        if (!AdSubSystem::Instance().IsPlayingAd()) OnDecline();
    }
    bool OnBack() final {
        OnCloseClicked();
        return true;
    }
    void ClickUIMask() override {
        if (!AdSubSystem::Instance().IsPlayingAd()) Window<Arguments>::ClickUIMask();
    }

protected:
    virtual void OnDecline() { this->AnimCloseWindow(); }
};

}
