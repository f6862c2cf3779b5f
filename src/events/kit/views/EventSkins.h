#pragma once
// Some events change their look from run to run: each window has a view for every skin. EventSetup::SkinnedWindow
// registers such a window, and SkinnedEntry such an icon. The model says which skin its run has, and makes the windows
// known as soon as it knows. Only the files whose names contain a skin in use are downloaded.
//
//   std::string SkinName() const override { return Storage().skinName; }
//   void OnScheduled() override { EventSkins::Use(*this, SkinName()); }
//
//   UIManager::OpenAt<UIThemeDecorationShop>(EventSkins::PathOf(UINameConst::UIThemeDecorationShop, skin));
#include <string>
#include <string_view>

#include "framework/Game.h"
#include "platform/core/Callback.h"

namespace Game {

class TimedEvent;

struct SkinnedWindowRow {
    std::string path;  // without a skin
    TimedEvent* event;
    Callback<std::string_view /*path*/> add;  // registers the window at its path in one skin
};

namespace EventSkins {

inline constexpr std::string_view Default = "Default";

// The skin is named by the server: anything but letters and digits stands for the default one.
std::string_view NameOf(std::string_view skin);
// "Activity/RecoverCoin/UIRecoverCoinMain" becomes "Activity/RecoverCoinllllllDefault/UIRecoverCoinMain".
std::string PathOf(std::string_view path, std::string_view skin);
bool IsFileOf(std::string_view skin, std::string_view file);
// Makes the event's windows known in that skin. A second call does nothing.
void Use(const TimedEvent& event, std::string_view skin);

}

}
