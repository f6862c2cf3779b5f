#pragma once
#include "events/kit/views/EventWindow.h"

namespace Game {

// Greta's list on the line, and the basket that fills with each line that is done.
class UICoinCollectMainController : public EventWindow<> {
    void OnOpen() override;
    void ShowTasks();
};

}
