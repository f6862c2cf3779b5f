#pragma once
#include "events/kit/views/EventWindow.h"

namespace Game {

// Greta's list on the line, and the basket that fills with each line that is done. The window may come by itself when
// the last prize waits, so that can be collected here too.
class UICoinCollectMainController : public EventWindow<> {
    void PrivateAwake() override;
    void OnOpen() override;
    void ShowTasks();
};

}
