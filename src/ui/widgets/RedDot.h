#pragma once
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/scene/Component.h"
#include "platform/time/Timers.h"

namespace Game {

// The badge that says something is waiting. It shows and hides its own node. Views use <RedDot/> for a plain dot and
// <RedCount/> for one with a number, which is the child "Label".
//
//   Child<RedDot>("Root/Tab/RedPoint").SetCount(model.UnclaimedCount());
//   Child<RedDot>("RedPoint").Watch([] { return Mail().UnreadCount(); });
class RedDot : public Component {
public:
    // Zero hides the dot, and more than 99 reads "99+". What is less than `countsFrom` has no number.
    void SetCount(int count, int countsFrom = 1);
    void SetOn(bool on) { SetCount(on ? 1 : 0); }
    // Keeps the dot up to date by asking now and then twice a second while its parent is shown.
    void Watch(Query<int> count);

private:
    TimerHandle watching;
};

}

extern template const Platform::ComponentType& Platform::TypeOf<Game::RedDot>();
