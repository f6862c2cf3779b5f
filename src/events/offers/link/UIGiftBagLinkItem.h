#pragma once
#include <vector>

#include "framework/Game.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"

namespace Game {

struct ChainStep;
class GiftBagLinkChain;
class UIGiftBagRewardCell;

// The card of one step of a pack chain: its rewards, and the button that takes it.
class UIGiftBagLinkItem : public Component {
public:
    void OnCreate() override;
    void Bind(GiftBagLinkChain& owner);

    int Index() const { return index; }
    const ChainStep* Step() const { return giftBagLinkResource; }
    void UpdateData(const ChainStep& row, int stepIndex);
    void UpdateIndex(int stepIndex) { index = stepIndex; }
    void UpdateStatus(bool unlocked);

    // --- The chain moves on

    Routine CompleteAnim();  // ticks the card off and lets it leave
    Routine ChangeAnim();    // turns it gold
    void UnLockAnim();       // bursts its padlock

private:
    void GetRewardClick();
    void UpdateGetButtonText();
    void ShowRewards();

    Ref<GiftBagLinkChain> chain;
    const ChainStep* giftBagLinkResource = nullptr;
    std::vector<Ref<UIGiftBagRewardCell>> cells;  // the first is the large one for a single reward
    int index = 0;
    bool isUnlocked = false;
};

}
