#pragma once
// A house in the main window. Its view holds a button for each place, named from 1. Something stands before every place
// that is still closed. The editions differ in what that is, and in how it leaves.
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/scene/Component.h"
#include "platform/scene/Node.h"
#include "platform/time/Routine.h"

namespace Game {

class HouseHunt;

class HouseView : public Component {
public:
    void Show(const HouseHunt& hunt, Callback<int /*place*/> tapped);

    Node& Place(int place) const;
    virtual Node& Cover(int place) const = 0;  // what stands before it
    virtual void Uncover(int place) = 0;
    void ShowEmpty(int place);  // nothing was there

    // These play the whole change to the next house.
    virtual Routine Leave() = 0;
    virtual Routine Arrive() = 0;

protected:
    virtual void OnShown() {}
    int places = 0;
};

// Tiles on a wall fly off to the side. Now and then one of them gleams.
class TileHouse : public HouseView {
    Node& Cover(int place) const override { return Place(place).Child("Normal"); }
    void Uncover(int place) override;
    Routine Leave() override { return PlayContent("Disappear"); }
    Routine Arrive() override { return PlayContent("Appear"); }
    void OnShown() override;

    Routine PlayContent(const char* state);
    void Gleam();

    int gleaming = 0;
};

// Hens on their nests get up and hurry away.
class HenHouse : public HouseView {
    Node& Cover(int place) const override { return Place(place).Child("chicken"); }
    void Uncover(int place) override { Start(this, WalkOff(place)); }
    Routine Leave() override;
    Routine Arrive() override;
    void OnShown() override;

    Routine Settle(int place);
    Routine WalkOff(int place);
    Routine Appear(int place);
};

}
