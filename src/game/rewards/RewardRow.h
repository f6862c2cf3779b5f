#pragma once
#include <vector>

#include "game/economy/ResData.h"
#include "game/rewards/Prize.h"
#include "game/rewards/RewardData.h"
#include "platform/scene/Component.h"

namespace Game {

// Shows any number of rewards. Views use <RewardRow name="Rewards" size="588 132"/>, or put class="RewardRow" on a node
// whose child "Item1" is a slot that ShowPrize can fill. Further slots are copies of it: "Item2", "Item3" and so on.
//
//   Child<RewardRow>("Root/Rewards").Show(rewards);
//
// The slots are centred in the node's rectangle, in as many lines as keep them largest, and shrink when they must. If
// the node is a row, column or grid, that layout places them instead.
class RewardRow : public Component {
public:
    void Show(const ResList& rewards, PrizeLook look = {});
    // Lets the slots that Show has filled pop up one after another. Returns the seconds until the last one stands.
    float PopIn(float firstDelay = 0.2f, float between = 0.1f);

    Node& Slot(size_t index) const;
    // Returns the filled slots, for FlyObjectManager::FlyObject.
    std::vector<RewardData> Slots() const;

    void OnRectChanged() override { Arrange(); }

private:
    void Arrange();

    ResList shown;
    float slotScale = 1;
};

}

extern template const Platform::ComponentType& Platform::TypeOf<Game::RewardRow>();
