#include "spare/services/FacebookPicMgr.h"

#include <algorithm>
#include <cctype>
#include <cstring>
#include <vector>

#include "platform/core/Format.h"
#include "platform/data/Field.h"
#include "platform/data/Files.h"
#include "platform/draw/PictureFile.h"
#include "platform/net/Http.h"
#include "platform/time/Timers.h"
#include "sdk/core/Settings.h"
#include "sdk/online/Texture2DFactory.h"

namespace Game {

namespace {

constexpr uint64_t LargestPictureFile = 1 << 20;  // bytes
constexpr unsigned LargestPictureEdge = 1024;     // pixels; we ask for 84

struct GraphSettings {
    Field<std::string> url{"SocialGraphURL"};
};

TexturePtr DecodeAvatar(const std::string& id, std::string_view file) {
    return Sdk::Texture2DFactory::Instance().CreateTexture(id, file, LargestPictureEdge);
}

// The id becomes part of an address.
bool IsUserId(std::string_view id) {
    return !id.empty() && id != "0" &&
           std::ranges::all_of(id, [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; });
}

}

void FacebookPicMgr::OnCreate() {
    fbAvatarUrl = Settings<GraphSettings>("Settings/ConfigurationController").url;
    fbAvatarUrl += "/{0}/picture?width=84&height=84&type=normal";
}

std::string FacebookPicMgr::CacheFile(std::string_view fbId) {
    uint32_t sums[] = {5381, 5381};
    for (size_t i = 0; i < fbId.size(); ++i) sums[i % 2] = sums[i % 2] * 33 ^ static_cast<unsigned char>(fbId[i]);
    auto hash = static_cast<int32_t>(sums[0] + sums[1] * 1566083941u);
    return Files::Join(Files::DataFolder(), "ImageCache/" + std::to_string(hash));
}

void FacebookPicMgr::GetFacebookPic(const std::string& fbId, OnPicture callback) {
    if (!IsUserId(fbId)) return callback(fbId, nullptr);
    if (auto cached = pictures.find(fbId); cached != pictures.end()) return callback(fbId, cached->second);

    if (callback)
        After(this, 0, [this, fbId, callback] {
            if (pictures.contains(fbId)) return;  // The download came first.
            auto file = Files::Read(CacheFile(fbId));
            if (TexturePtr stored = file ? DecodeAvatar(fbId, *file) : nullptr)
                callback(fbId, stored);
            else
                Log::Warning("downloading new image:{0}\tno stored copy", fbId);
        });
    Http::Send({.url = Format(fbAvatarUrl, fbId),
                .connectTimeout = 5,
                .timeout = 20,
                .limit = LargestPictureFile,
                .redirections = 5},
               {this, [this, fbId, callback](const HttpAnswer& answer) { OnDownloaded(fbId, answer, callback); }});
}

void FacebookPicMgr::OnDownloaded(const std::string& fbId, const HttpAnswer& answer, const OnPicture& callback) {
    if (answer.end != HttpEnd::Finished) return Log::Error("GetPicture() Response null {0}", Format(fbAvatarUrl, fbId));
    if (!answer.IsGood())
        return Log::Error("GetPicture() Unexpected response from server, status = {0}", answer.status);
    TexturePtr picture = DecodeAvatar(fbId, answer.body);
    if (!picture) return;
    std::vector<uint32_t> pixels(picture->Pixels().size() / sizeof(uint32_t));
    std::memcpy(pixels.data(), picture->Pixels().data(), picture->Pixels().size());
    WritePng(CacheFile(fbId), picture->Width(), picture->Height(), pixels.data());
    pictures[fbId] = picture;
    callback(fbId, picture);
}

}
