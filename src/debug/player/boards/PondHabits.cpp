// Teaches the simple player Pond Tidy: it takes part, and hands in what the pads ask for when it has that.
#include <vector>

#include "debug/player/Belongings.h"
#include "debug/player/EventSteps.h"
#include "debug/player/SimplePlayer.h"
#include "debug/script/ScriptWorld.h"
#include "events/hunts/pond/PondWindows.h"
#include "events/hunts/pond/UIFishPondCleanupMainController.h"
#include "framework/Feature.h"
#include "game/economy/UserData.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

FishPondCleanupModel& Pond() {
    return FishPondCleanupModel::Instance();
}

bool JoinPond(SimplePlayer& player) {
    return player.TakeUp("took part in Pond Tidy", UINameConst::UIPopupFishPondCleanupStart);
}

std::vector<int> CellsToServe() {
    std::vector<int> withItem, withLilies;
    for (int cell = 0; cell < PondLines::Cells; ++cell) {
        if (!Pond().IsOpen(cell)) continue;
        if (Pond().IsHave(Pond().ItemOf(cell)))
            withItem.push_back(cell);
        else if (UserData::Instance().CanAfford(UserData::Fishpond_token, Pond().GetFishTokenCount(cell)))
            withLilies.push_back(cell);
    }
    return withItem.empty() ? withLilies : withItem;
}

bool TidyPond(SimplePlayer& player) {
    constexpr std::string_view window = UINameConst::UIFishPondCleanupMain;
    if (!player.IsInFront(window)) return false;
    player.Wait(SimplePlayer::Patience);
    const auto* shown = UIManager::Opened<UIFishPondCleanupMainController>();
    if (!player.IsInFront(window) || shown->IsLeavingPond()) return true;
    if (!Pond().CanPlay()) return false;
    if (!Pond().GetBoard()->isReveal) {
        player.Press("looked at a pond", window, "Root/ButtonGroup/ShowButton", {});
        player.Wait(1);
        return true;
    }
    const std::vector<int> cells = CellsToServe();
    if (cells.empty()) return false;

    const int cell = player.Pick(cells), item = Pond().ItemOf(cell), pond = Pond().GetCleanupLevel();
    Amounts change = CountRewards(Pond().GetTurnInReward(cell));
    if (Pond().IsHave(item)) change = Sum(change, {{item, 1}}, -1);
    player.Press("chose a pad", window, Format("Root/Grid/{0}", cell + 1), {});
    player.Wait(SimplePlayer::Patience);
    const Node* submit = UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIPopupFishPondCleanupSubmit)
                             ? &UIManager::Opened<UIPopupFishPondCleanupSubmitController>()->GetNode()
                             : nullptr;
    if (!submit) return true;
    player.Do(Format("handed {0} in", item), {.change = change}, [&] {
        player.hands.press(ScriptWorld::Middle(submit->Child("Root/ButtonGroup/Button")));
        player.Wait(SimplePlayer::Patience);
    });
    player.Count("pads in pond_tidy");
    if (Pond().GetCleanupLevel() > pond) player.Count("ponds done in pond_tidy");
    return true;
}

bool VisitPond(SimplePlayer& player) {
    return Pond().IsCanGet() && OpenEntry(player, "Dc_GameFishPondCleanup");
}

}

void AddPondHabits(Feature& feature) {
    feature.Add(PlayerHabit{"ponds visited", UINameConst::MergeMain, 20, VisitPond});
    feature.Add(PlayerDuty{"ponds joined", JoinPond});
    feature.Add(PlayerDuty{"pond moves", TidyPond});
}

}
