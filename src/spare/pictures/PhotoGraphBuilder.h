#pragma once
#include <string>

#include "framework/Game.h"
#include "platform/draw/Texture.h"
#include "platform/scene/Camera.h"

namespace Game {

// Takes pictures of what a camera sees, at the size of its target texture, or of the screen if it has none. The camera
// may be hidden. Failures are logged, never thrown.
class PhotoGraphBuilder {
public:
    enum class ImageFormat { JPG, TGA, PNG };  // JPG has no transparency

    PhotoGraphBuilder(Camera& camera, ImageFormat format) : camera(&camera), format(format) { ResetImage(); }
    void SetImageFormat(ImageFormat value) { format = value, ResetImage(); }
    void SetCamera(Camera& value) { camera = &value, ResetImage(); }
    void ResetImage();
    void GetTextureSize(int& width, int& height) const;

    const TexturePtr& CamCapture2Texture();  // After a failure the image is as it was.
    std::string CamCapture();                // returns the bytes of a file, or none

private:
    bool Capture();

    Ref<Camera> camera;
    TexturePtr image;
    ImageFormat format;
};

// Takes JPEG pictures.
class PhotoGrapher {
public:
    explicit PhotoGrapher(Camera& camera) : builder(camera, PhotoGraphBuilder::ImageFormat::JPG) {}
    std::string CamCapture() { return builder.CamCapture(); }

private:
    PhotoGraphBuilder builder;
};

}
