#include "events/racing/rounds/views/SpeedRaceRow.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "events/kit/robots/HeadPool.h"
#include "events/kit/views/PrizeBox.h"
#include "events/racing/rounds/SpeedRaceModel.h"
#include "game/rewards/tips/RewardTipController.h"
#include "platform/animation/Animator.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "services/player/HeadIconUtils.h"

namespace Game {

void ShowSpeedRacePrize(const SpeedRaceModel& race, int rank, const Node& button) {
    RewardTipController::ShowAbove(button, race.PrizeOf(rank));
}

void SpeedRaceRow::Init(SpeedRaceModel& model, const Racer& racer) {
    constexpr double beforeMoving = 0.5;
    race = &model;
    player = racer;
    target = std::max<int>(model.CurRacing()->Collect, 1);
    paidPlaces = model.CurRacing()->RewardRank;
    bool keepsItsFinish = model.HasResultWaiting() && racer->lastShowScore >= target;
    shownRank = keepsItsFinish ? racer->lastShowRank : RankNow();
    shownScore = racer->lastShowScore;

    OnInit();
    Child<Text>("PlayerHead/Text")
        .SetText(racer->isMe ? Localized("UI_race_user") : HeadPool::ShownName(racer->playerName));
    int head = racer->isMe ? HeadIconUtils::GetMyViewState().HeadIconId : racer->playerHead;
    if (auto picture = HeadIconUtils::GetHeadIcon({.HeadIconId = head}))
        Child<Image>("PlayerHead/HeadItem/Icon").SetSprite(picture);
    BindRewardTip("Ranking/TipsBtn");
    model.Edition().events.rankUpdate.Listen({this, &SpeedRaceRow::RankUpdate});

    Show(shownScore, 1);
    ShowMoving(false);
    ShowMedal();
    if (!keepsItsFinish && shownScore != racer->curScore)
        After(this, beforeMoving, [this] { DoRefreshAnim(); });
    else if (racer->isDone)
        ShowFinish("Idle");
}

Task<> SpeedRaceRow::DoRefreshAnim(float duration) {
    if (isMove) return {};
    isMove = true;
    int from = std::exchange(shownScore, player->curScore);
    ShowMoving(from != shownScore);
    if (from < shownScore && from < target) AudioManager::PlaySound(race->Edition().moveSound);
    TaskSource<> arrival;
    auto arrive = [this, arrival] {
        Arrive();
        arrival.Complete();
    };
    Tween::Float(0, 1, duration, {this, [this, from](float part) { Show(from, part); }}).OnEnd({this, arrive});
    return arrival.GetTask();
}

float SpeedRaceRow::ProgressOf(int score) const {
    return std::clamp(static_cast<float>(score) / static_cast<float>(target), 0.f, 1.f);
}

void SpeedRaceRow::Show(int from, float part) {
    ShowScore(std::min(static_cast<int>(std::lround(std::lerp(from, shownScore, part))), target));
    ShowProgress(std::lerp(ProgressOf(from), ProgressOf(shownScore), part));
}

void SpeedRaceRow::Arrive() {
    isMove = false;
    ShowMoving(false);
    if (shownScore != player->curScore) return void(DoRefreshAnim());
    RankUpdate();
    if (player->isDone && IsPaid()) ShowFinish("Finish");
    race->Edition().events.rankUpdate.Post();
}

void SpeedRaceRow::RememberWhatIsShown() const {
    player->lastShowScore = player->curScore;
    player->lastShowRank = RankNow();
}

// --- The place

// A racer whose run has been replaced keeps the place that is shown.
int SpeedRaceRow::RankNow() const {
    int rank = race->Storage().playerList.IndexOf(player);
    return rank >= 0 ? rank : shownRank;
}

bool SpeedRaceRow::IsPaid() const {
    return shownRank >= 0 && shownRank < paidPlaces;
}

void SpeedRaceRow::RankUpdate() {
    if (RankNow() == shownRank) return;
    shownRank = RankNow();
    ShowMedal();
}

void SpeedRaceRow::ShowOnlyPlace(Node& group) const {
    ShowLook(group, shownRank + 1);
}

void SpeedRaceRow::ShowMedal() {
    Child("Ranking").SetActive(IsPaid() && !Child("Finish").IsActiveSelf());
    ShowOnlyPlace(Child("Ranking"));
    ShowOnlyPlace(Child("Finish"));
}

void SpeedRaceRow::ShowFinish(std::string_view animation) {
    if (Child("Finish").IsActiveSelf()) return;
    Child("Finish").SetActive(true);
    Child<Animator>("Finish").Play(animation);
    ShowMedal();
}

void SpeedRaceRow::BindRewardTip(std::string_view path) {
    Node* button = &Child(path);
    RewardTipController::RegisterTips(*button);
    auto showPrize = [this, button] {
        if (IsPaid()) ShowSpeedRacePrize(Model(), shownRank, *button);
    };
    button->Require<Button>()->clicked.Add({this, showPrize});
}

}
