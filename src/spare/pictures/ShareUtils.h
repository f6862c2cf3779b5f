#pragma once
#include <string>
#include <string_view>

#include "framework/Game.h"
#include "framework/Singleton.h"
#include "platform/device/services/ShareSheet.h"
#include "platform/draw/Texture.h"

namespace Game {

// Shares a picture, stamped with a watermark, through the system's share sheet. Two files take turns, because the other
// application may still be reading the last one. Failures are logged, never thrown.
class ShareUtils : public Singleton<ShareUtils> {
public:
    static constexpr std::string_view DefaultWaterMarkImgPath = "UI/Basic/Login/logo";

    static void ShareImg(Texture& picture, const std::string& shareTitle, const std::string& shareContent,
                         const std::string& shareSubject, std::string_view waterMarkPath = {});
    static TexturePtr GetWatermark(std::string_view waterMarkPath);  // the logo for an empty path; null if missing
    // The offsets count from the lower right corner. What sticks out is cut off.
    static Texture& AddWatermark(Texture& background, const Texture& watermark, int offsetX, int offsetY);

private:
    int index = 1;
};

}
