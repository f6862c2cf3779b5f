#include "events/passes/windows/BattlePassItem.h"

#include <string>

#include "game/rewards/RewardRow.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

constexpr const char* tips[] = {"UnlockedTips", "ReceiveTips", "NotBuyTips"};

}

void BattlePassItem::InitData(BattlePassModel& owner, const TableBattlePassReward& shown) {
    if (!season) {
        season = &owner;
        Bind();
    }
    level = &shown;
    HideTips();
    for (const char* badge : {"LV/Text", "LV_Finish/Text"})
        Child<Text>(badge).SetText(Utils::FormatNumber(level->Number()));
    ShowPrizes(PassSide::Normal);
    ShowPrizes(PassSide::Golden);
    UpdateUI();
}

void BattlePassItem::Bind() {
    for (PassSide side : {PassSide::Normal, PassSide::Golden}) {
        Side(side).Child<Button>("").clicked.Add({this, [this, side] { ShowTips(side); }});
        Side(side).Child<Button>("Button").clicked.Add({this, [this, side] { Claim(side); }});
    }
    season->Edition().bus.purchase.Listen({this, [this] { UpdateUI(); }});
}

// A free pack of cards turns into something else while there is no album for it. A golden one waits for the next.
void BattlePassItem::ShowPrizes(PassSide side) {
    const bool isFree = side == PassSide::Normal;
    const ResList prizes = isFree ? ResData::FromLists(level->normalRewardId, level->normalRewardNum)
                                  : ResData::FromLists(level->keyRewardId, level->keyRewardNum);
    Side(side).Child<RewardRow>("IconGroup").Show(prizes, {.alwaysCounts = true, .isForSale = !isFree});
}

void BattlePassItem::UpdateUI(Motion motion) {
    if (!season || !level) return;
    const bool isReached = season->IsReached(level->id), isBought = season->IsPurchase();
    Child("LV_Finish").SetActive(isReached);
    Child("LV_Finish/VFX_hint_1").SetActive(isReached && motion == Motion::Reached);
    for (PassSide side : {PassSide::Normal, PassSide::Golden}) {
        Side(side).Child("Finish").SetActive(season->IsGetReward(level->id, side));
        Side(side).Child("Button").SetActive(season->CanGetReward(level->id, side));
    }
    Child("Vip/Lock").SetActive(!isBought);
    if (!season->Edition().isEarly) Child("Vip/ClaimVFX").SetActive(season->CanGetReward(level->id, PassSide::Golden));
}

void BattlePassItem::Claim(PassSide side) {
    if (side == PassSide::Golden) GuideSubSystem::Instance().FinishCurrent(GuideFinish::Played);
    if (season && level && season->GetReward(level->id, side)) UpdateUI();
}

// --- Why a prize cannot be taken

void BattlePassItem::ShowTips(PassSide side) {
    constexpr float seconds = 0.8f;
    if (!season || !level || tip.IsRunning()) return;
    const char* words = side == PassSide::Golden && !season->IsPurchase() ? "NotBuyTips"
                        : season->IsGetReward(level->id, side)            ? "ReceiveTips"
                        : season->IsReached(level->id)                    ? nullptr  // it can be taken, or is empty
                                                                          : "UnlockedTips";
    if (!words) return;
    Side(side).Child(words).SetActive(true);
    tip = After(this, seconds, [this] { HideTips(); });
}

void BattlePassItem::HideTips() {
    tip.Cancel();
    for (PassSide side : {PassSide::Normal, PassSide::Golden})
        for (const char* words : tips)
            if (Node* bubble = Side(side).Find(words)) bubble->SetActive(false);
}

}
