#pragma once
// Shows what serving an order has already done: the items fly from the board into the card, then the rewards fly from
// the card to their counters. Events fly their tokens with the helpers below. Positions are those of the world.
#include "game/orders/model/ServedOrder.h"
#include "platform/core/Callback.h"
#include "platform/time/Routine.h"

namespace Game {

class BaseOrderArea;

namespace OrderDelivery {

// Ends the completion when the last ordinary reward has landed. It stops when the card is hidden.
Routine Play(Ref<BaseOrderArea> card, ServedOrder served);
// Returns the cell of the card that takes the delivered item with that number.
size_t VerifyOrderCellIndex(size_t index, int itemId, const BaseOrderArea& card);
Vec3 CenterOf(const Node& node);

// A resource flies to its counter, anything else to the reward queue.
void FlyRewardAnim(const ResData& reward, Vec3 from, Callback<> landed = {});

void FlyDetective(const ResList& biscuits, Vec3 from);
void FlyDayLoop(int count, Vec3 from);
void FlyFishCulture(int count, Vec3 from);
void FlyExp(int count, Vec3 from);  // of the newbie room
void FlyFrenzyCard(int cardId, Vec3 from);
// Up to ten copies of the badge fly to the event's entry. Without any, `landed` is not called. Stage rewards fly alike.
void FlyStarJourney(int count, Vec3 to, const Node& badge, float seconds, Callback<> landed = {});

}

}
