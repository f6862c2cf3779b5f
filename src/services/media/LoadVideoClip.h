#pragma once
#include <cstddef>
#include <optional>
#include <string>

#include "framework/Game.h"
#include "platform/widgets/Image.h"
#include "services/media/VideoClip.h"

namespace Game {

// Plays a clip once on the first raw image at or below its node. The picture stays out of sight for the first second.
// Set the path on a template, so that each copy plays when it is created, or call PlayVideo afterwards.
class LoadVideoClip : public Component {
public:
    std::string videoClipPath;

    void PlayVideo();
    void SetPictureActive(bool active);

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
