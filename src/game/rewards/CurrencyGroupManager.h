#pragma once
// The bar at the top of the screen that shows what the player owns. Gains land on it: what is still flying there is
// already the player's, but the counter waits for it. So does the reward queue's button with board items.
#include <map>
#include <memory>

#include "framework/Game.h"
#include "framework/Manager.h"
#include "framework/Presence.h"
#include "game/economy/ResData.h"
#include "platform/core/Callback.h"
#include "platform/core/Math.h"
#include "services/analytics/ItemChangeReasonArgs.h"

namespace Game {

class UICurrencyGroupController;

class CurrencyGroupManager : public Manager<CurrencyGroupManager> {
public:
    void Show();                                                                 // the home screen calls it once
    UICurrencyGroupController* Bar() const { return currencyController.Get(); }  // none before
    // The shop carries a bar of its own, which is the one in use for as long as it exists.
    UICurrencyGroupController* GetCurrencyUseController() const { return storeBar ? storeBar.Get() : Bar(); }
    Ref<UICurrencyGroupController> storeBar;

    // What the counters leave out until it is released, or until its last copy is gone. Release it when the gains begin
    // to fly there: a flight holds the counters back itself. The next player's counters leave out nothing of it.
    //
    //   auto expected = bar.Expect(rewards);
    //   UserData::Instance().AddRes(rewards, reason);
    class Expected {
    public:
        void Add(const Expected& others);  // releases both together
        void Release() const;              // for all copies
        bool IsHeld() const;

    private:
        friend class CurrencyGroupManager;
        struct Gains;
        std::shared_ptr<Gains> gains;
    };
    Expected Expect(const ResList& rewards);  // or what they turn into as they arrive
    Expected Expect(const ResData& gain);
    int64_t GetExpected(int id) const;  // of a resource or board item
    int GetShown(int resId) const;      // owned, without what is expected
    bool IsExpecting() const;

    // Counts from `resNum - count` to `resNum` on the given bar, or on the main bar.
    void UpdateText(int type, int count, int resNum, float time, Callback<> callBack = {});
    void UpdateText(UICurrencyGroupController* curController, int type, int count, int resNum, float time,
                    Callback<> callBack = {});
    void PlayShakeAnim(int resId) { PlayShakeAnim(nullptr, resId); }
    void PlayShakeAnim(UICurrencyGroupController* curController, int resId);
    Node* GetIconTransform(int resId) const;  // returns null without a bar
    Vec3 GetResourcePosition(int resId) const;
    void TriggerGuide();

    // Spends gems, coins, experience or energy, and ignores anything else.
    static void CostCurrency(int type, int count, const ItemChangeReasonArgs& reason);

    // Windows that sell or give resources lift the main bar above themselves while they are open, without its plus
    // buttons. A shop that has opened on top of them brings its own bar, and they may close behind it.
    void SetCanvasSortOrder(int order);
    void RecoverCanvasSortOrder();

private:
    Expected LeaveOut(ResList gains);
    void Arrive(const ResList& gains);

    Ref<UICurrencyGroupController> currencyController;
    OfPlayer<std::map<int, int64_t>> expected;
};

}

extern template class Framework::Manager<Game::CurrencyGroupManager>;
