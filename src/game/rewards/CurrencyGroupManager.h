#pragma once
// The bar at the top of the screen that shows what the player owns. Gains land on it: what is still flying there is
// already the player's, but the counter waits for it.
#include <map>
#include <memory>
#include <vector>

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

    // The counters leave this out until the last copy of the answer is gone: hold it until the gain has landed. The
    // next player's counters leave out nothing of it, whoever still holds it.
    //
    //   auto onItsWay = bar.Expect({UserData::Coin, 50});
    using Expected = std::shared_ptr<const ResData>;
    Expected Expect(const ResData& gain);
    std::vector<Expected> Expect(const ResList& gains);
    int GetShown(int resId) const;  // owned, without what is expected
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
    void Arrive(const ResData& gain);

    Ref<UICurrencyGroupController> currencyController;
    OfPlayer<std::map<int, int64_t>> expected;
};

}

extern template class Framework::Manager<Game::CurrencyGroupManager>;
