#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "framework/Game.h"
#include "framework/Manager.h"
#include "platform/core/Callback.h"
#include "platform/draw/Texture.h"

namespace Platform {
struct HttpAnswer;
}

namespace Game {

// Fetches profile pictures from the social network and keeps them in memory and on the disk.
class FacebookPicMgr : public Manager<FacebookPicMgr> {
public:
    using OnPicture = Callback<const std::string& /*fbId*/, TexturePtr>;

    // May call back twice: with the copy from the disk, then with the fresh one. A picture that is late, damaged or too
    // large is logged and gives no call, so show a default picture first. An id that names nobody gives null at once.
    void GetFacebookPic(const std::string& fbId, OnPicture callback);
    static std::string CacheFile(std::string_view fbId);

    void OnCreate() override;
    std::string fbAvatarUrl;  // {0} is the user id

private:
    void OnDownloaded(const std::string& fbId, const HttpAnswer& answer, const OnPicture& callback);

    std::map<std::string, TexturePtr> pictures;
};

}
