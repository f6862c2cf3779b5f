#pragma once
#include <utility>

#include "framework/Feature.h"
#include "platform/App.h"
#include "platform/Cover.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/Node.h"
#include "ui/windows/Window.h"

namespace Game {

// The base of the screens that a phone's services would draw themselves. Such a screen lies above everything, runs in
// real time, takes touches whatever the game has locked, and tells its service once when it has gone.
template <class Arguments>
class DeviceWindow : public Window<Arguments> {
public:
    template <class T>
    static void Register(Feature& feature, std::string_view path, Arguments sample) {
        constexpr bool addUIMask = false;
        feature.Window<T>(path, std::move(sample));
        feature.OnInit(
            {&feature, [path] { UIManager::Instance()._WindowMetaPublic(path, UIWindowLayer::Max, addUIMask); }});
    }

    void OnDestroy() override { Leave(); }

protected:
    virtual void Fill() = 0;
    virtual void OnGone() = 0;

private:
    void OnOpen() final {
        constexpr int aboveTouchBlock = 30'000;
        this->isPlayDefaultAudio = false;
        this->GetCanvas()->SetOrder(aboveTouchBlock);
        if (!std::exchange(isUp, true)) CountOutsideScreen(/*isOpening=*/true);
        Fill();
        for (Animator* animator : this->GetNode().template GetInChildren<Animator>()) animator->clock = ClockKind::Real;
    }
    void OnCloseWindow(bool) final { Leave(); }

    void Leave() {
        if (!std::exchange(isUp, false)) return;
        CountOutsideScreen(/*isOpening=*/false);
        if (!App::IsQuitting()) OnGone();
    }

    bool isUp = false;
};

}
