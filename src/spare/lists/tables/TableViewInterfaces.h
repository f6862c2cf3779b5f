#pragma once
// What the owner of a TableView implements. Depths and margins are asked by row, everything else by cell.

namespace Game::Lists {

class TableView;
class TableViewCell;

enum class GridViewAlignment { RightOrTop, LeftOrBottom, Center };  // of an incomplete last row

struct IUITableViewDataSource {
    virtual int NumberOfCellsInTableView(TableView& table) = 0;
    virtual float ScalarForCellInTableView(TableView& table, int row) = 0;
    virtual TableViewCell* CellAtIndexInTableView(TableView& table, int index) = 0;
    virtual ~IUITableViewDataSource() = default;
};

// A data source that also derives from this makes a grid.
struct IUIGridViewDataSource {
    virtual int NumberOfCellsAtRowOrColumnInGrid(TableView& table) = 0;
    virtual GridViewAlignment AlignmentOfCellsAtRowOrColumnInGrid(TableView& table) = 0;
    virtual ~IUIGridViewDataSource() = default;
};

struct IUITableViewMargin {
    virtual float ScalarForUpperMarginInTableView(TableView& table, int row) = 0;
    virtual float ScalarForLowerMarginInTableView(TableView& table, int row) = 0;
    virtual ~IUITableViewMargin() = default;
};

struct IUITableViewDelegate {
    virtual void CellAtIndexInTableViewWillAppear(TableView& table, int index) = 0;
    virtual void CellAtIndexInTableViewDidDisappear(TableView& table, int index) = 0;
    virtual ~IUITableViewDelegate() = default;
};

struct IUITableViewReachable {
    virtual void TableViewReachedTopmostOrRightmost(TableView& table) = 0;
    virtual void TableViewReachedBottommostOrLeftmost(TableView& table) = 0;
    virtual void TableViewLeftTopmostOrRightmost(TableView& table) = 0;
    virtual void TableViewLeftBottommostOrLeftmost(TableView& table) = 0;
    virtual float TableViewReachableEdgeTolerance(TableView& table) = 0;
    virtual ~IUITableViewReachable() = default;
};

}
