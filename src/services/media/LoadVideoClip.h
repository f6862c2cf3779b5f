#pragma once
#include <cstddef>
#include <optional>
#include <string>
#include <utility>

#include "framework/Game.h"
#include "platform/views/ViewArgumentReceiver.h"
#include "platform/widgets/Image.h"
#include "services/media/VideoClip.h"

namespace Game {

// Plays a clip once on the first raw image at or below its node. The picture stays out of sight for the first second.
// A view names the clip, which plays when the view is created: class="LoadVideoClip(Video/Intro)".
class LoadVideoClip : public Component, public ViewArgumentReceiver {
public:
    std::string videoClipPath;

    void PlayVideo();
    void Play(VideoClipPtr value);  // ignores null and a clip without frames
    void SetPictureActive(bool active);

    void SetViewArgument(std::string word) override { videoClipPath = std::move(word); }
    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;

private:
    Ref<RawImage> picture;
    VideoClipPtr clip;
    double time = 0;
    std::optional<size_t> shownFrame;
};

}
