#pragma once
// Fills widgets that a view may lack: each function accepts null. An empty name clears a picture, and one that does not
// load leaves the old picture.
#include <string>
#include <string_view>

#include "framework/Game.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "services/localization/LocalizationManager.h"
#include "services/localization/LocalizeText.h"

namespace Game {

namespace UIUtils {
void SetImage(Image* img, std::string_view name);  // takes an asset path
void SetImage(Node* go, std::string_view name);
void SetImage(Image* img, SpritePtr sprite);
void SetImage(Node& go, SpritePtr icon);
void SetAtlasImage(Image* img, std::string_view atlasName, std::string_view name);
void SetPicture(RawImage* picture, std::string_view rawBgPath);
inline void SetPicture(Image* picture, std::string_view rawBgPath) {
    SetImage(picture, rawBgPath);
}

inline Node* FindObj(const Node* par, std::string_view path) {
    return par ? par->Find(path) : nullptr;
}
// These log what is missing and return null.
Node* GetItem(const Node* parObj, std::string_view key);
template <class T>
T* GetItem(const Node* go) {
    T* found = go ? go->Get<T>() : nullptr;
    if (go && !found)
        Log::Error("GetItem failed  game object name = {0}, Component type:{1}", go->Name(), TypeOf<T>().name);
    return found;
}
template <class T>
T* GetItem(const Node* parObj, std::string_view key) {
    return GetItem<T>(GetItem(parObj, key));
}
}

// The label forgets its key, so a change of language leaves these texts as they are.
namespace ExtendMethods {
template <class... Args>
void SetString(LocalizeText* label, std::string_view key, const Args&... args) {
    if (label) label->SetText(key.empty() ? "" : Localized(key, args...));
}
// Takes a LocalizeText or a Text.
template <class Label, class... Args>
void SetFormat(Label* label, std::string_view format, const Args&... args) {
    if (label) label->SetText(sizeof...(Args) > 0 ? Format(format, args...) : std::string(format));
}
}

}
