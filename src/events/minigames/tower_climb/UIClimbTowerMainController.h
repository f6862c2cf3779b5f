#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "events/minigames/tower_climb/ClimbTowerModel.h"
#include "platform/time/Routine.h"
#include "ui/windows/Window.h"

namespace Game {

class ClimbTowerWindow;

struct ClimbTowerArgs {
    std::optional<bool> isPay;  // by default, that of the climb under way
};

// The screen of both climbs up the mill: by day for free, by lamplight for gems. It resumes the climb that the save
// holds. While something is shown, taps do nothing.
class UIClimbTowerMainController : public Window<ClimbTowerArgs> {
public:
    static void OpenClimb(std::optional<bool> isPay = {});  // takes the place of the other climb's screen
    static void CloseClimbs();
    void ShowReborn();
    bool CanClick() const { return canClick; }

    void OnCloseWindow(bool destroy) override;
    void ClickUIMask() override {}
    bool OnBack() override;

private:
    void PrivateAwake() override;
    void OnOpen() override;

    // --- What it shows

    ClimbTowerWindow& WindowAt(int index) const;
    void ShowWindows();
    void RefreshStage(int newStage);
    void RefreshLevelProgress(int level, bool isImmediately);
    void RefreshAllButtons();
    bool MayMeetAdmiral() const;
    void RefreshAllRewardState();

    // --- The basket

    struct BankedView {
        int id = 0, shown = 0;  // the count waits for what is still flying
        Ref<Node> node;
    };
    void ShowBasketOrHello();
    void InitClimbReward();
    BankedView& CreateClimbReward(int id, int count);
    void RefreshGridLayoutSpace();
    void ShowBankedCount(const BankedView& view);

    // --- Playing

    void OnClickOpenWindow(int index);
    Routine FlyReward(int index, ClimbTowerModel::Pick pick, int level);
    Routine FlyReward(Ref<Node> source, ResData reward);
    Routine NextLevel();
    void RebornHandle();
    std::optional<PaidPrize> TakeBasket();
    void ClimReward();
    void TakeHome();
    void GoOn();

    bool isPayLevel = false, canClick = false;
    int stage = 0;
    float startX = 0;  // of the strip of levels
    std::vector<BankedView> bankedViews;
};

}
