#include "events/racing/mole/MoleRacePlayerItem.h"

#include <string>

#include "events/racing/mole/MoleBurrowingRacingModel.h"
#include "events/racing/mole/MoleGround.h"
#include "platform/animation/SkeletonView.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"

namespace Game {

Node& MoleRacePlayerItem::Digger() const {
    return Child("Mask/Slider/Handle Slide Area/Handle/Player");
}

void MoleRacePlayerItem::OnInit() {
    SetBgObjState(MoleBurrowingRacingModel::Instance().ShowBgIndex());
    BindRewardTip("Rank/TipsBtn");
}

void MoleRacePlayerItem::SetBgObjState(int showIndex) {
    constexpr std::string_view tunnels = "Mask/Slider/Fill Area/Fill{0}";
    ShowMoleGround(GetNode(), "LandBG{0}", showIndex);
    ShowMoleGround(GetNode(), "LandBG{0}_1", showIndex);
    ShowMoleGround(GetNode(), tunnels, showIndex);
    ShowMoleGround(Digger(), "Broken_0{0}", showIndex);
    Child<Slider>("Mask/Slider").SetFill(&Child(Format(tunnels, showIndex + 1)));
}

// The end of the bar lies in the pantry. Only a racer who has reached the target breaks through to it.
float MoleRacePlayerItem::ProgressOf(int score) const {
    constexpr float _endProgressBarValue = 0.83f;
    float share = SpeedRaceRow::ProgressOf(score);
    return share < 1 ? share * _endProgressBarValue : 1;
}

void MoleRacePlayerItem::ShowScore(int score) {
    Digger().Child<Text>("TopBubble/NumText").SetText(Utils::FormatNumber(score));
}

void MoleRacePlayerItem::ShowProgress(float share) {
    Child<Slider>("Mask/Slider").SetValue(share);
}

void MoleRacePlayerItem::ShowMoving(bool isMoving) {
    constexpr bool loops = true;
    Digger().Child<SkeletonView>("PlayBG1").Set(0, isMoving ? "work" : "idle", loops);
    ShowMoveIndex(isMoving ? MoleBurrowingRacingModel::Instance().ShowBgIndex() : -1);
}

void MoleRacePlayerItem::ShowMoveIndex(int index) {
    ShowMoleGround(Digger(), "FX_Broken_0{0}", index);
}

// A paid place is a rosette beside the head during the race, and a chest in the tunnel after the finish.
void MoleRacePlayerItem::ShowMedal() {
    bool hasFinished = Child("Finish").IsActiveSelf();
    Child("Rank").SetActive(IsPaid() && !hasFinished);
    Child("Ranking").SetActive(IsPaid() && hasFinished);
    for (const char* group : {"Rank", "Ranking", "Finish"}) ShowOnlyPlace(Child(group));
}

void MoleRacePlayerItem::ShowFinish(std::string_view animation) {
    constexpr double beforeSparkles = 1;
    if (Child("Finish").IsActiveSelf()) return;
    SpeedRaceRow::ShowFinish(animation);
    Digger().SetActive(false);
    if (animation != "Finish") return;
    After(this, beforeSparkles, [this] {
        if (Node* sparkles = GetNode().Find("Finish/FX_Diamond_Full")) sparkles->SetActive(IsPaid());
    });
}

}
