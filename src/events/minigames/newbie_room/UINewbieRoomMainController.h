#pragma once
#include "events/kit/views/EventWindow.h"
#include "platform/time/Tween.h"

namespace Game {

class NewbieRoom;

// June's Attic itself, below the bar with its four boxes. The bar and the buttons give way while a piece is carried.
// After ten idle seconds the window points at what can be done next.
class UINewbieRoomMainController : public EventWindow<> {
public:
    void ShowOrHideUI(bool isShow);
    void PlaySliderAni();  // moves the bar on, and then opens its boxes
    using EventWindow::IsBusy;
    using EventWindow::StayOpen;
    static constexpr float panelSeconds = 0.3f, barSeconds = 1;

    void ClickUIMask() override {}  // a piece may be dropped beside the window
    void OnFrame() override;

private:
    void PrivateAwake() override;
    void OnOpen() override;
    void OnFirstFrame() override;
    void OnTimeUp() override {}  // saws and the loose piece may still be used
    void OnCloseWindow(bool destroy) override;

    void ShowBar(float share);
    void RefreshBoxes();
    void HandleInactivity();
    void ShowOnlyWayHome();
    void OnBtnPlay();
    void OnBtnClose();

    Ref<NewbieRoom> room;
    float topY = 0, middleY = 0;  // where the panels rest
    Tween barTween;
    double timeSinceLastInteraction = 0;  // game time of the last touch
};

}
