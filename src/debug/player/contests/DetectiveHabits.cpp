// Teaches the simple player Button Investigates: it gives the dog the biscuits that orders pay.
#include "debug/player/Belongings.h"
#include "debug/player/SimplePlayer.h"
#include "events/ranked/detective/DetectiveModel.h"
#include "framework/Feature.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/screen/MergeMainController.h"
#include "game/orders/model/BaseOrderManager.h"
#include "platform/scene/Screen.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

constexpr auto BiscuitBoard = MergeBoardEnum::Main;

ResList BiscuitsFor(const StorageOrderItem& order) {
    if (!DetectiveModel::Instance().IsRunning()) return {};
    return DetectiveModel::BiscuitsFor(BaseOrderManager::GetDetectiveCoin(order));
}

int FindBiscuit() {
    const MergeManager& model = MergeManager::Instance();
    for (int cell = 0; cell < model.GetBoardCount(BiscuitBoard); ++cell)
        if (model.IsOpen(cell, BiscuitBoard) &&
            IsType(RowOf(model.GetBoardItem(cell, BiscuitBoard)), MergeItemType::dogCookies))
            return cell;
    return -1;
}

// The first tap selects the biscuit, the second gives it away.
bool GiveBiscuit(SimplePlayer& player) {
    int cell = DetectiveModel::Instance().IsRunning() ? FindBiscuit() : -1;
    const MergeBoard* board = MergeMainController::Get() ? MergeMainController::Get()->Board() : nullptr;
    if (cell < 0 || !board) return false;
    auto press = [&] { player.hands.press(WorldToScreen(board->IndexToPosition(cell))); };
    if (board->SelectIndex() != cell) {
        player.Do("selected a biscuit", {}, press);
        player.Wait(SimplePlayer::Patience);
        player.GiveWayToPopUp();
        if (board->SelectIndex() != cell) return true;
    }
    int id = MergeManager::Instance().GetBoardItem(cell, BiscuitBoard)->id;
    player.Do("gave a biscuit", {.change = {{id, -1}}}, press);
    return true;
}

}

void AddDetectiveHabits(Feature& feature) {
    feature.Add(OrderPay{BiscuitsFor});
    feature.Add(PlayerHabit{"biscuits given", UINameConst::MergeMain, 40, GiveBiscuit});
}

}
