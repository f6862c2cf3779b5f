#pragma once
// What the entries of the shop have in common: taking gems and handing goods over.
#include <string>
#include <string_view>

#include "game/economy/ResData.h"
#include "platform/core/Callback.h"
#include "platform/core/Math.h"
#include "platform/scene/Node.h"

namespace Platform {
class Text;
}

namespace Game::ShopCounter {

void OnTap(Node& button, Callback<> action);
// Shows a price on a button with the children "Diamond" and "Text". A price of 0 reads "Free".
void ShowGemPrice(Node& button, int gems);
void ShowSoldOut(Node& button);
// Shows what a video brings. The operator may change it while the window is open, and the video pays what holds then.
void ShowVideoBonus(Text& amount, std::string_view placement);

void TellGemsAreMissing();  // confirming leads to the gem tab
// Grants an energy item or the free item, and lets it fly.
void HandOver(const ResData& goods, Vec3 from);
void Fly(const ResData& goods, Vec3 from);
void OpenItemInfo(int itemId);

}
