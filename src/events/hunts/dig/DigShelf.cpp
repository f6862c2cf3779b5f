#include "events/hunts/dig/DigShelf.h"

#include <algorithm>

#include "events/hunts/dig/GardenTreasureModel.h"
#include "platform/animation/Animator.h"
#include "platform/assets/Assets.h"
#include "platform/scene/LayoutGroup.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"

namespace Game {

// All things keep their proportions to each other. Many of them are smaller and stand closer together.
void DigShelf::Show(const Lawn& lawn, const GardenTreasureModel& dig) {
    constexpr float largestCell = 46, widestGap = 40;
    const Node& pattern = Child("Places/Place");
    Node& row = Child("Places");
    for (const Ref<Node>& place : places)
        if (place) place->DestroyNow();
    places.clear();

    int columns = 0, rows = 1;
    for (const BuriedThing& thing : lawn.things) {
        columns += thing.columns;
        rows = std::max(rows, thing.rows);
    }
    float cell = std::min(largestCell, row.Size().y / static_cast<float>(rows));
    auto& layout = row.Child<HorizontalLayout>("");
    LayoutGroup::Rules rules = layout.GetRules();
    rules.spacing.x = widestGap;
    const float length =
        cell * static_cast<float>(columns) + rules.spacing.x * static_cast<float>(lawn.things.size() - 1);
    if (const float share = row.Size().x / length; share < 1) {
        cell *= share;
        rules.spacing.x *= share;
    }
    layout.SetRules(rules);
    for (int i = 0; i < std::ssize(lawn.things); ++i) {
        const BuriedThing& thing = lawn.things[static_cast<size_t>(i)];
        Node* place = Node::Copy(pattern, &row);
        place->SetSize({cell * static_cast<float>(thing.columns), cell * static_cast<float>(thing.rows)});
        for (const char* state : {"Normal", "Finish"})
            place->Child<Image>(state).SetSprite(Assets::FindSprite("GardenTreasureAtlas", thing.picture));
        place->SetActive(true);
        places.emplace_back(place);
        if (dig.IsFound(i)) PutDown(i);
    }
}

Node& DigShelf::Place(int thing) const {
    return *places[static_cast<size_t>(thing)];
}

void DigShelf::PutDown(int thing) {
    Place(thing).Child("Normal").SetActive(false);
    Place(thing).Child("Finish").SetActive(true);
}

Routine DigShelf::Play(const char* state) {
    auto& animator = Child<Animator>("");
    animator.Play(state);
    co_await Seconds(animator.CurrentLength());
}

}
