#include "spare/views/BattlePassExtraView.h"

#include <string>
#include <utility>

#include "events/passes/windows/PassOffers.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"

namespace Game {

bool BattlePassExtraView::CanShow() {
    return season && UIPopupBattlePassBuyNew::CanShowUIWithOutOpenWindow(*season);
}

void BattlePassExtraView::Init() {
    if (!season || std::exchange(isInit, true)) return;
    Child<Button>("Button").clicked.Add({this, [this] {
                                             if (season) UIPopupBattlePassBuyNew::CanShowUIWithOpenWindow(*season);
                                         }});
    const Ints& gift = season->BattlePassActiveConfig().buyReward;  // what, and how many
    Child("ItemGroup/Item1").SetActive(gift.size() > 1);
    if (gift.size() > 1) Child<Text>("ItemGroup/Item1/Text").SetText(Utils::FormatNumber(gift[1]));
    UpdateActivityTime();
    Every(this, "UpdateActivityTime", 1, 1, [this] { UpdateActivityTime(); });
}

void BattlePassExtraView::UpdateActivityTime() {
    if (season) Child<Text>("TimeGroup/TimeText").SetText(season->PhaseTimeText());
    CheckOpenState();
}

}
