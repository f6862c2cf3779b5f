#include "services/media/VideoClip.h"

#include "platform/assets/Assets.h"

namespace Game {

VideoClipPtr VideoClip::Load(std::string_view path) {
    auto file = path.empty() ? nullptr : Platform::Assets::Load<Platform::TextAsset>(path);
    if (!file || file->text.empty()) return nullptr;
    auto clip = std::make_shared<VideoClip>();
    for (std::string_view rest = file->text; !rest.empty(); rest.remove_prefix(clip->frames.back().size())) {
        size_t seam = rest.find("\xFF\xD9\xFF\xD8");  // One picture ends and the next begins.
        clip->frames.emplace_back(rest.substr(0, seam == rest.npos ? seam : seam + 2));
    }
    return clip;
}

}
