#pragma once

#include "platform/core/Callback.h"
#include "platform/data/OrderedMap.h"
#include "platform/time/Tween.h"
#include "ui/windows/Window.h"

namespace Platform {
class Text;
}

namespace Game {

class ExperienceProgress;

// The currency bar: level, energy, coins and gems, with the ways to more of them. CurrencyGroupManager opens it.
class UICurrencyGroupController : public Window<> {
public:
    // The numbers count to what the player owns, less what is still flying there.
    void UpdateUI(float seconds = 0.4f);
    Node* GetIconTransform(int resId) const;  // none for resources that are not on the bar

    void SetCanvasSortOrder(int order);
    void RecoverCanvasSortOrder();
    void HideShopButton();               // for good: the shop's own bar leads nowhere
    void CheckLevelUp(Callback<> done);  // see ExperienceProgress

    void PrivateAwake() override;
    void UpdateCanvasSortOrder() override;

private:
    struct Counter {
        Ref<Node> group;
        Ref<Text> text;
        int shown = 0, goal = 0;
        Tween counting;
    };
    void Write(int resId, int amount);
    void UpdateEnergyTime();
    void UpdateButtons();

    OrderedMap<int, Counter> counters;
    Ref<ExperienceProgress> experience;
    int orgSortOrder = 0, liftedOrder = 0;
    bool hasShortcuts = true;
};

}
