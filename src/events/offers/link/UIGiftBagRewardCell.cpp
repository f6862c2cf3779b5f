#include "events/offers/link/UIGiftBagRewardCell.h"

#include "game/economy/ResData.h"
#include "game/rewards/Prize.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"

namespace Game {

void UIGiftBagRewardCell::InitData(int itemId, int num) {
    ShowPrize(GetNode(), {itemId, num}, {.isForSale = true});  // sets the icon and the information button
    Child("Icon").SetAnchoredPosition({0, 0});  // every reward has a count here, so all stand in one line
    for (const char* label : {"BlueText", "YellowText"}) Child<Text>(label).SetText(AmountText({itemId, num}));
}

void UIGiftBagRewardCell::UpdateStatus(bool unlocked) {
    Child("BlueText").SetActive(!unlocked);
    Child("YellowText").SetActive(unlocked);
}

}
