#pragma once
// The button under a pack. It shows the store's price or "Free": green while the pack can be taken, grey with a padlock
// before its turn, and a tick in its place afterwards. Views use <OfferButton name="Buy"/>.
//
//   auto& button = Child<OfferButton>("Root/Gift1/Buy");
//   button.Show(OfferButton::State::Open, pack.ShopId);
//   button.clicked = {this, [this] { Model().Take(0); }};
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/scene/Component.h"

namespace Game {

class OfferButton : public Component {
public:
    enum class State { Taken, Open, Locked };
    static constexpr int Free = 0;  // in place of a shop id

    // A button that the player has seen in another state pops into the new one.
    void Show(State state, int shopId);
    // The state of the step at `index` in a chain that has come to `current`.
    static State StateOfStep(int index, int current);

    Callback<> clicked;        // while it is open
    Callback<> clickedLocked;  // optional; the padlock jumps anyway

    void OnCreate() override;
    void OnCopied(const CopyMap&) override { shownFace = nullptr; }

private:
    void RefuseClick();

    const char* shownFace = nullptr;
};

}

extern template const Platform::ComponentType& Platform::TypeOf<Game::OfferButton>();
