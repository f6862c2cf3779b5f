#include "events/offers/lottery/RechargeLotteryItem.h"

#include "events/offers/lottery/RechargeLotteryModel.h"
#include "game/rewards/RewardRow.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"
#include "services/audio/AudioManager.h"

namespace Game {

void RechargeLotteryItem::Init(const Config::RechargeLotteryReward& slot) {
    Child<RewardRow>("RewardGroup")
        .Show(ResData::FromLists(slot.RewardId, slot.RewardNum), {.info = PrizeInfo::Source, .alwaysCounts = true});
    ResetLight(0);
    SetFinish(RechargeLotteryModel::Instance().IsWon(slot));
}

void RechargeLotteryItem::SetFinish(bool isFinished) {
    Child("FinishGroup").SetActive(isFinished);
}

void RechargeLotteryItem::Show(Light light, float seconds) {
    AudioManager::PlaySound(SoundId::LotteryStep);
    const float alpha = light == Light::On ? 1 : 0;
    Tween::Fade(ResetLight(alpha), 1 - alpha, seconds);
}

void RechargeLotteryItem::ShowFinal(float seconds) {
    constexpr int blinks = 3;
    AudioManager::PlaySound(SoundId::LotteryStop);
    Tween::Fade(ResetLight(1), 0, seconds).SetLoops(blinks).OnEnd({this, [this] { ResetLight(1); }});
}

Node& RechargeLotteryItem::ResetLight(float alpha) {
    Node& light = Child("ChecklBG");
    Tween::KillOf(&light);
    light.Require<CanvasGroup>()->SetAlpha(alpha);
    return light;
}

}
