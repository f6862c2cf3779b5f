#pragma once
#include <vector>

#include "events/errands/tombola/CoinSpinModel.h"
#include "events/kit/views/EventWindow.h"
#include "events/kit/views/PrizeBox.h"
#include "platform/time/Routine.h"
#include "platform/time/Timers.h"

namespace Game {

// The three wheels behind their tabs. One that is done can still be looked at.
class UICoinSpinMainController : public EventWindow<> {
public:
    using EventWindow::IsBusy;  // the wheel turns, or its box is open

private:
    void PrivateAwake() override;
    void OnOpen() override;

    // --- Wheels
    Node& Wheel(int wheel) const;
    Node& FieldOf(int wheel, int field) const;
    void ShowWheels();  // all, with the one that has its turn in front
    void FillWheel(int wheel);
    void OnTab(int wheel);
    void ShowWheel(int wheel);
    void ShowBox(int wheel, const Node& box) const;
    void ShowCounts() { ShowCounts(Model().GetCoinSpinNum(), Model().ToNextSpin()); }
    void ShowCounts(int spins, Progress coins);

    // --- A spin
    void OnSpin();
    Routine ShowSpin(CoinSpinModel::Spin spin, PrizeBoxArgs box);
    float Turn(int wheel, int field);  // returns how long it takes

    CoinSpinModel& Model() const { return Owner<CoinSpinModel>(); }
    int shownWheel = 1;
    TimerHandle hint;
};

}
