#pragma once
// Shows a RewardTrack of any length: a row for each prize, and a bar that runs along them. Only the rows in sight
// exist. Its view is a <PrizeList>, or a <list class="PrizeList"> around a row of the event's own.
//
//   void OnOpen() override {
//       auto& prizes = Child<PrizeList>("Root/Prizes");
//       prizes.isTaken = {this, [this](int id) { return Model().IsTaken(id); }};
//       prizes.collect = {this, [this](int id) { Model().Collect(id); }};  // a tap on a prize that is due
//       prizes.Show(Model().Track(), lastShownScore);
//       prizes.MoveTo(Model().Score());
//   }
//
// A row bears the id of its step as its name. It is a PrizeRow and may have the texts "Number" and "Score". Two
// children of the list's content are optional. "Bar" is a slider: it is laid along the rows, from the list's beginning
// to the last prize, and the "Text" on its handle tells how far the next prize is. "Last" shows the last prize in place
// of an ordinary row, behind the others; as a child of the list itself, beside the viewport, it stays in sight.
#include <string_view>

#include "events/kit/model/RewardTrack.h"
#include "events/kit/views/PrizeRow.h"
#include "platform/time/Tween.h"

namespace Platform {
class ListView;
}

namespace Game {

class PrizeList : public Component {
public:
    // Set these before Show. Steps are told by their id.
    Query<bool, int> isTaken;  // Without it, prizes are paid by themselves: what is reached is taken.
    Callback<int> collect;
    Callback<const RewardTrack::Step&, Node&> dress;  // completes a row that shows more than a PrizeRow does
    Callback<const RewardTrack::Step&> reached;       // while MoveTo passes the prize

    void Show(RewardTrack shown, int score);                             // brings the next prize into sight
    void MoveTo(int score, Callback<> arrived = {}, float seconds = 0);  // 0 stands for what suits the way
    void Refresh();                                                      // after a prize has been taken

    PrizeState StateOf(const RewardTrack::Step& step) const;
    Node* RowOf(int id) const;  // null while it is out of sight
    void ScrollTo(int id, float seconds = 0);

private:
    ListView& List() const;
    Node* InContent(std::string_view name) const;
    Node* LastRow() const;
    int RowCount() const;  // without the last row
    void PlaceLastRow();
    void FillRow(size_t index, Node& row);
    void ShowScore(int score);
    void ScrollToNext(float seconds);
    float DistanceTo(size_t prize) const;  // along the bar; 0 for the beginning, 1 for the first prize

    RewardTrack track;
    int shownScore = 0;
    Tween moving;
};

}
