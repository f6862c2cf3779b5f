#include "spare/pictures/ShareUtils.h"

#include <utility>
#include <vector>

#include "platform/assets/Assets.h"
#include "platform/assets/Atlas.h"
#include "platform/core/Guard.h"
#include "platform/core/Log.h"
#include "platform/data/Files.h"
#include "platform/draw/PictureEncoding.h"
#include "sdk/asset/FilePathTools.h"
#include "services/device/GamePauseManager.h"

namespace Game {

void ShareUtils::ShareImg(Texture& picture, const std::string& shareTitle, const std::string& shareContent,
                          const std::string& shareSubject, std::string_view waterMarkPath) {
    constexpr int jpgQuality = 100;
    Guarded("sharing a picture", [&] {
        if (TexturePtr watermark = GetWatermark(waterMarkPath)) AddWatermark(picture, *watermark, 0, 0);
        std::string bytes = EncodeJpeg(picture, jpgQuality);
        int& index = Instance().index;
        std::string path = Sdk::FilePathTools::GetBundleLoadPath(Format("Share/shared_img{0}.jpg", index));
        index = 1 - index;
        if (bytes.empty() || Files::Write(path, bytes) != Files::Result::Done)
            return Log::Error("The picture to share can't be saved as {0}", path);
        Log::Info("file saved : {0}", path);
        GamePauseManager::Instance().RegisterPauseReason(GamePauseManager::Share);
        ShareSheet::Get().Show({.file = path, .title = shareTitle, .subject = shareSubject, .text = shareContent});
    });
}

TexturePtr ShareUtils::GetWatermark(std::string_view waterMarkPath) {
    return Assets::Load<Texture>(waterMarkPath.empty() ? DefaultWaterMarkImgPath : waterMarkPath);
}

Texture& ShareUtils::AddWatermark(Texture& background, const Texture& watermark, int offsetX, int offsetY) {
    const int width = background.Width(), height = background.Height();
    const int left = width - watermark.Width() - offsetX, top = height - watermark.Height() - offsetY;
    std::vector<uint8_t> pixels = background.Pixels();
    for (int row = 0; row < watermark.Height(); ++row)
        for (int column = 0; column < watermark.Width(); ++column) {
            int x = left + column, y = top + row;
            if (x < 0 || y < 0 || x >= width || y >= height) continue;
            const uint8_t* mark = &watermark.Pixels()[4 * (size_t(row) * watermark.Width() + column)];
            uint8_t* pixel = &pixels[4 * (size_t(y) * width + x)];
            // Both are premultiplied.
            for (int part = 0; part < 4; ++part)
                pixel[part] = static_cast<uint8_t>(mark[part] + (pixel[part] * (255 - mark[3]) + 127) / 255);
        }
    background.Write(0, 0, width, height, pixels.data());
    return background;
}

}
