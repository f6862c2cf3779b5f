#pragma once
#include <vector>

#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"
#include "platform/time/Tween.h"

namespace Platform {
class Slider;
class Text;
}

namespace Game {

// The level on the currency bar: a star with the number and how far the next one is. It also leads the player through
// level-ups that wait.
class ExperienceProgress : public Component {
public:
    void Refresh();
    void UpdateText(Callback<> callBack);  // calls back when the slider has reached the experience that has landed
    void TriggerGuide() {}                 // no tutorial starts here today
    // Opens the level-up window as long as there are levels to gain, then calls. Hidden meanwhile, it goes on when it
    // shows again.
    void CheckLevelUp(Callback<> done);

    void OnCreate() override;
    void OnShow() override { CheckLevelUp({}); }

private:
    void OnExpBtnClick();
    void OnRefreshExp(bool hasLevelRisen);
    float MoveTo(float share);  // returns the seconds that it takes
    float LandedShare() const;
    Routine LevelUps();
    void Finish();

    Ref<Slider> slider;
    Ref<Text> countText;
    Tween moving;
    RoutineHandle walk;
    std::vector<Callback<>> waiting;  // for the end of the walk
};

}
