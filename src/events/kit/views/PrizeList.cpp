#include "events/kit/views/PrizeList.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <string>

#include "events/kit/model/Progress.h"
#include "platform/core/Math.h"
#include "platform/widgets/ListView.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"

namespace Game {

void PrizeList::Show(RewardTrack shown, int score) {
    moving.Kill();
    track = std::move(shown);
    shownScore = score;
    List().bind = {this, [this](int index, Node& row) {
                       row.SetName(std::to_string(track.Steps()[static_cast<size_t>(index)].id));
                       FillRow(static_cast<size_t>(index), row);
                   }};
    List().SetCount(RowCount());
    PlaceLastRow();
    if (Node* bar = InContent("Bar")) {
        float length = DistanceTo(track.Steps().size());
        bar->SetInset(List().start, 0, length);
        bar->Require<Slider>()->SetRange(0, length);
    }
    ShowScore(score);
    ScrollToNext(0);
}

void PrizeList::MoveTo(int score, Callback<> arrived, float seconds) {
    constexpr float secondsForEach = 0.6f, atLeast = 0.8f, atMost = 3;
    int passed = track.Reached(score) - track.Reached(shownScore);
    if (seconds <= 0) seconds = std::clamp(secondsForEach * static_cast<float>(passed), atLeast, atMost);
    moving.Kill();
    auto show = [this](int64_t value) { ShowScore(static_cast<int>(value)); };
    moving = Tween::Int(shownScore, score, seconds, {this, show}).SetTarget(this).OnEnd(std::move(arrived));
}

void PrizeList::Refresh() {
    for (size_t i = 0; i < track.Steps().size(); ++i)
        if (Node* row = RowOf(track.Steps()[i].id)) FillRow(i, *row);
}

PrizeState PrizeList::StateOf(const RewardTrack::Step& step) const {
    if (isTaken ? isTaken(step.id) : step.score <= shownScore) return PrizeState::Taken;
    return step.score <= shownScore ? PrizeState::Due : PrizeState::Locked;
}

Node* PrizeList::RowOf(int id) const {
    auto step = std::ranges::find(track.Steps(), id, &RewardTrack::Step::id);
    int index = static_cast<int>(step - track.Steps().begin());
    return index == RowCount() && step != track.Steps().end() ? LastRow() : List().RowOf(index);
}

void PrizeList::ScrollTo(int id, float seconds) {
    if (!List().Viewport() || track.Steps().empty()) return;
    auto step = std::ranges::find(track.Steps(), id, &RewardTrack::Step::id);
    int index = static_cast<int>(step - track.Steps().begin());
    float seen = Along(List().Viewport()->Size(), List().ScrollAxis());
    if (index < RowCount())
        List().ScrollTo(index, seconds, (List().Pitch() - seen) / 2);  // to the middle
    else
        List().ScrollTo(RowCount() - 1, seconds, seen);  // the last row has its own size: to the end
}

void PrizeList::ScrollToNext(float seconds) {
    if (track.Steps().empty()) return;
    auto isOpen = [this](const RewardTrack::Step& step) { return StateOf(step) != PrizeState::Taken; };
    auto next = std::ranges::find_if(track.Steps(), isOpen);
    ScrollTo(next == track.Steps().end() ? track.Steps().back().id : next->id, seconds);
}

ListView& PrizeList::List() const {
    return *GetNode().Require<ListView>();
}

Node* PrizeList::InContent(std::string_view name) const {
    Node* content = List().Content();  // null if the view is broken
    return content ? content->Find(name) : nullptr;
}

Node* PrizeList::LastRow() const {
    Node* inContent = InContent("Last");
    return inContent ? inContent : GetNode().Find("Last");
}

int PrizeList::RowCount() const {
    return std::max(static_cast<int>(track.Steps().size()) - (LastRow() ? 1 : 0), 0);
}

void PrizeList::PlaceLastRow() {
    Node* last = LastRow();
    if (!last) return;
    last->SetActive(!track.Steps().empty());
    if (last->Parent() == List().Content()) {
        float length = Along(last->Size(), List().ScrollAxis());
        List().SetTail(std::max(length, List().Pitch()));  // what stands on a low row is as high as on the others
        last->SetInset(List().start, static_cast<float>(RowCount()) * List().Pitch(), length);
    }
    if (!track.Steps().empty()) FillRow(track.Steps().size() - 1, *last);
}

void PrizeList::FillRow(size_t index, Node& row) {
    const RewardTrack::Step& step = track.Steps()[index];
    if (Node* number = row.Find("Number")) number->Require<Text>()->SetText(Utils::FormatNumber(index + 1));
    if (Node* score = row.Find("Score")) score->Require<Text>()->SetText(Utils::FormatNumber(step.score));
    if (auto* prize = row.Get<PrizeRow>())
        prize->Show(step.rewards, StateOf(step), {this, [this, id = step.id] { collect(id); }});
    dress(step, row);
}

void PrizeList::ShowScore(int score) {
    int before = track.Reached(shownScore), now = track.Reached(score);
    shownScore = score;
    if (Node* bar = InContent("Bar")) {
        float prizes = track.ShareOfTrack(score) * static_cast<float>(track.Steps().size()), whole = std::floor(prizes);
        auto passed = static_cast<size_t>(whole);
        float from = DistanceTo(passed), to = DistanceTo(std::min(passed + 1, track.Steps().size()));
        auto* slider = bar->Require<Slider>();
        slider->SetValue(Lerp(from, to, prizes - whole));
        if (Node* text = slider->Handle() ? slider->Handle()->Find("Text") : nullptr)
            text->Require<Text>()->SetText(ProgressOn(track, score).Text());
    }
    if (before == now) return;
    constexpr float scrollSeconds = 0.5f;
    Refresh();
    ScrollToNext(scrollSeconds);
    for (int i = before; i < now; ++i) reached(track.Steps()[static_cast<size_t>(i)]);
}

float PrizeList::DistanceTo(size_t prize) const {
    if (prize == 0) return 0;
    Node* last = LastRow();
    if (!last || prize < track.Steps().size()) return (static_cast<float>(prize) - 0.5f) * List().Pitch();
    // The bar ends at the list's own end if the last prize stands outside, and is as long as the list if that is all.
    float rows = static_cast<float>(RowCount()) * List().Pitch();
    if (last->Parent() != List().Content())
        return rows > 0 ? rows : Along(List().Viewport()->Size(), List().ScrollAxis());
    return rows + Along(last->Size(), List().ScrollAxis()) / 2;
}

}
