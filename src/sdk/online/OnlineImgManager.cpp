#include "sdk/online/OnlineImgManager.h"

#include "platform/core/Log.h"
#include "platform/data/Files.h"
#include "platform/net/Http.h"
#include "platform/widgets/Image.h"
#include "sdk/asset/CustomDownloadSubsystem.h"
#include "sdk/asset/FilePathTools.h"
#include "sdk/online/OnlinePicture.h"

namespace Sdk {

using Platform::Files;
using Platform::SpritePtr;
using Platform::TexturePtr;

namespace {

constexpr unsigned largestOnlineEdge = 2048;  // pixels

SpritePtr CreateSprite(const TexturePtr& texture) {
    if (!texture) return nullptr;
    auto sprite = std::make_shared<Platform::Sprite>();
    sprite->name = texture->Name();
    sprite->texture = texture;
    sprite->size = {static_cast<float>(texture->Width()), static_cast<float>(texture->Height())};
    sprite->pixels = {0, 0, sprite->size.x, sprite->size.y};
    sprite->pivot = {0, 0};
    return sprite;
}

// Remembers which address an image waits for, so that a slow picture cannot replace one that was asked for later.
struct AwaitedPicture : Platform::Component {
    std::string url;
};

}

void OnlineImgManager::LoadImage(const std::string& url, OnTexture callback, Cache cache) {
    if (TexturePtr kept = cache == Cache::Use ? LocalLoad(url) : nullptr) return callback(true, kept);
    DownloadImage(url, {this, [this, url, callback](bool success) {
                            TexturePtr texture = success ? LocalLoad(url) : nullptr;
                            callback(texture != nullptr, texture);
                        }});
}

void OnlineImgManager::LoadSprite(const std::string& url, OnSprite callback, Cache cache) {
    auto deliver = [callback](bool success, const TexturePtr& texture) { callback(success, CreateSprite(texture)); };
    LoadImage(url, {this, deliver}, cache);
}

void OnlineImgManager::Show(Platform::Image& image, const std::string& url, SpritePtr defaultPicture) {
    image.SetSprite(std::move(defaultPicture));
    auto* awaited = image.GetNode().Require<AwaitedPicture>();
    awaited->url = url;
    LoadSprite(url, {&image, [&image, awaited, url](bool success, SpritePtr sprite) {
                         if (success && awaited->url == url) image.SetSprite(std::move(sprite));
                     }});
}

void OnlineImgManager::DownloadImage(const std::string& url, Platform::Callback<bool> callback) {
    auto onAnswer = [this, url, callback](bool success, const Platform::HttpAnswer* answer) {
        callback(success && Keep(url, answer->body));
    };
    CustomDownloadSubsystem::Instance().Download(url, {this, onAnswer});
}

TexturePtr OnlineImgManager::LocalLoad(const std::string& url) const {
    auto kept = onlineImgs.find(url);
    auto file = kept == onlineImgs.end() ? std::nullopt : Files::Read(kept->second);
    return file ? ReadOnlinePicture(url, *file, largestOnlineEdge) : nullptr;
}

// A bad file never replaces a good one.
bool OnlineImgManager::Keep(const std::string& url, const std::string& file) {
    std::string name = url.substr(url.rfind('/') + 1);
    if (name.empty() || !Files::IsPlain(name)) {
        Platform::Log::Warning("The address {0} ends in no file name", url);
        return false;
    }
    std::string path = FilePathTools::DownloadPath("room_img/" + name);
    if (!ReadOnlinePicture(url, file, largestOnlineEdge) || Files::Write(path, file) != Files::Result::Done)
        return false;
    onlineImgs[url] = path;
    Platform::Log::Info("file saved, url = {0}, file = {1}", url, path);
    return true;
}

}
