#pragma once
// The balloon on the merge screen. It waits below the screen, rises for a minute when LuckyBalloonModel sends it, and
// opens its offer on a tap.
#include "platform/scene/Component.h"
#include "platform/time/Tween.h"
#include "store/balloon/LuckyBalloonModel.h"

namespace Game {

class MergeMainBalloon : public Component {
public:
    static MergeMainBalloon* Instance();  // null before the merge screen is made

    void Check();  // sends a balloon if the rules allow one
    void TryShow(const std::optional<BalloonOffer>& load);
    void Reset();  // hides it and puts it back
    bool IsMoving() const { return isMoving; }
    bool Carries(int packId) const { return offer.IsPack(packId); }

    void OnCreate() override;

private:
    void ShowLoad();
    void DoMove();
    void OnTap();

    BalloonOffer offer;
    Tween flight;
    bool isMoving = false;  // also while it hangs behind its offer
};

}
