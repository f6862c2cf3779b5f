// What the board points out to a player who pauses.
#include <algorithm>

#include "game/merge/board/MergeBoard.h"
#include "game/merge/board/MergeBoardItem.h"
#include "game/merge/guide/MergeGuideLogic.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/rules/Hints.h"
#include "platform/core/Random.h"
#include "platform/scene/Node.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

constexpr float Patience = 2.5f;  // seconds

}

void MergeBoard::AutoTips() {
    // A held item may lie elsewhere in a moment: its drop looks for a pair.
    if (!IsActiveAndEnabled() || isBuilding || IsHolding()) return;
    if (IsTipWanted()) CancelTip();
    auto isWeb = [&](int cell) { return MergeManager::Instance().IsLockWeb(cell, boardId); };
    // A pair that is shown stays, unless one turns up that clears a web.
    if (!mergeTipList.empty() && std::ranges::any_of(mergeTipList, isWeb)) return;
    auto pairs = BoardRules::CalculateAutoTip(boardId, /*filterTask=*/true);
    if (pairs.empty()) {
        if (mergeTipList.empty() && !EatBuildingTipsAnim()) CancelTip();
        return;
    }
    auto [first, second] = pairs.front();
    if (!mergeTipList.empty() && (IdAt(first) == IdAt(mergeTipList.front()) || !(isWeb(first) || isWeb(second))))
        return;
    ShowTip(first, second, Patience);
}

// An order may have come since for what would be merged or eaten. A lesson insists on its pair.
bool MergeBoard::IsTipWanted() const {
    if (mergeTipList.empty() || GuideSubSystem::Instance().IsTargetTypeGuide(GuideTargetType::MergeItem)) return false;
    const int first = IdAt(mergeTipList.front()), uses = first == IdAt(mergeTipList.back()) ? 2 : 1;
    return !BoardRules::Spares().Has(first, uses);
}

void MergeBoard::ShowTip(int first, int second, float delay) {
    CancelTip();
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
    const BoardRules::Spares spares;
    auto isFood = [&](const Grid& grid) {
        return grid.state == 1 && grid.board && wanted && std::ranges::find(*wanted, grid.id) != wanted->end() &&
               !MergeManager::IsBuildEat(GetItem(eater)->Record(), grid.id) && spares.Has(grid.id, 1);
    };
    std::vector<int> foods;
    for (int cell = 0; IsIndexValid(cell); ++cell)
        if (isFood(*GetGridByIndex(cell))) foods.push_back(cell);
    if (foods.empty()) return false;
    if (IsHinted(eater) && std::ranges::any_of(foods, [this](int cell) { return IsHinted(cell); })) return true;
    ShowTip(foods[static_cast<size_t>(Random::Shared().Int(0, static_cast<int>(foods.size())))], eater, 1);
    return true;
}

bool MergeBoard::IsHinted(int index) const {
    return std::ranges::find(mergeTipList, index) != mergeTipList.end();
}

void MergeBoard::CancelTip() {
    StopLeaning();
    mergeTipList.clear();
}

void MergeBoard::PauseTip(int index) {
    if (IsHinted(index)) StopLeaning();
}

void MergeBoard::StopLeaning() {
    leaning.Stop();
    for (int cell : mergeTipList)
        if (MergeBoardItem* item = GetItem(cell)) {
            item->StopTweenAnim();
            item->EnableAnimator(true);
            item->RefreshOutPutStatus();
        }
}

// A cell that was selected starts the hint anew if it is one of the two.
void MergeBoard::PlayTipsAnimation(int index, float delay) {
    if (mergeTipList.empty() || !IsActiveAndEnabled() || (index >= 0 && !IsHinted(index))) return;
    leaning.Stop();
    leaning = Start(this, Lean(delay));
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
    askingGuide.Stop();
    if (IsActiveAndEnabled()) askingGuide = Start(this, AskGuide());
}

Routine MergeBoard::AskGuide() {
    co_await Seconds(0.1);
    MergeGuideLogic::Instance().CheckChoseItemGuide();
}

}
