#include "services/render/RenderTexture.h"

#include <cstdint>
#include <stdexcept>
#include <vector>

#include "platform/core/Format.h"
#include "platform/draw/DrawList.h"
#include "platform/draw/software/SoftwareScreen.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Node.h"
#include "platform/scene/Offscreen.h"

namespace Game {

RenderTexture::RenderTexture(int width, int height, int depth) : width(width), height(height), depth(depth) {
    constexpr int longest = 4096;
    if (width < 1 || height < 1 || width > longest || height > longest)
        throw std::invalid_argument(Format("a render texture cannot be {0} by {1}", width, height));
}

const TexturePtr& RenderTexture::GetTexture() {
    if (!texture)
        texture = std::make_shared<Texture>(name, width, height, std::vector<uint8_t>(size_t(width) * height * 4));
    return texture;
}

void RenderTexture::Draw(const Camera& camera) {
    const int level = antiAliasing >= 4 ? 1 : 0;
    SoftwareScreen screen(width << level, height << level);
    DrawList list;
    DrawOffscreen(camera, {static_cast<float>(screen.Width()), static_cast<float>(screen.Height())}, list);
    screen.Clear({0, 0, 0, 0});
    screen.Draw(list);
    const auto* bytes = reinterpret_cast<const uint8_t*>(screen.Pixels().data());
    const Texture drawn(name, screen.Width(), screen.Height(), {bytes, bytes + screen.Pixels().size() * 4});
    GetTexture()->Write(0, 0, width, height, drawn.GetLevel(level).pixels);
    camera.GetNode().MarkDirty();
}

}
