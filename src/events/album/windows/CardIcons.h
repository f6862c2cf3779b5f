#pragma once
#include "events/kit/views/EventIcon.h"

namespace Game {

// The packs that wait to be opened, in the order strip. A tap opens the newest one.
class Game_CardPackage : public EventIcon {
public:
    static int Count();
    static void OpenNewest();

private:
    void OnBound() override;
    void OnRefresh() override;
};

}
