/*
 * Fills a prize slot with icon, amount and info button. ShowPrize first settles what the player
 * will really get, unless the slot is for sale, and AmountText words its number.
 */
#include "game/rewards/Prize.h"

#include "common/time/TimeTexts.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/merge/popups/MergeInfoView.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"

namespace Game {

std::string AmountText(const ResData& res, bool alwaysCounts) {
    if (res.id == UserData::NoAds) return {};
    // For this id the count is a length of time.
    if (res.id == UserData::Infinity_Energy) return TimeUtils::GetTimeString(res.count, true);
    if (res.countMax != 0 || UserData::IsResource(res.id)) return res.CountShow();
    // A single item shows no number unless asked to: 1 gives an empty text, 3 gives "x3".
    return res.count > 1 || alwaysCounts ? Format("x{0:N0}", res.count) : "";
}

void ShowPrize(const Node& slot, const ResData& prize, PrizeLook look) {
    const ResData res = look.isForSale ? prize : WhatArrives({prize}).front();
    // The parts may sit in a child "Prize" or directly in the slot; those that are missing are
    // skipped.
    const Node* inner = slot.Find("Prize");
    const Node& block = inner ? *inner : slot;
    std::string text = AmountText(res, look.alwaysCounts);
    if (Node* count = block.Find("Count")) count->Child<Text>("").SetText(text);
    if (Node* icon = block.Find("Icon")) {
        constexpr float aboveNumber = 11;
        icon->Child<Image>("").SetSprite(UserData::GetResourceIcon(res.id));
        // Without a number the icon moves down to the middle.
        icon->SetAnchoredPosition({icon->AnchoredPosition().x, text.empty() ? 0 : aboveNumber});
    }
    if (Node* info = block.Find("TipsBtn")) {
        info->SetActive(!UserData::IsResource(res.id));
        auto& clicked = info->Child<Button>("").clicked;
        // Slots are filled again with other prizes, and an old handler would open the earlier one
        // too.
        clicked.RemoveAll();
        clicked.Add({info, [info, id = res.id, about = look.info] {
                         bool tellsBoth = about == PrizeInfo::Both;
                         MergeInfoView::Instance().OpenMergeInfo(
                             id, {.isShowGetResource = tellsBoth || about == PrizeInfo::Source,
                                  .isShowProbability = tellsBoth || about == PrizeInfo::Chances,
                                  .position = info->Position()});
                     }});
    }
}

}
