#pragma once
#include "framework/Game.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"

namespace Game {

// The pig that pops up over the board when an order is served, catches the flying gem and goes again. Its node stays
// active; only its animation hides it.
class Game_PigBankAnim : public Component {
public:
    void OnCreate() override;
    void OnShow() override { UpdatePigBankImage(); }

private:
    void UpdatePigBankImage();
    void PigBankShowButton();
    void PlayPigBankAnim();
    void Play(const char* state);

    RoutineHandle number;  // the gain that rises; the pig leaves when it ends
};

}
