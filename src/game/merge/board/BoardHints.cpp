// What the board points out to a player who pauses.
#include <algorithm>

#include "game/merge/board/MergeBoard.h"
#include "game/merge/board/MergeBoardItem.h"
#include "game/merge/guide/MergeGuideLogic.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/rules/Hints.h"
#include "platform/scene/Node.h"

namespace Game {

namespace {

constexpr float Patience = 5;  // seconds

}

void MergeBoard::AutoTips(bool isRestore) {
    if (!IsActiveAndEnabled()) return;
    if (isRestore) return PlayTipsAnimation(-1, 1);
    auto isWeb = [&](int cell) { return MergeManager::Instance().IsLockWeb(cell, _boardID); };
    // A pair that is shown stays, unless one turns up that clears a web.
    if (!mergeTipList.empty() && std::ranges::any_of(mergeTipList, isWeb)) return;
    auto pairs = BoardRules::FindMerges(_boardID, true);
    if (pairs.empty()) {
        if (mergeTipList.empty()) CancelTip(-1, true);
        return;
    }
    auto [first, second] = pairs.front();
    if (!mergeTipList.empty() && (IdAt(first) == IdAt(mergeTipList.front()) || !(isWeb(first) || isWeb(second))))
        return;
    ShowTip(first, second, Patience);
}

void MergeBoard::ShowTip(int first, int second, float delay) {
    CancelTip(-1, true);
    mergeTipList = {first, second};
    PlayTipsAnimation(-1, delay);
}

bool MergeBoard::EatBuildingTipsAnim() {
    int eater = FindGrid([](const Grid& grid) {
        return grid.board && IsType(grid.board->Row(), MergeItemType::eatBuild) &&
               Is(grid.board->Record(), MergeItemStatus::time);
    });
    if (eater < 0) return false;
    const std::vector<int>* wanted = MergeManager::GetProduceCost(GetItem(eater)->Row());
    auto isFood = [&](const Grid& grid) {
        return grid.state == 1 && grid.board && wanted && std::ranges::find(*wanted, grid.id) != wanted->end() &&
               !MergeManager::IsBuildEat(GetItem(eater)->Record(), grid.id);
    };
    if (std::ranges::find(mergeTipList, eater) != mergeTipList.end()) return true;
    int food = FindGrid(isFood);
    if (food < 0) return false;
    ShowTip(food, eater, 1);
    return true;
}

void MergeBoard::CancelTip(int index, bool force) {
    if (!force && std::ranges::find(mergeTipList, index) == mergeTipList.end()) return;
    _dealyAnim.Stop();
    for (int cell : mergeTipList)
        if (MergeBoardItem* item = GetItem(cell)) {
            item->StopTweenAnim();
            item->EnableAnimator(true);
            item->RefreshOutPutStatus();
        }
    mergeTipList.clear();
}

// A cell that was selected starts the hint anew if it is one of the two.
void MergeBoard::PlayTipsAnimation(int index, float delay) {
    if (mergeTipList.empty() || !IsActiveAndEnabled() ||
        (index >= 0 && std::ranges::find(mergeTipList, index) == mergeTipList.end()))
        return;
    _dealyAnim.Stop();
    _dealyAnim = Start(this, Lean(delay));
}

Routine MergeBoard::Lean(float delay) {
    co_await Seconds(delay);
    Vec3 way = IndexToPos(mergeTipList.back()) - IndexToPos(mergeTipList.front());
    for (int cell : mergeTipList) {
        MergeBoardItem* item = GetItem(cell);
        if (!item) continue;
        item->EnableAnimator(false);
        item->PlayTweenAnim(cell == mergeTipList.front() ? way : way * -1);
    }
}

// However many cells change at once, the tutorial looks once.
void MergeBoard::StartChoseMergeItemGuide() {
    _dealyGuide.Stop();
    if (IsActiveAndEnabled()) _dealyGuide = Start(this, AskGuide());
}

Routine MergeBoard::AskGuide() {
    co_await Seconds(0.1);
    MergeGuideLogic::Instance().CheckChoseItemGuide();
}

}
