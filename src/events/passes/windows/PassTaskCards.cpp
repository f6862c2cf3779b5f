#include "events/passes/windows/PassTaskCards.h"

#include <algorithm>
#include <ranges>
#include <string>
#include <utility>

#include "platform/scene/Node.h"

namespace Game {

void PassTaskCards::Show(Node& strip, BattlePassModel& season) {
    const StorageBattlePassTask& today = season.Tasks().Storage();
    auto isGone = [&season](const auto& task) { return season.Tasks().IsGone(*task); };
    cards.clear();
    for (Node* row : strip.Children()) row->SetActive(false);
    ShowDailyTasks(strip, season);

    const auto& challenges = today.challengeTask->taskInfos;
    if (const auto next = std::ranges::find_if_not(challenges, isGone); next != challenges.end()) {
        const BattlePassTaskView& card = Add(strip.Child("ChallengeTask_1"), **next, season);
        if (!std::ranges::all_of(today.dailyTask->taskInfos, isGone)) card.Show(BattlePassTaskView::Face::Locked);
    }
    const auto& repeated = today.fixationTask->taskInfos;
    if (!repeated.IsEmpty()) Add(strip.Child("FixedTask"), *repeated[0], season);
    for (const char* later : {"ChallengeTask_1", "FixedTask"}) strip.Child(later).SetLastSibling();
}

void PassTaskCards::UpdateActivityTime() const {
    for (const BattlePassTaskView& card : cards) card.UpdateActivityTime();
}

// What is nearest to its end comes first. Tasks that ask for the same are steps of one way: they lie in a pile, the
// next step on top.
void PassTaskCards::ShowDailyTasks(Node& strip, BattlePassModel& season) {
    constexpr float edge = 2;  // of a card below others, besides the row's gap
    struct Card {
        Node* row;
        const StorageBattlePassTaskInfo* info;
        const TableBattlePassTask* task;

        // An easier task brings fewer points.
        std::pair<float, int> WayLeft() const {
            return {1 - static_cast<float>(info->totalNum) / static_cast<float>(task->number), task->reward};
        }
    };
    std::vector<Card> waiting;
    const auto& daily = season.Tasks().Storage().dailyTask->taskInfos;
    for (size_t i = 0; i < daily.Count(); ++i) {
        Node* row = strip.Find("DailyTask_" + std::to_string(i + 1));
        const TableBattlePassTask* task = season.Tasks().GetTaskConfig(daily[i]->id);
        if (row && task && !season.Tasks().IsGone(*daily[i])) waiting.push_back({row, daily[i].get(), task});
    }
    std::ranges::stable_sort(waiting, {}, &Card::WayLeft);

    while (!waiting.empty()) {
        const TableBattlePassTask& first = *waiting.front().task;
        auto others = std::ranges::stable_partition(
            waiting, [&first](const Card& card) { return card.task->AsksFor(first.type, first.mergeid); });
        for (const Card& card : std::ranges::subrange(waiting.begin(), others.begin()) | std::views::reverse) {
            const BattlePassTaskView& view = Add(*card.row, *card.info, season);
            const bool isOnTop = &card == &waiting.front();
            if (!isOnTop) view.Show(BattlePassTaskView::Face::Below);
            card.row->SetSize({isOnTop ? card.row->Child("Below").Size().x : edge, card.row->Size().y});
            card.row->SetLastSibling();
        }
        waiting.erase(waiting.begin(), others.begin());
    }
}

BattlePassTaskView& PassTaskCards::Add(Node& row, const StorageBattlePassTaskInfo& task, BattlePassModel& season) {
    BattlePassTaskView& card = cards.emplace_back(row, season);
    card.UpdateView(season.Tasks().GetTaskConfig(task.id), task.totalNum);
    return card;
}

}
