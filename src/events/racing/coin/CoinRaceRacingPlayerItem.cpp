#include "events/racing/coin/CoinRaceRacingPlayerItem.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "events/kit/robots/HeadPool.h"
#include "events/racing/coin/CoinRaceRacingConfigManager.h"
#include "events/racing/coin/CoinRaceRacingModel.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"
#include "services/audio/AudioManager.h"
#include "services/localization/LocalizationManager.h"
#include "services/player/HeadIconUtils.h"

namespace Game {

namespace {

// A racer whose run has been replaced keeps the place that is shown.
int RankOf(const Racer& racer, int shownRank) {
    int rank = CoinRaceRacingModel::Instance().Storage().playerList.IndexOf(racer);
    return rank >= 0 ? rank : shownRank;
}

float GoalOr(float shownGoal) {
    const CoinRaceRacingModel::Row* race = CoinRaceRacingModel::Instance().CurRacing();
    return race ? static_cast<float>(race->Collect) : shownGoal;
}

}

void CoinRaceRacingPlayerItem::Init(const Racer& racer, const std::vector<float>& heights) {
    constexpr double beforeMoving = 0.5;
    player = racer;
    places = heights;
    target = GoalOr(target);
    shownScore = racer->lastShowScore;
    shownRank = std::clamp<int>(racer->lastShowRank, 0, static_cast<int>(places.size()) - 1);
    Child<Text>("PlayerHead/Text")
        .SetText(racer->isMe ? Localized("UI_race_user") : HeadPool::ShownName(racer->playerName));
    auto head =
        racer->isMe ? HeadIconUtils::GetMyHead() : HeadIconUtils::GetHeadIcon({.HeadIconId = racer->playerHead});
    if (head) Child<Image>("PlayerHead/HeadItem/Mask/Icon").SetSprite(head);
    Show(static_cast<float>(shownScore), places[static_cast<size_t>(shownRank)]);
    After(this, beforeMoving, [this] { DoRefreshAnim(); });
}

void CoinRaceRacingPlayerItem::DoRefreshAnim() {
    constexpr float seconds = 1;
    const int rank = RankOf(player, shownRank);
    const float goal = GoalOr(target);
    if (isMove || (shownScore == player->curScore && shownRank == rank && target == goal)) return;
    isMove = true;
    target = goal;
    auto from = static_cast<float>(std::exchange(shownScore, player->curScore)), to = static_cast<float>(shownScore);
    if (from < to && from < target) AudioManager::PlaySound(SoundId::BalloonRise);
    float bottom = GetNode().AnchoredPosition().y, top = places[static_cast<size_t>(shownRank = rank)];
    auto step = [this, from, to, bottom, top](float part) {
        Show(std::lerp(from, to, part), std::lerp(bottom, top, part));
    };
    Tween::Float(0, 1, seconds, {this, step}).OnEnd({this, [this] { Arrive(); }});
}

void CoinRaceRacingPlayerItem::Arrive() {
    isMove = false;
    player->lastShowScore = shownScore;
    player->lastShowRank = shownRank;
    CoinRaceRacingModel::Instance().Events().rankUpdate.Post();
    DoRefreshAnim();
}

void CoinRaceRacingPlayerItem::Show(float score, float height) {
    GetNode().SetAnchoredPosition({GetNode().AnchoredPosition().x, height});
    Child<Slider>("Player/Slider").SetValue(score / target);
    Child<Text>("Player/Slider/Fill Area/Fill/Group/TopBubble/Layout/NumText")
        .SetText(Utils::FormatNumber(std::lround(std::min(score, target))));
}

}
