#include "services/media/LoadVideoClip.h"

#include <algorithm>

#include "platform/core/Clock.h"
#include "platform/draw/PictureFile.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "services/media/PreLoadVideoManager.h"

namespace Game {

void LoadVideoClip::OnCreate() {
    auto pictures = GetNode().GetInChildren<RawImage>(/*hiddenToo=*/false);
    picture = pictures.empty() ? nullptr : pictures[0];
    PlayVideo();
}

void LoadVideoClip::OnStart() {
    constexpr float farAway = 10000;
    if (!picture) return;
    After(this, 1, [this, place = picture->GetNode().LocalPosition()] {
        SetPictureActive(true);
        if (picture) picture->GetNode().SetLocalPosition(place);
    });
    picture->GetNode().SetLocalPosition({farAway, farAway, farAway});
}

void LoadVideoClip::PlayVideo() {
    Play(PreLoadVideoManager::Instance().LoadVideo(videoClipPath));
}

void LoadVideoClip::Play(VideoClipPtr value) {
    if (!value || value->frames.empty()) return;
    clip = std::move(value);
    time = 0;
    shownFrame.reset();
}

void LoadVideoClip::SetPictureActive(bool active) {
    if (picture) picture->GetNode().SetActive(active);
}

void LoadVideoClip::OnFrame() {
    if (!clip || !picture) return;
    size_t frame = std::min(static_cast<size_t>(time * VideoClip::framesPerSecond), clip->frames.size() - 1);
    time += Clock::FrameTime();
    if (frame == shownFrame) return;
    shownFrame = frame;
    if (TexturePtr decoded = ReadPicture(videoClipPath, clip->frames[frame])) picture->SetTexture(decoded);
}

}
