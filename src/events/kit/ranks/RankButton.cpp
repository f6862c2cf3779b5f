#include "events/kit/ranks/RankButton.h"

#include <string>

#include "events/kit/ranks/CommonLeaderBoardModel.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/localization/LocalizationManager.h"
#include "ui/dialogs/UIPopupHintTipsController.h"
#include "ui/dialogs/WaitingManager.h"

namespace Game {

void RankButton::Init(const LeaderBoardRecord& record) {
    if (board) return;
    board = record;
    if (!board) return GetNode().SetActive(false);
    GetNode().Require<Button>()->clicked.Add({this, &RankButton::OnClick});
    Child<Text>("Tip/Text").SetText(Localized("speed_race_rank_tip", Utils::FormatNumber(board->leastStarCount.Get())));
    RefreshView();
    if (IsPlaceDue())
        CommonLeaderBoardUtils::ForceUpdateLeaderBoardFromServer(board, {this, [this](bool) { RefreshView(); }});
    CommonLeaderBoardUtils::SortController(board).BindRankChangeAction(
        {this, [this](const CommonLeaderBoardPlayer& player) {
             if (player.IsMe()) RefreshView();
         }});
    EventCommonLeaderBoardScoreChange.Listen({this, [this](const LeaderBoardRecord& changed) {
                                                  if (changed == board) RefreshView();
                                              }});
}

void RankButton::RefreshView() {
    using Board = CommonLeaderBoardUtils;
    GetNode().SetActive(Board::IsActive(board));
    bool isKnown = Board::IsStorageWeekInitFromServer(board);
    Child<Text>("TextGroup/Text").SetText(Utils::FormatNumber(board->starCount.Get()));
    Child<Text>("RankText")
        .SetText(Localized("ranks_mine", isKnown ? Utils::FormatNumber(Board::SortController(board).MyRank()) : "--"));
}

bool RankButton::IsPlaceDue() const {
    return !CommonLeaderBoardUtils::IsInitFromServer(board) && board->starCount > 0 &&
           board->starCount >= board->leastStarCount;
}

void RankButton::OpenBoard() const {
    if (CommonLeaderBoardModel* model = CommonLeaderBoardUtils::GetModelInstance(board)) model->OpenMainPopup(board);
}

void RankButton::OnClick() {
    constexpr double tipSeconds = 2;
    constexpr float patience = 5;
    if (CommonLeaderBoardUtils::IsInitFromServer(board)) return OpenBoard();
    if (IsPlaceDue()) {
        auto onAnswer = [this, wait = WaitingManager::OpenWindow(patience)](bool hasEntered) {
            WaitingManager::End(wait);
            if (hasEntered) return OpenBoard();
            // Of several requests only the last one's answer counts, which may come before the others.
            if (IsPlaceDue() && !CommonLeaderBoardUtils::IsRankingOnItsWay(board))
                UIPopupHintTipsController::ShowNoConnection();
        };
        CommonLeaderBoardUtils::ForceUpdateLeaderBoardFromServer(board, {this, onAnswer});
        return;
    }
    Child("Tip").SetActive(false);
    Child("Tip").SetActive(true);
    hideTip.Cancel();
    hideTip = After(
        this, tipSeconds, [this] { Child("Tip").SetActive(false); }, ClockKind::Real);
}

}
