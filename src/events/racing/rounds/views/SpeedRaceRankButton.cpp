#include "events/racing/rounds/views/SpeedRaceRankButton.h"

#include <string>

#include "events/racing/rounds/SpeedRaceModel.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

void SpeedRaceRankButton::Init(SpeedRaceModel& model) {
    if (race) return;
    race = &model;
    LeaderBoardStorage = model.LeaderBoard().Current();
    if (!LeaderBoardStorage) {
        if (model.HasLeaderBoard()) Log::Error("未找到活动存档对应的排行榜存档");
        return GetNode().SetActive(false);
    }
    GetNode().Require<Button>()->clicked.Add({this, &SpeedRaceRankButton::OnClickRankBtn});
    Child<Text>("Tip/Text")
        .SetText(LocalizationManager::Instance().GetLocalizedStringWithFormats(
            "speed_race_rank_tip", std::to_string(LeaderBoardStorage->leastStarCount.Get())));
    RefreshView();
    CommonLeaderBoardUtils::SortController(LeaderBoardStorage)
        .BindRankChangeAction({this, &SpeedRaceRankButton::OnRankChange});
    model.Edition().events.scoreArrived.Listen(Callback<int>{this, &SpeedRaceRankButton::OnScoreChange});
}

void SpeedRaceRankButton::RefreshView() {
    using Board = CommonLeaderBoardUtils;
    GetNode().SetActive(Board::IsActive(LeaderBoardStorage) && race->HasLeaderBoard());
    if (!GetNode().IsActiveSelf()) return;
    bool isKnown = Board::IsStorageWeekInitFromServer(LeaderBoardStorage);
    Child<Text>("TextGroup/Text").SetText(std::to_string(LeaderBoardStorage->starCount.Get()));
    Child<Text>("RankText")
        .SetText("No." + (isKnown ? std::to_string(Board::SortController(LeaderBoardStorage).MyRank()) : "--"));
}

void SpeedRaceRankButton::OnRankChange(const CommonLeaderBoardPlayer& player) {
    if (player.IsMe()) RefreshView();
}

void SpeedRaceRankButton::OnScoreChange(int amount) {
    if (amount > 0 && !CommonLeaderBoardUtils::IsInitFromServer(LeaderBoardStorage)) RefreshView();
}

void SpeedRaceRankButton::OnClickRankBtn() {
    constexpr double tipSeconds = 2;
    if (CommonLeaderBoardUtils::IsInitFromServer(LeaderBoardStorage))
        return race->LeaderBoard().OpenMainPopup(LeaderBoardStorage);
    Child("Tip").SetActive(false);
    Child("Tip").SetActive(true);
    hideTip.Cancel();
    hideTip = After(
        this, tipSeconds, [this] { Child("Tip").SetActive(false); }, ClockKind::Real);
}

}
