#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "game/economy/ResData.h"
#include "game/merge/model/MergeTypes.h"
#include "platform/scene/Component.h"
#include "platform/scene/Node.h"

namespace Game {

struct CellChange;
struct CellSelection;
class MergeBoard;
struct CellOffer;

// The bar below the board. It says what the selected item is and what it waits for, and has the buttons that do
// something with it: sell, take the sale back, speed up, free, open.
class MergeClickTips : public Component {
public:
    void Bind(MergeBoard& view);  // the board whose selection it follows
    int SelectIndex() const { return index; }
    void SetNoFocusStatus() { Select(-1); }

    void OnPause(bool paused) override;

private:
    void OnSelectGrid(const CellSelection& selection);
    void OnCellChanged(const CellChange& change);
    void Select(int cell);
    void AwaitBurst();
    void Tick();
    void ResumeBubbles() const;
    void Refresh();
    void ShowTexts(const TableMergeItem& row, const MergeItemPtr& item, const CellOffer& offer);
    void ShowNeeds(const TableMergeItem& row, const MergeItemPtr& item);
    void ShowButtons(const TableMergeItem& row, const MergeItemPtr& item, const CellOffer& offer);
    void FitTexts() const;
    void ShowButton(const char* name, std::string_view textKey, const ResData& price);

    void Act();  // the main button
    void StartBox();
    void Sell();
    void SellNow();
    void Undo();
    void BurstBubble();
    void ShowInfo(int itemId);
    int IdAt(int cell) const;

    void Show(const char* path, bool on) const;
    void SetText(const char* path, std::string_view text) const;
    void SetIcon(const char* path, const TableMergeItem& row) const;

    Ref<MergeBoard> board;
    int index = -1;
    MergeItemPtr shown;
    int shownId = -1;  // a merge makes another item of the same record
    bool showsBubble = false;
    MergeItemPtr sold;                  // can be had back until something else is selected
    int soldFrom = -1;                  // a purchase counts too
    double soldAt = -10;                // real time
    std::vector<std::string> wordings;  // of the text below the name; the first that fits is shown
};

}
