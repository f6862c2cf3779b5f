#pragma once
#include "framework/Game.h"
#include "platform/core/Clock.h"
#include "platform/scene/Node.h"
#include "ui/windows/UIRoot.h"

namespace Game {

// Hides a child while this node's rectangle lies outside what the interface camera sees.
class UIRenderVisible : public Component {
public:
    Ref<Node> firstChild;  // defaults to the child "RenderNode"
    bool openAABB = true;  // culling is on

    // Shows the child and suspends the culling for five seconds.
    void ForceActive() {
        openAABB = false;
        if (firstChild) firstChild->SetActive(true);
        resumeTime = Clock::GameTime() + 5;
    }

    void OnStart() override {
        if (!firstChild) firstChild = GetNode().Find("RenderNode");
        StartCheck();
    }
    void OnLate() override {
        if (resumeTime >= 0 && Clock::GameTime() >= resumeTime) StartCheck();
        if (!openAABB || !firstChild || Clock::FrameNumber() < firstCheckFrame) return;
        firstChild->SetActive(GetNode().WorldAffine().Bounds(GetNode().LocalRect()).Overlaps(UIRoot::CameraPlanes()));
    }
    void OnCopied(const CopyMap& map) override { map.Follow(firstChild); }

private:
    void StartCheck() {
        openAABB = true;
        resumeTime = -1;
        firstCheckFrame = Clock::FrameNumber() + 2;  // the layout has settled by then
    }

    double resumeTime = -1;
    int64_t firstCheckFrame = 0;
};

}
