#pragma once
// The small countdown on the merge screen that leads back to a balloon whose videos are not all watched. It also lets
// that offer expire.
#include "framework/Game.h"
#include "platform/scene/Component.h"

namespace Game {

class MergeMainBalloonRv : public Component {
public:
    static MergeMainBalloonRv* Instance();  // null before the merge screen is made

    void RefreshTime();
    void OnCreate() override;
};

}
