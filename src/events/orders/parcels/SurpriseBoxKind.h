#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "config/global/ItemTables.h"
#include "game/orders/model/OrderTypes.h"

namespace Game {

// A kind of stray parcel: the one that the event gives out, or the one that is a prize of its own. Opened, it brings a
// box to the orders of certain slots for a while.
class SurpriseBoxKind {
public:
    static constexpr int NoBox = -1;

    virtual ~SurpriseBoxKind() = default;
    virtual bool CanJoin() const = 0;
    virtual bool JoinActivity() = 0;  // begins its time
    virtual bool IsJoin() const = 0;
    virtual int64_t JoinEndTime() const = 0;

    virtual int GetItemBoxId(SlotType slot) const = 0;  // NoBox without one
    virtual std::optional<Config::TableItemBox> FindBox(int id) const = 0;
    virtual std::string SpriteOfBox(int id) const = 0;
};

}
