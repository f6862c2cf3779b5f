#pragma once
#include <map>
#include <string>
#include <vector>

#include "framework/Game.h"
#include "framework/Singleton.h"

namespace Game {

// Draws a tip for the loading screen. No locale has been given its tips yet, so today there are none.
class GameTextUtils : public Singleton<GameTextUtils> {
public:
    static constexpr const char* tips[] = {"&key.UI_tips_text1", "&key.UI_tips_text2", "&key.UI_tips_text3"};
    std::map<std::string, std::vector<std::string>> localTipsDict;  // their texts, by locale code

    std::string GetRandomTip() const;  // empty if the current locale has none
};

}
