#pragma once
#include <map>
#include <string>

#include "framework/Singleton.h"
#include "services/media/VideoClip.h"

namespace Game {

// Keeps the clips that were loaded ahead of time, for the whole run.
class PreLoadVideoManager : public Framework::Singleton<PreLoadVideoManager> {
public:
    void PreLoadVideo(const std::string& videoName) {
        std::string path = "Video/" + videoName;
        if (VideoClipPtr clip = LoadVideo(path)) videoClips[path] = clip;
    }
    // Returns the kept clip, or loads one without keeping it. Returns null if there is none.
    VideoClipPtr LoadVideo(const std::string& videoClipPath) const {
        auto kept = videoClips.find(videoClipPath);
        return kept == videoClips.end() ? VideoClip::Load(videoClipPath) : kept->second;
    }

private:
    std::map<std::string, VideoClipPtr> videoClips;
};

}
