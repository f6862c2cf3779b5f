#pragma once
// The icons of June's Attic.
#include "events/kit/views/EventIcon.h"

namespace Game {

// At home. Before the attic opens, it names the level.
class Home_NewbieRoom : public EventIcon {
public:
    static void Open();

private:
    void OnRefresh() override;
};

// On the board: the energy for the next saw, and a crate that stands open while there is one.
class Game_NewbieRoom : public EventIcon {
public:
    static void Open();

private:
    void OnBound() override;
    void OnRefresh() override;

    bool isBoxOpen = true;  // as shown
};

}
