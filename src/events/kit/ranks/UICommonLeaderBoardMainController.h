#pragma once
// Shows a leader board: the first three on stumps, the others in a list, and after the end the button that collects the
// reward. An event's view is one <LeaderBoardWindow> with its own title, scene and token.
//
//   feature.Window<UICommonLeaderBoardMainController>(path, [] { return LeaderBoardArgs::Sample(ranks); });
#include <map>
#include <memory>
#include <string>

#include "events/kit/ranks/CommonLeaderBoardPlayerSortController.h"
#include "events/kit/views/FollowsSheets.h"
#include "platform/time/Timers.h"
#include "ui/windows/Window.h"

namespace Platform {
class Sprite;
}

namespace Game {

class CommonLeaderBoardModel;
class RankNode;

struct LeaderBoardArgs {
    LeaderBoardRecord record;

    // Makes up a full board that is in no save.
    static LeaderBoardArgs Sample(const CommonLeaderBoardModel& model);
};

class UICommonLeaderBoardMainController : public Window<LeaderBoardArgs>, public FollowsSheets {
public:
    bool IsInBind() const { return week != nullptr; }
    const LeaderBoardRecord& StorageWeek() const { return week; }
    void OnFrame() override;

protected:
    void PrivateAwake() override;
    void OnOpen() override;
    void OnCloseClicked() override;
    void ClickUIMask() override;

    virtual std::shared_ptr<const Sprite> GetCollectItemIcon(const LeaderBoardRecord& record) const;
    virtual void BindStorageWeek(const LeaderBoardRecord& record);
    virtual void OnRankChange(const CommonLeaderBoardPlayer& player);
    virtual void RefreshUI();
    virtual void OnCollected() { AnimCloseWindow(); }  // the reward has been shown, or there is none
    void RefreshLockView();
    void UpdateTime();

    LeaderBoardRecord week;

private:
    CommonLeaderBoardPlayerSortController& Ranking() const;
    RankNode& RowOf(int rank);  // adds it if it is missing
    void ShowPlayers();
    void PromiseOthers() const;  // while hardly anybody is on the board
    void ShowCollectItemIcon();
    void ScrollToMyRow();
    void OnClickCollect();
    void KeepAsking();
    void AskAgain() const;
    std::string CurrentRun() const;  // of its event; empty while that has none

    std::map<int, Ref<RankNode>> rankNodes;
    Ref<RankNode> pinnedRow;  // stands in for the player's row while that is scrolled out of sight
    Ref<Node> viewport;
    TimerHandle countdown, pendingScroll, askingAgain;
    int scrolledToRank = 0;
    bool wasOver = false;
    std::string run;          // in which it was opened
    std::string shownPrizes;  // as the record has them
};

}
