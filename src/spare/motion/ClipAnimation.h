#pragma once
#include <algorithm>
#include <cmath>
#include <memory>

#include "framework/Game.h"
#include "platform/animation/ClipPlayer.h"
#include "platform/core/Clock.h"
#include "platform/scene/Component.h"

namespace Game {

// Plays a single clip on its node when asked to. Unlike an Animator it has no states and does not start by itself.
class ClipAnimation : public Component {
public:
    std::shared_ptr<const Clip> clip;

    void Play() {  // shows the first pose at once
        playing = clip;
        if (!playing) return;
        time = 0;
        player.Begin(GetNode(), *playing);
        player.Pose(0);
    }
    void Stop() { playing = nullptr; }
    bool IsPlaying() const { return playing != nullptr; }

    void OnHide() override { Stop(); }
    void OnCopied(const CopyMap&) override { Stop(); }
    void OnFrame() override {
        const auto current = playing;
        if (!current) return;
        time += Clock::FrameTime();
        if (current->loops && current->length > 0) time = std::fmod(time, current->length);
        player.Pose(std::min<double>(time, current->length));
        if (time >= current->length) Stop();
    }

private:
    std::shared_ptr<const Clip> playing;
    ClipPlayer player;
    double time = 0;
};

}
