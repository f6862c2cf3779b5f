#pragma once
#include <array>
#include <map>
#include <string>

#include "game/merge/screen/MergeBoardTheme.h"
#include "platform/core/Callback.h"
#include "ui/windows/Window.h"

namespace Game {

class MergeBoard;
class MergeClickTips;

// The merge screen: the main board, the customers above it, and the bar below. Made at start and kept; it hears what
// happens on the board while it is hidden, too.
//
// Features attach their own views to it in BoardHooks::screenMade.
class MergeMainController : public Window<> {
public:
    static MergeMainController* Get();  // none before it is made

    MergeBoard* Board() const { return board.Get(); }
    MergeClickTips* Bar() const { return bar.Get(); }
    Node& BagButtonNode() const;
    Node& BackDecoGuideObj() const;  // the tutorial's arrow over the home button
    Node& backTrans() const;         // the home button
    Node& rewardBtnTrans() const;
    Vec3 rewardBtnPos() const;
    float RootScale() const;
    bool RewardItemIsShow() const;
    void OnClickRewardBtn();
    void SetGuideMaskActive(bool active);

    // The screen returns to the default theme whenever it comes into view.
    void UpdateBgGroup() { UpdateBgGroupByTheme(MergeBoardThemeEnum::Default); }
    void UpdateBgGroupByTheme(MergeBoardThemeEnum theme);

    // "appear" or "disappear", for the way from and to the lane.
    void PlayAnimation(bool isAppear, Callback<> callBack);
    void UpdateTaskRedPoint();
    void GoHome();               // unless the tutorial keeps the player on the board
    Node& RevealRewardButton();  // scrolls the order strip back to it

    void PrivateAwake() override;
    void OnActivateWindow() override;

private:
    using ThemeNodes = std::array<Ref<Node>, MergeBoardTheme::SlotCount>;
    const ThemeNodes* GetMergeBoardTheme(MergeBoardThemeEnum theme);  // null if nobody has added it
    void RefreshDynamicEntry();

    std::map<MergeBoardThemeEnum, ThemeNodes> themes;
    std::map<MergeBoardThemeEnum, std::string> themePaths;  // of their first view, which another skin changes
    MergeBoardThemeEnum curTheme = MergeBoardThemeEnum::Default;
    Ref<MergeBoard> board;
    Ref<MergeClickTips> bar;
    Ref<Node> rewardButton;
};

}
