#pragma once
#include <string_view>

#include "events/kit/views/EventIcon.h"

namespace Game {

// A plain icon of Balloon Morning for a screen that has no entry slots: the time left and the player's place, which is
// 0 between races. It needs no registration. Attach it to its view, wherever that stands, and call Init.
class MergeBallonRacing : public EventIcon {
public:
    static constexpr std::string_view View = "Prefabs/Activity/BalloonRacing/MergeBallonRacing";

    void Init();

private:
    void OnBound() override;
    void OnRefresh() override { ScoreUpdate(); }
    void OnTick() override;
    void ScoreUpdate();

    bool _lastShowState = false;
};

}
