// The merge lesson: it chooses the two cells between which the hand drags, and makes the board hint at the same pair.
#include <algorithm>

#include "config/global/GuideTables.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/guide/MergeGuideLogic.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/rules/Hints.h"
#include "platform/core/Number.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

constexpr float LessonHintDelay = 2.5f;

bool HoldsTaughtItem(const MergeBoard& board, int cell) {
    const MergeBoard::Grid* grid = board.GetGridByIndex(cell);
    return grid && GuideSubSystem::Instance().IsActionParams(std::to_string(grid->id));
}

// A quick player may have merged the pair before the step about it began.
bool IsTaughtAlready(const MergeBoard& board, int itemId) {
    const TableMergeItem* taught = RowOf(itemId);
    return taught && !board.GetGridsById(taught->next_level).empty();
}

// An event's lesson can come when its board has long moved on. It waits for its pair without keeping others waiting.
bool HasLessonItems(const MergeBoard& board) {
    const Config::TableGuide* step = GuideSubSystem::Instance().findMatchConfig(GuideTriggerPosition::MergeFinish, "");
    int taught = step ? ParseNumber<int>(step->finishParam).value_or(0) : 0;
    auto pairs = BoardRules::CalculateAutoTip(board.BoardId(), /*filterTask=*/false, taught);
    return IsTaughtAlready(board, taught) ||
           std::ranges::any_of(pairs, [&](auto pair) { return board.GetGridByIndex(pair.first)->id == taught; });
}

void EnsureMergeTipList(MergeBoard& board) {
    if (board.MergeTipList().empty()) board.AutoTips();
}

bool ValidateMergeGuideTarget() {
    const GuideSubSystem& guide = GuideSubSystem::Instance();
    return guide.IsTargetTypeGuide(GuideTargetType::MergeItem) && !guide.GetActionParams().empty();
}

// The drag starts at the cell that the player has selected, but never under a cobweb.
void SwapGridsIfNeeded(const MergeBoard& board, int& start, int& end) {
    auto isLocked = [&](int cell) {
        return board.GetGridByIndex(cell)->state == static_cast<int>(MergeItemStatus::locked);
    };
    if (isLocked(start) || (board.SelectIndex() > 0 && board.SelectIndex() == end && !isLocked(end)))
        std::swap(start, end);
}

// The cells that a step names itself may hold other things by now, and the board accepts no other drop than theirs.
void UpdateConfigIndices(int start, int end) {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    if (guide.CurrentConfig()->autoSetIndex || guide.MergeStartIndex() >= 1) guide.SetMergeIndexes(start, end);
}

void PointAtPair(const MergeBoard& board, int start, int end) {
    GuideSubSystem::Instance().RegisterTarget(GuideTargetType::MergeItem, board.GetGridTransform(start),
                                              {.moveTo = {board.GetGridTransform(end)}});
}

}

void MergeGuideLogic::CheckMergeFinish() {
    GuideSubSystem& guide = GuideSubSystem::Instance();
    MergeBoard* board = TaughtBoard();
    if (!board || guide.isFinished(GuideTriggerPosition::MergeFinish))
        return guide.ClearTarget(GuideTargetType::MergeItem);
    bool isOn = guide.IsTargetTypeGuide(GuideTargetType::MergeItem);
    if (!isOn && board->BoardId() != MergeBoardEnum::Main && !HasLessonItems(*board)) return;
    guide.Trigger(GuideTriggerPosition::MergeFinish);
    if (TryProcessExistingMergeGuide(*board)) return;
    EnsureMergeTipList(*board);
    if (!ValidateMergeGuideTarget()) return guide.ClearTarget(GuideTargetType::MergeItem);

    std::optional<CellPair> pair = TryGetCorrectTips(*board);
    if (!pair && IsTaughtAlready(*board, guide.GetIntActionParams()))
        return guide.FinishCurrent(GuideTargetType::MergeItem, guide.GetActionParams());
    if (!pair) {
        UpdateConfigIndices(0, 0);  // cells chosen earlier would keep the board from accepting any other drop
        return guide.ClearTarget(GuideTargetType::MergeItem);
    }
    auto [start, end] = *pair;
    SwapGridsIfNeeded(*board, start, end);
    UpdateConfigIndices(start, end);
    PointAtPair(*board, start, end);
}

// The cells of the step stay in use for as long as both hold the taught item.
bool MergeGuideLogic::TryProcessExistingMergeGuide(MergeBoard& board) {
    const GuideSubSystem& guide = GuideSubSystem::Instance();
    int start = guide.MergeStartIndex(), end = guide.MergeEndIndex();
    if (!guide.IsTargetTypeGuide(GuideTargetType::MergeItem) || start < 1 || end < 1 ||
        !HoldsTaughtItem(board, start) || !HoldsTaughtItem(board, end))
        return false;
    board.ShowTip(start, end, LessonHintDelay);
    PointAtPair(board, start, end);
    return true;
}

std::optional<MergeGuideLogic::CellPair> MergeGuideLogic::TryGetCorrectTips(MergeBoard& board) {
    const std::vector<int>& hint = board.MergeTipList();
    if (hint.size() >= 2 && HoldsTaughtItem(board, hint[0])) return CellPair(hint[0], hint[1]);
    return TryFindTaskRequiredTips(board);
}

std::optional<MergeGuideLogic::CellPair> MergeGuideLogic::TryFindTaskRequiredTips(MergeBoard& board) {
    int taught = GuideSubSystem::Instance().GetIntActionParams();
    for (CellPair pair : BoardRules::CalculateAutoTip(board.BoardId(), /*filterTask=*/false, taught)) {
        if (!HoldsTaughtItem(board, pair.first)) continue;
        board.ShowTip(pair.first, pair.second, LessonHintDelay);
        return pair;
    }
    return std::nullopt;
}

}
