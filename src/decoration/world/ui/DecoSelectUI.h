#pragma once
#include <vector>

#include "decoration/world/model/DecoManager.h"
#include "decoration/world/ui/ChoseNodeItem.h"
#include "decoration/world/ui/SequenceLock.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "platform/scene/Component.h"
#include "platform/time/Task.h"

namespace Game {

// The panel in which the player tries the looks of a node and buys one, or gives a mended node another look. It lives
// as long as the home window. The press on its button is the whole purchase; the sequence that follows only shows it.
class DecoSelectUI : public Component {
public:
    static void LookBack();  // the camera's way back when the player closes the panel

    void SetData(DecoNode& node, std::vector<Ref<DecoItem>> items, bool firstBuy);
    void RestLocalData();
    DecoNode* GetDecoNode() const { return decoNode.Get(); }
    DecoItem* SelectedItem() const { return selectDecItem.Get(); }
    void SelectItem(int itemId, bool isSendEvent);

    void AfterBuyNode();                                  // places the chosen look of a node that is paid for
    bool IsBusy() const { return sequence.IsRunning(); }  // true until the panel has closed after a purchase

    void OnCreate() override;
    void OnDestroy() override { sequence.Stop(); }

private:
    // What one run of the sequence holds. It ends with the routine, so a stopped sequence leaves nothing behind.
    struct Celebration {
        DecoNode& node;
        NodePurchase purchase;
        SequenceLock lock{"a place is being mended"};
        CurrencyGroupManager::Expected expected = {}, expectedFromArea = {};
        bool opensNextArea = false;
    };
    enum class Begin { WithProgressBar, WithCamera, AtOnce };

    // Choosing, in DecoSelectUI.cpp.
    void SelectItem();
    void UpdateNodeItems();
    void UpdateChoseAnim();
    void InitDecorationReward();
    void UpdateCancelStatus();
    void OnBuyNode();
    void OnCancel();

    // Placing and celebrating, in DecoCompletion.cpp.
    void StartSequence(Begin begin, NodePurchase purchase = {}, Task<> barMoved = {});
    Routine RunSequence(Begin begin, NodePurchase purchase, Task<> barMoved);
    Routine ApplySelect(Celebration* run);
    void NodeDepends();
    Routine FinishLookChange(Celebration* run);
    Routine PlayGetRewardAnim(Celebration* run);
    static Task<> FlyRewardObject(Celebration* run);
    static Routine ShowLevelUps(Celebration* run, Task<> landed);
    Routine CheckAndShowAreaReward(Celebration* run);
    static Routine EndDay(Celebration* run);
    Routine OpenNextArea(Celebration* run);
    Routine LeadToNextNode(Celebration* run);
    void Close();

    std::vector<ChoseNodeItem> choseNodeItems;
    Ref<DecoNode> decoNode;
    std::vector<Ref<DecoItem>> decoItems;
    Ref<DecoItem> selectDecItem;
    bool fromFirstBuy = false;
    RoutineHandle sequence;
};

}
