#pragma once
#include <string>
#include <vector>

#include "decoration/room/model/RoomNode.h"
#include "decoration/room/model/RoomPurchase.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "platform/scene/Component.h"
#include "platform/time/Routine.h"

namespace Game {

class SequenceLock;
class UISelectableItem;

// The choice bar, in which the player tries the styles of a room node and buys one, or restyles a decorated node. It
// lives as long as the room's sub-view. The press on its button is the whole purchase; the sequence only shows it.
class UIItemGroup : public Component {
public:
    enum class Event { SelectionConfirm, SelectionCancel };
    enum class HomeUI { Show, Leave };
    Callback<Event, HomeUI> onEvent;  // reports the end of each choice

    bool SetData(const Config::TableRoomNode* row);  // returns false, with a logged error, if there is nothing to show
    void SelectItem(const std::string& itemId);
    RoomItem* SelectedItem() const { return selectItem.Get(); }
    bool IsBusy() const { return sequence.IsRunning(); }  // true from the confirmation until the bar has reported

    void SetOKBtnEnable(bool isEnabled);
    void UpdateCancelStatus();
    void HideBtn();
    void onSelectionConfirmClick();
    void OnSelectionCancelClick();

    void OnNodeBuy();
    void OnNodeBuyActivity();  // installs the node without a price
    void PlayAudio();

    void OnCreate() override;
    void OnDestroy() override { sequence.Stop(); }

private:
    static constexpr auto ConfirmButton = "SelectFurnituresGroup/SureSelectButton";

    // What one run of the sequence shows.
    struct Change {
        bool isBuy = false;
        double barStays = 0;  // seconds
        ResList rewards = {};
        CurrencyGroupManager::Expected expected = {};  // the rewards, until they fly
    };

    // Choosing, in UIItemGroup.cpp.
    bool OffersCleaningGame() const;
    void FillSlots();
    void InitDecorationText();
    void InitDecorationReward();
    bool IsChoosing() const;
    bool MustChoose() const;
    void OnVideoClick();
    void StartCleaningGame();

    // Buying and celebrating, in UIItemGroupPurchase.cpp.
    void Buy(RoomPurchase::Payment payment, double barStays);
    void Restyle();
    Routine RunSequence(Change change);
    Routine PlayCleanRoomAnim(SequenceLock* lock);
    Routine ReplaceRoomNode(bool isPlayAudio, SequenceLock* lock);
    Routine ReplaceNodeEndCall(SequenceLock* lock);
    Routine HandleDecorationReward(Change* change, SequenceLock* lock);
    Routine HandleEndCallLogic(SequenceLock* lock);
    void HandleRewardCallback(bool isCanLevelUp);
    void HandlePostDecorationLogic(bool isCanLevelUp);

    Config::TableRoomNode nodeCfg;
    Ref<RoomNode> roomNode;
    std::vector<Ref<RoomItem>> itemList;
    std::vector<Ref<UISelectableItem>> uiItems;  // one for each of the first styles
    Ref<RoomItem> selectItem;
    bool isBuySuccess = false;  // confirming is the node's first decoration
    RoutineHandle sequence;
};

}
