#pragma once
#include "events/kit/ranks/RankNode.h"
#include "events/kit/ranks/UICommonLeaderBoardMainController.h"
#include "events/kit/views/EventIcon.h"
#include "events/kit/views/EventNotice.h"
#include "events/ranked/league/RecoverCoinModel.h"

namespace Game {

// The map of the week, with everybody on it.
class UIRecoverCoinMainController : public UICommonLeaderBoardMainController {
    void PrivateAwake() override;
    void OnOpen() override;
    void RefreshUI() override;
    void OnCollected() override;
    void Play();
};

// Invites to the week, and explains it later on. The invitation has only one button.
class UIRecoverCoinStartController : public EventNotice {
    void OnOpen() override;
    void OnButton() override;
    void ClickUIMask() override;
    int64_t TimeLeft() const override { return League().WeekTimeLeft(); }

    bool isHelp = false;
};

// Nothing is left to decorate. The button leads on to the invitation, the cross does not.
class UIPopupRecoverCoinFinishController : public EventNotice {
    void OnOpen() override;
    void OnCloseClicked() override { AnimCloseWindow(); }
};

// Coins for stars, for as long as the week lasts.
class UIRecoverCoinBuyController : public EventWindow<> {
    int64_t TimeLeft() const override { return League().IsStart() ? League().WeekTimeLeft() : 0; }
    bool ClosesWithRun() const override { return true; }
    void PrivateAwake() override;
    void OnOpen() override;
    void UpdateCanvasSortOrder() override;
    void OnCloseWindow(bool destroy) override;
    void Refresh();
    void Buy();

    Ref<NormalRankNode> me;
};

// Shows the player's place, and on the board the stars too.
class StarLeagueIcon : public EventIcon {
    void OnRefresh() override;
};

}
