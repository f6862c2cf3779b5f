#pragma once
// What the orders and the board know of stray parcels. Only one can be open at a time, whatever its kind: every order
// then pays its slot's box besides its own rewards. When the time is up, the next parcel on the board opens by itself.
#include <string>
#include <vector>

#include "events/orders/parcels/SurpriseBoxKind.h"
#include "framework/Manager.h"
#include "framework/Presence.h"
#include "game/economy/ResData.h"
#include "platform/core/Math.h"
#include "platform/draw/Texture.h"
#include "platform/time/Routine.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIPopupSurpriseBoxStart = "Activity/SurpriseBox/UIPopupSurpriseBoxStart";
}

namespace Game {

struct ServedOrder;

class SurpriseBoxModel : public Manager<SurpriseBoxModel> {
public:
    bool IsJoin() const { return OpenKind() != nullptr; }
    std::string GetJoinEndTimeString() const;

    // These four find nothing unless a parcel is open.
    int GetItemBoxId(SlotType slot) const;
    ResList GetSurpriseBoxReward(int id) const;      // draws
    ResList GetShowSurpriseBoxReward(int id) const;  // what may come out, each with its range
    SpritePtr GetBoxSprite(int id) const;

    bool CanUseSurpriseBox(int mergeId) const;
    // Opens the parcel. The caller takes the item away if this returns true.
    bool UseMergeItem(int mergeId, Vec3 position);
    bool AutoUseSurpriseBox();  // opens the first one on the board

    void AddSurpriseBox(ServedOrder& served);  // pays the order's box, which then opens on the card

    void OnCreate() override;

private:
    static SurpriseBoxKind* KindOf(int mergeId);
    static const SurpriseBoxKind* OpenKind();
    void RefreshRepeating();
    static Routine FlyToOrders(Vec3 from);

    OfPlayer<bool> wasJoined;
};

}
