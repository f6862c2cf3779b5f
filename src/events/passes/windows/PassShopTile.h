#pragma once
// A season's place in the shop. It sells nothing itself: a tap opens the season's own offer.
#include "events/passes/BattlePassModel.h"
#include "platform/scene/Component.h"

namespace Game {

class UIStoreItemBattlePass : public Component {
public:
    static bool IsDue(const BattlePassModel& season);
    void Bind(BattlePassModel& owner);

private:
    void RefreshTime();
    void ShowPack(const char* name, int shopId, const ResList& goods);
    void OnBtnBuy();

    Ref<BattlePassModel> season;
};

}
