/*
 * Fetches pictures by address, keeps their files on disk and hands them out as textures or
 * sprites. LoadImage tries the kept file first and turns to Fetch when that yields nothing;
 * LoadSprite and Show build on it, while DownloadImage goes straight to Fetch. A download that
 * succeeds ends in Keep, which decodes the file, stores it and notes its path in onlineImgs for
 * LocalLoad.
 */
#include "spare/files/OnlineImgManager.h"

#include "platform/core/Log.h"
#include "platform/data/Files.h"
#include "platform/draw/PictureFile.h"
#include "platform/net/Http.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "sdk/asset/FilePathTools.h"
#include "sdk/online/Texture2DFactory.h"
#include "spare/files/CustomDownloadSubsystem.h"

namespace Sdk {

using Platform::Files;
using Platform::SpritePtr;
using Platform::TexturePtr;

namespace {

// Remembers which address an image waits for, so that a slow picture cannot replace one that was asked for later.
struct AwaitedPicture : Platform::Component {
    std::string url;
};

}

// With a kept picture the callback runs before this returns. A kept file that can no longer be
// read or decoded is downloaded again.
void OnlineImgManager::LoadImage(const std::string& url, OnTexture callback, Cache cache) {
    if (TexturePtr kept = cache == Cache::Use ? LocalLoad(url) : nullptr) return callback(true, kept);
    Fetch(url, std::move(callback));
}

void OnlineImgManager::LoadSprite(const std::string& url, OnSprite callback, Cache cache) {
    auto deliver = [callback](bool success, const TexturePtr& texture) {
        callback(success, Platform::WholeSprite(texture));
    };
    LoadImage(url, {this, deliver}, cache);
}

void OnlineImgManager::Show(Platform::Image& image, const std::string& url, SpritePtr defaultPicture) {
    image.SetSprite(std::move(defaultPicture));
    auto* awaited = image.GetNode().Require<AwaitedPicture>();
    // Set before LoadSprite, which may call back at once. The callback compares this address with
    // its own and drops its picture if Show has since asked for another.
    awaited->url = url;
    LoadSprite(url, {&image, [&image, awaited, url](bool success, SpritePtr sprite) {
                         if (success && awaited->url == url) image.SetSprite(std::move(sprite));
                     }});
}

void OnlineImgManager::DownloadImage(const std::string& url, Platform::Callback<bool> callback) {
    Fetch(url, {this, [callback](bool success, const TexturePtr&) { callback(success); }});
}

void OnlineImgManager::Fetch(const std::string& url, OnTexture callback) {
    auto onAnswer = [this, url, callback](bool success, const Platform::HttpAnswer* answer) {
        TexturePtr texture = success ? Keep(url, answer->body) : nullptr;
        callback(texture != nullptr, texture);
    };
    CustomDownloadSubsystem::Instance().Download(url, {this, onAnswer});
}

TexturePtr OnlineImgManager::LocalLoad(const std::string& url) const {
    auto kept = onlineImgs.find(url);
    auto file = kept == onlineImgs.end() ? std::nullopt : Files::Read(kept->second);
    return file ? Texture2DFactory::Instance().CreateTexture(url, *file) : nullptr;
}

// Returns the decoded picture. A bad file never replaces a good one.
TexturePtr OnlineImgManager::Keep(const std::string& url, const std::string& file) {
    // "pics/a/cat.png" gives "cat.png". An address that ends in a slash gives an empty name, and
    // one without a slash is taken whole, since npos + 1 is 0.
    std::string name = url.substr(url.rfind('/') + 1);
    if (name.empty() || !Files::IsPlain(name)) {
        Platform::Log::Warning("The address {0} ends in no file name", url);
        return nullptr;
    }
    std::string path = FilePathTools::GetBundleLoadPath("room_img/" + name);
    TexturePtr texture = Texture2DFactory::Instance().CreateTexture(url, file);
    // A picture that finds no room on the disk is shown all the same.
    if (texture && FilePathTools::HasRoomFor(file.size()) && Files::Write(path, file) == Files::Result::Done) {
        // Entered only after the write succeeded. Without an entry the next request simply
        // downloads the picture again.
        onlineImgs[url] = path;
        Platform::Log::Info("file saved, url = {0}, file = {1}", url, path);
    }
    return texture;
}

}
