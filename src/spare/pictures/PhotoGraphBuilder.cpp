/*
 * Draws the camera into a render texture, reads the pixels back into `image`, and encodes that on
 * request. The camera's own target is used if it has one, otherwise a temporary texture of the
 * screen's size. Both public ways to take a picture go through Capture.
 */
#include "spare/pictures/PhotoGraphBuilder.h"

#include <stdexcept>
#include <vector>

#include "platform/core/Guard.h"
#include "platform/core/Log.h"
#include "platform/draw/PictureEncoding.h"
#include "platform/scene/Screen.h"
#include "spare/pictures/CameraTarget.h"

namespace Game {

namespace {

RenderTexturePtr TargetOf(const Camera* camera) {
    auto* target = camera ? camera->GetNode().Get<CameraTarget>() : nullptr;
    return target ? target->targetTexture : nullptr;
}

}

void PhotoGraphBuilder::GetTextureSize(int& width, int& height) const {
    RenderTexturePtr target = TargetOf(camera.Get());
    width = target ? target->width : Screen::Width();
    height = target ? target->height : Screen::Height();
    Log::Debug("PhotoGraphBuilder.GetTextureSize {0}", target ? "1111111111111" : "3333333333333333");
}

void PhotoGraphBuilder::ResetImage() {
    int width = 0, height = 0;
    GetTextureSize(width, height);
    Log::Debug("PhotoGraphBuilder.ResetImage width = {0}, height = {1}", width, height);
    // Four zero bytes for each pixel. The cast comes first so that the product is calculated in
    // size_t and not in int.
    image = std::make_shared<Texture>("Photo", width, height, std::vector<uint8_t>(size_t(4) * width * height));
}

bool PhotoGraphBuilder::Capture() {
    bool isTaken = false;
    Guarded("taking a picture", [&] {
        if (!camera) throw std::runtime_error("the camera is gone");
        int width = 0, height = 0;
        GetTextureSize(width, height);
        Log::Debug("Camera Capture: width = {0}, height = {1},  image size ({2}, {3})", width, height, image->Width(),
                   image->Height());
        // The target or the screen may have changed its size since the last picture, and the write
        // below must fit the image.
        if (width != image->Width() || height != image->Height()) ResetImage();
        RenderTexturePtr target = TargetOf(camera.Get());
        if (!target) target = std::make_shared<RenderTexture>(width, height, /*depth=*/0);

        Node& node = camera->GetNode();
        const bool wasActive = node.IsActiveSelf();
        node.SetActive(true);
        // Has its own guard so that the node gets its former state back even if drawing throws.
        // The flag is set only after Draw has returned.
        Guarded("drawing a picture", [&] { target->Draw(*camera), isTaken = true; });
        node.SetActive(wasActive);
        if (!isTaken) return;

        std::vector<uint8_t> pixels = target->GetTexture()->Pixels();
        // Every fourth byte is alpha. JPG gets opaque pixels, while TGA and PNG keep what was
        // drawn.
        if (format != ImageFormat::TGA && format != ImageFormat::PNG)
            for (size_t alpha = 3; alpha < pixels.size(); alpha += 4) pixels[alpha] = 255;
        image->Write(0, 0, width, height, pixels.data());
    });
    return isTaken;
}

// The next picture of the same size is written into this same texture, so a caller who keeps it
// sees it change.
const TexturePtr& PhotoGraphBuilder::CamCapture2Texture() {
    Capture();
    return image;
}

std::string PhotoGraphBuilder::CamCapture() {
    if (!Capture()) return {};
    switch (format) {
        case ImageFormat::JPG: return EncodeJpeg(*image);
        case ImageFormat::TGA: return EncodeTga(*image);
        case ImageFormat::PNG: return EncodePng(*image);
    }
    return {};
}

}
