#include "spare/views/UIUtils.h"

#include <utility>

#include "platform/assets/Assets.h"

namespace Game::UIUtils {

void SetImage(Image* img, std::string_view name) {
    if (!img) return;
    if (name.empty()) return img->SetSprite(nullptr);
    if (auto sprite = Assets::Load<const Sprite>(name)) img->SetSprite(std::move(sprite));
}

void SetImage(Node* go, std::string_view name) {
    if (go) SetImage(go->Get<Image>(), name);
}

void SetImage(Image* img, SpritePtr sprite) {
    if (img) img->SetSprite(std::move(sprite));
}

void SetImage(Node& go, SpritePtr icon) {
    go.Child<Image>("").SetSprite(std::move(icon));
}

void SetAtlasImage(Image* img, std::string_view atlasName, std::string_view name) {
    if (!img) return;
    if (atlasName.empty() || name.empty()) return img->SetSprite(nullptr);
    if (auto sprite = Assets::FindSprite(atlasName, name)) img->SetSprite(std::move(sprite));
}

void SetPicture(RawImage* picture, std::string_view rawBgPath) {
    if (!picture) return;
    if (rawBgPath.empty()) return picture->SetTexture(nullptr);
    if (auto texture = Assets::Load<Texture>(rawBgPath)) picture->SetTexture(std::move(texture));
}

Node* GetItem(const Node* parObj, std::string_view key) {
    Node* found = FindObj(parObj, key);
    if (!found) Log::Error("GetItem failed,  key = {0}", key);
    return found;
}

}
