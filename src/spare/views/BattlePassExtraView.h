#pragma once
// A small offer of a season's pass inside another pop-up. It sells nothing itself: its button opens the season's own
// offer. The pop-up calls Offer and Init once, shows the view while CanShow, and hears through OnViewCanNotShow when
// the season is over or bought.
#include "events/passes/BattlePassModel.h"
#include "spare/views/UIPopupExtraView.h"

namespace Game {

class BattlePassExtraView : public UIPopupExtraView {
public:
    void Offer(BattlePassModel& owner) { season = &owner; }
    bool CanShow() override;
    void Init() override;

private:
    void UpdateActivityTime();

    Ref<BattlePassModel> season;
    bool isInit = false;
};

}
