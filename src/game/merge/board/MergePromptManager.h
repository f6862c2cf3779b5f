#pragma once
#include <string>
#include <string_view>

#include "framework/Game.h"
#include "framework/Manager.h"
#include "platform/core/Math.h"

namespace Platform {
class Node;
}

namespace Game {

class UIWindow;

// Short floating words over the board: it is full, this one recharges. One shows at a time. Positions are those of the
// world.
class MergePromptManager : public Manager<MergePromptManager> {
public:
    void ShowTextPrompt(const std::string& content, Vec3 position, float scale);
    void ShowTextPrompt(Vec3 position, float scale) { ShowKey("UI_board_full", position, scale); }
    void ShowRecharging(Vec3 position, float scale) { ShowKey("ui_recharging", position, scale); }
    void ShowBoxOpenNow(Vec3 position, float scale) { ShowKey("ui_opening", position, scale); }
    void ShowBagTextPrompt(Vec3 position, float scale) { ShowKey("UI_inventory_full", position, scale); }
    void ShowBagFullTextPrompt(Vec3 position, float scale) { ShowKey("ui_tips_chest_drop_package", position, scale); }
    void ShowCommonTip(Vec3 position, const std::string& text, float scale) { ShowTextPrompt(text, position, scale); }
    void ShowRankLevelTip(Vec3 position);  // a "+1" of its own over the merge screen
    void ShowKey(std::string_view key, Vec3 position, float scale);

    // Points to where an item can be had; none while the store is open.
    UIWindow* ShowPrompt(Vec3 position, float scale, Node* parent = nullptr);
    void HidePrompt();

    static void Place(Node& window, Vec3 position, float scale);  // moves a prompt and restarts its animation
};

}

extern template class Framework::Manager<Game::MergePromptManager>;
