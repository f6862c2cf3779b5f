#pragma once
#include <string>

#include "framework/Game.h"
#include "platform/animation/SkeletonView.h"
#include "platform/scene/Node.h"

namespace Game {

// Lets the skeleton views at and below its node play one animation while it is enabled, and another afterwards. An
// empty name leaves them as they are.
class HomeSkeletonPlayAniamtion : public Component {
public:
    std::string idleName, playName;

    void OnShow() override { Play(playName); }
    void OnHide() override { Play(idleName); }

private:
    void Play(const std::string& name) const {
        if (name.empty()) return;
        for (SkeletonView* view : GetNode().GetInChildren<SkeletonView>(/*hiddenToo=*/false))
            view->Set(0, name, view->startLoops);
    }
};

}
