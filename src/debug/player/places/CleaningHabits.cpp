// How the simple player cleans. Scripts get `drag dirt 11 19` and `hold dirt 11 19`: a number's two digits are the row
// and the column on the picture, from the upper left.
#include "debug/player/places/CleaningHabits.h"

#include "debug/player/SimplePlayer.h"
#include "debug/script/ScriptHooks.h"
#include "debug/script/ScriptWorld.h"
#include "events/minigames/cleaning_game/UIFlushGameController.h"
#include "framework/Feature.h"
#include "platform/core/Clock.h"
#include "platform/input/Input.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/Button.h"

namespace Game {

namespace {

UIFlushGameController* CleaningWindow() {
    return UIManager::Opened<UIFlushGameController>();
}

bool CanWipe() {
    return CleaningWindow() && CleaningWindow()->Painter() && CleaningWindow()->Painter()->IsWork();
}

Vec2 LocateDirt(int spot) {
    if (!CanWipe()) throw ScriptFailure("there is nothing to wipe");
    const Node& picture = CleaningWindow()->Painter()->Child("Picture_Mask");
    Vec2 share{(float(spot % 10) - 4.5f) / 10, (4.5f - float(spot / 10)) / 10};
    return WorldToScreen(picture.ToWorld({share.x * picture.Size().x, share.y * picture.Size().y}));
}

void WipeInRows(SimplePlayer& player) {
    Vec2 finger = LocateDirt(0);
    Input::Feed(0, TouchPhase::Began, finger);
    for (int spot = 0; spot < 100 && CanWipe(); ++spot) {
        bool isBackwards = spot / 10 % 2 == 1;
        finger = LocateDirt(isBackwards ? spot / 10 * 10 + 9 - spot % 10 : spot);
        Input::Feed(0, TouchPhase::Moved, finger);
        player.Wait(0.03);
    }
    Input::Feed(0, TouchPhase::Ended, finger);
}

}

void PlayCleaningLevel(SimplePlayer& player) {
    constexpr double longestLevel = 90;
    player.Wait(1);  // The mask covers the room first.
    if (!CleaningWindow()) return;
    for (double end = Clock::GameTime() + longestLevel; CleaningWindow(); player.Wait(0.1)) {
        if (Clock::GameTime() > end) player.Fail("the cleaning never ends");
        auto offered = CleaningWindow()->Child("GameRoot").GetInChildren<Button>(/*hiddenToo=*/false);
        if (!offered.empty()) player.hands.press(ScriptWorld::Middle(offered.front()->GetNode()));
        if (CanWipe()) WipeInRows(player);
    }
    player.Count("levels cleaned");
}

void AddCleaningHabits(Feature& feature) {
    feature.Add(PlayerDuty{"levels taken up", [](SimplePlayer& player) {
                               if (!CleaningWindow()) return false;
                               PlayCleaningLevel(player);
                               return true;
                           }});
    feature.Add(TouchTarget{"dirt", LocateDirt});
}

}
