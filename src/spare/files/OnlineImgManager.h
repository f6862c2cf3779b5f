#pragma once
#include <map>
#include <string>

#include "framework/Singleton.h"
#include "platform/core/Callback.h"
#include "platform/draw/Texture.h"

namespace Platform {
class Image;
}

namespace Sdk {

// Turns the address of a picture into a texture or sprite. It downloads the file once a run and decodes the kept copy
// afterwards. A picture that is late, damaged or too large is logged and reported as (false, null). Main thread only.
class OnlineImgManager : public Framework::Singleton<OnlineImgManager> {
public:
    using OnTexture = Platform::Callback<bool, Platform::TexturePtr>;
    using OnSprite = Platform::Callback<bool, Platform::SpritePtr>;
    enum class Cache { Use, ForceUpdate };

    void LoadImage(const std::string& url, OnTexture callback, Cache cache = Cache::Use);
    void LoadSprite(const std::string& url, OnSprite callback, Cache cache = Cache::Use);
    void DownloadImage(const std::string& url, Platform::Callback<bool> callback);
    // Shows the default picture until the right one is here, and for good if it fails.
    void Show(Platform::Image& image, const std::string& url, Platform::SpritePtr defaultPicture);

private:
    Platform::TexturePtr LocalLoad(const std::string& url) const;
    void Fetch(const std::string& url, OnTexture callback);
    Platform::TexturePtr Keep(const std::string& url, const std::string& file);

    std::map<std::string, std::string> onlineImgs;  // the kept file of each address
};

}
