#include "spare/timers/UpdateScheduler.h"

#include "platform/core/Clock.h"

namespace Game {

void UpdateScheduler::UnhookUpdate(const Callback<>& call) {
    updateAction.Remove(call);
    secondUpdateAction.Remove(call);
    halfSecondUpdateAction.Remove(call);
}

void UpdateScheduler::DetachFromListener() {
    for (CallbackList<>* list :
         {&updateAction, &secondUpdateAction, &halfSecondUpdateAction, &lateUpdateAction, &fixedUpdateAction})
        list->RemoveAll();
}

void UpdateScheduler::OnFrame() {
    updateAction.Raise();
    double now = Clock::GameTime();
    if (now > secondIntervalUpdaterNextActionTime) {
        secondIntervalUpdaterNextActionTime = now + 1;
        secondUpdateAction.Raise();
    }
    if (now > halfSecondIntervalUpdaterNextActionTime) {
        halfSecondIntervalUpdaterNextActionTime = now + 0.5;
        halfSecondUpdateAction.Raise();
    }
}

}
