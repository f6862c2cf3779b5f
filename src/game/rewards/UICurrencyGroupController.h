#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "platform/core/Callback.h"
#include "platform/data/OrderedMap.h"
#include "platform/time/Tween.h"
#include "ui/windows/Window.h"

namespace Platform {
class Text;
}

namespace Game {

class ExperienceProgress;

// The currency bar: level, energy, coins and gems, with the ways to more of them. CurrencyGroupManager opens the main
// one, and the shop carries a second.
class UICurrencyGroupController : public Window<> {
public:
    // ---- Counters

    // Counts to what the player owns, less what is still flying there.
    void UpdateUI(float seconds = 0.4f);
    // Counts from `resNum - subNum` to `resNum`. Calls back at once for a resource that is not on the bar.
    void UpdateText(int resId, int subNum, int resNum, float time, Callback<> callBack = {});
    void InitText(int resId, int money);
    int NumberOf(int resId) const;              // what the counter says now; 0 without one
    Node* GetIconTransform(int resId) const;    // returns null for a resource that is not on the bar
    Vec3 GetResourcePosition(int resId) const;  // returns where the icon rests, also while the bar slides
    void PlayShakeAnim(int resId);

    // ---- Lifting the bar, or single counters, above a window

    void SetCanvasSortOrder(int order);  // also hides the buttons, which would open windows below that one
    void RecoverCanvasSortOrder();
    // The same above whatever window is open, as long as a copy of the result is held. What flies to the bar holds one
    // until it has landed.
    std::shared_ptr<const void> LiftAboveWindows();
    std::optional<int> LiftedOrder() const;
    void SetMultiGroupCanvasSortOrder(const std::vector<int>& resIds, int order);
    void RecoverMultiGroupCanvasSortOrder(const std::vector<int>& resIds);
    void SetCoinCanvasSortOrder(int order);
    void RecoverCoinCanvasSortOrder();

    // ---- Buttons and level

    void SetAddButtonsActive(bool active);
    void HideShopButton();                   // for good: the shop's own bar leads nowhere
    void CheckLevelUp(Callback<> callFunc);  // see ExperienceProgress
    void TriggerGuide();

    void PrivateAwake() override;
    void UpdateCanvasSortOrder() override;

private:
    struct Counter {
        Ref<Node> group;
        Ref<Text> text;
        int shown = 0, goal = 0;
        Tween counting;
    };
    const Counter* FindCounter(int resId) const;
    void CountTo(int resId, int amount, float seconds);
    void Write(int resId, int amount);
    void UpdateEnergyTime();
    void UpdateButtons();
    void UpdateOrder();

    OrderedMap<int, Counter> counters;
    Ref<ExperienceProgress> experience;
    Vec2 restingPlace;  // of the groups, when the bar has not slid away
    int orgSortOrder = 0;
    std::optional<int> liftedOrder;
    std::weak_ptr<const void> lift;
    bool hasShortcuts = true, areAddButtonsActive = true;
};

}
