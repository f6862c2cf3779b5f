#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Game {

// A short silent film. Its file is Motion JPEG: whole JPEG pictures, one after the other.
struct VideoClip {
    static constexpr double framesPerSecond = 24;
    static std::shared_ptr<const VideoClip> Load(std::string_view path);  // null if there is none

    std::vector<std::string> frames;
};
using VideoClipPtr = std::shared_ptr<const VideoClip>;

}
