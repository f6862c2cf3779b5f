#include "events/kit/views/RewardTrackBar.h"

#include <cstdint>
#include <string>

#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/Prize.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"

namespace Game {

void RewardTrackBar::Show(RewardTrack shown, int score) {
    moving.Kill();
    track = std::move(shown);
    Node& prizes = Child("Prizes");
    int count = static_cast<int>(track.Steps().size());
    while (prizes.ChildCount() < count) Node::Copy(*prizes.Child(0), &prizes);
    for (int i = 0; i < prizes.ChildCount(); ++i) {
        Node& prize = *prizes.Child(i);
        prize.SetActive(i < count);
        if (i >= count) continue;
        Vec2 anchor{static_cast<float>(i + 1) / static_cast<float>(count), 0.5f};
        prize.SetAnchors(anchor, anchor);
        FillPrize(prize, track.Steps()[static_cast<size_t>(i)]);
    }
    ShowScore(score);
}

void RewardTrackBar::MoveTo(int score, Callback<> arrived) {
    constexpr float seconds = 0.8f;
    moving.Kill();
    auto show = [this](int64_t value) { ShowScore(static_cast<int>(value)); };
    moving = Tween::Int(shownScore, score, seconds, {this, show}).SetTarget(this).OnEnd(std::move(arrived));
}

Node& RewardTrackBar::Prize(size_t step) const {
    Node* prize = Child("Prizes").Child(static_cast<int>(step));
    return prize ? *prize : GetNode();
}

void RewardTrackBar::FillPrize(Node& prize, const RewardTrack::Step& step) {
    bool isSingle = step.rewards.size() == 1;
    prize.Child<Text>("Score").SetText(std::to_string(step.score));
    prize.Child("Card/Goods").SetActive(isSingle);
    prize.Child("Card/Chest").SetActive(!isSingle);
    if (isSingle) ShowPrize(prize.Child("Card/Goods"), step.rewards.front());

    Button& chest = prize.Child<Button>("Card/Chest");
    chest.clicked.RemoveAll();
    chest.clicked.Add({&chest, [&chest, rewards = step.rewards] {
                           CommonRewardManager::Instance().ShowNormalBoxReward(chest.GetNode().Position(), rewards,
                                                                               TipDirection::Top);
                       }});
}

void RewardTrackBar::ShowScore(int score) {
    shownScore = score;
    Child<Image>("Slider/Fill").SetFillAmount(track.ShareOfTrack(score));
    for (size_t i = 0; i < track.Steps().size(); ++i) Prize(i).Child("Done").SetActive(track.Steps()[i].score <= score);
}

}
