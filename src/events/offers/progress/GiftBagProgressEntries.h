#pragma once
// The Growing Gift on the merge screen: its card in the order strip, the badge on that card, and the picture beside the
// board. At home it has a plain EventIcon.
#include "events/kit/views/EventIcon.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Text.h"

namespace Game {

// Shows how much energy is on offer, and hides its node when there is none.
class GiftBagProgressRedPoint : public Component {
public:
    void Init(bool isTaskEntrance);
    void UpdateUI();
    Text* NumText() const { return numText.Get(); }

    int shown = 0;     // the number that it shows, or is counting up to
    int countUps = 0;  // while any is due or running, the number is theirs

private:
    Ref<Text> numText;
};

class Game_GiftBagProgress : public EventIcon {
public:
    Text& PriceText() const { return Child<Text>("Root/Button/Root/Text"); }
    // Counts the badge up to `newValue`, beginning `change` below it.
    void UpdateText(int change, int newValue, float time, Callback<> callBack = {});
    // Holds the badge until the stars of a finished task arrive, and then counts it up.
    void ExpectStars(int change);

private:
    void OnBound() override;
    void OnRefresh() override;
    void SetIcon();

    Ref<GiftBagProgressRedPoint> redPoint;
};

// It stays hidden until it is told to show.
class Game_GiftBagProgressAnim : public Component {
public:
    void OnCreate() override { GetNode().SetActive(false); }
    void Show();
    void Shake() { Play("shake"); }
    void Hide() { Play("disappear"); }

private:
    void Play(std::string_view state);
};

}
