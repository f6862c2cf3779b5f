#include "events/album/model/CardStars.h"

#include <algorithm>
#include <map>

namespace Game {

int StarPlan::CopyCount() const {
    int count = 0;
    for (const Entry& entry : entries) count += entry.copies;
    return count;
}

int StarPlan::StarCount() const {
    int stars = 0;
    for (const Entry& entry : entries) stars += entry.copies * entry.card.Row().StarValue;
    return stars;
}

int StarPlan::CopiesOf(const CardCollectionCardItemState& card) const {
    auto entry = std::ranges::find(entries, card, &Entry::card);
    return entry == entries.end() ? 0 : entry->copies;
}

bool StarPlan::IsPossible() const {
    return std::ranges::all_of(entries, [](const Entry& entry) { return entry.copies <= entry.card.SpareCount(); });
}

void StarPlan::Take(const CardCollectionCardItemState& card, int& wanted) {
    const int copies = std::min(wanted, card.SpareCount() - CopiesOf(card));
    if (copies < 1) return;
    auto entry = std::ranges::find(entries, card, &Entry::card);
    if (entry == entries.end())
        entries.push_back({card, copies});
    else
        entry->copies += copies;
    rest -= copies * card.Row().StarValue;
    wanted -= copies;
}

void StarPlan::Add(const std::vector<CardCollectionCardItemState>& cards, StarOrder order) {
    std::map<int, std::vector<CardCollectionCardItemState>> byValue;
    for (const CardCollectionCardItemState& card : cards)
        if (card.Row().StarValue > 0) byValue[card.Row().StarValue].push_back(card);
    std::vector<int> values;
    for (const auto& [value, group] : byValue) values.push_back(value);
    if (order == StarOrder::DearestFirst) std::ranges::reverse(values);

    for (bool mayOverpay : {false, true})
        for (int value : values) {
            if (IsCovered()) return;
            int wanted = (rest + (mayOverpay ? value - 1 : 0)) / value;
            for (const CardCollectionCardItemState& card : byValue[value]) Take(card, wanted);
        }
}

}
