#include "events/hunts/dig/LawnView.h"

#include <algorithm>
#include <string>
#include <utility>

#include "common/view/ShieldButtonOnClick.h"
#include "events/hunts/dig/GardenTreasureModel.h"
#include "platform/assets/Assets.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/views/Views.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"

namespace Game {

namespace {

void Discard(std::vector<Ref<Node>>& nodes) {
    for (const Ref<Node>& node : std::exchange(nodes, {}))
        if (node) node->DestroyNow();
}

}

void LawnView::Show(const Lawn& shown, const GardenTreasureModel& dig, Callback<int> tapped) {
    constexpr float largest = 1.5f;  // what a few cells grow to
    lawn = shown;
    Discard(turfs);
    Discard(things);
    Discard(marks);
    float edge = CellSize * static_cast<float>(lawn.side);
    GetNode().SetSize({edge, edge});
    GetNode().SetLocalScale(std::min(largest, GetNode().Parent()->Size().x / edge));

    for (int i = 0; i < std::ssize(lawn.things); ++i) {
        things.emplace_back();
        if (!dig.IsFound(i)) AddThing(lawn.things[static_cast<size_t>(i)]);
    }
    for (int cell = 0; cell < lawn.side * lawn.side; ++cell) {
        constexpr int columnStep = 3, rowStep = 2, oneIn = 7;  // daisies, one in a row and none beside another
        bool hasDaisy = (cell % lawn.side * columnStep + cell / lawn.side * rowStep + 1) % oneIn == 0;
        Node& turf = AddTo(hasDaisy ? "Turfs/Daisy" : "Turfs/Turf", cell);
        turf.SetName(std::to_string(cell + 1));
        turf.SetActive(!dig.IsOpen(cell));
        CommonUtils::SetShieldButUnEnable(&turf);
        turf.Child<Button>("").clicked.Add({this, [cell, tapped] { tapped(cell); }});
        turfs.emplace_back(&turf);
    }
}

Node& LawnView::AddTo(const char* pattern, int cell) const {
    const Node& model = Child(pattern);
    Node* copy = Node::Copy(model, model.Parent());
    Vec2 middle{CellSize / 2, -CellSize / 2};
    copy->SetAnchoredPosition(middle + Vec2{static_cast<float>(cell % lawn.side) * CellSize,
                                            static_cast<float>(cell / lawn.side) * -CellSize});
    copy->SetActive(true);
    return *copy;
}

void LawnView::AddThing(const BuriedThing& thing) {
    Node& picture = AddTo("Things/Thing", thing.cells.front());
    Vec2 size{static_cast<float>(thing.columns) * CellSize, static_cast<float>(thing.rows) * CellSize};
    picture.SetSize(size);
    picture.SetAnchoredPosition(picture.AnchoredPosition() + Vec2{size.x - CellSize, CellSize - size.y} * 0.5f);
    picture.Child<Image>("").SetSprite(Assets::FindSprite("GardenTreasureAtlas", thing.picture));
    things.back() = &picture;
}

void LawnView::Dig(int cell, bool isBlast) {
    constexpr double turfStays = 0.25, dustStays = 3;
    Node& turf = Turf(cell);
    if (Node* dust =
            Views::Create(isBlast ? "Activity/GardenTreasure/fx_broken_2" : "Activity/GardenTreasure/fx_broken_1",
                          GetNode().Parent())) {
        dust->SetPosition(turf.Position());
        dust->DestroyAfter(dustStays);
    }
    After(&turf, turfStays, [&turf] { turf.SetActive(false); });
}

void LawnView::Mark(const std::vector<int>& cells) {
    Discard(marks);
    for (int cell : cells) marks.emplace_back(&AddTo("Marks/Mark", cell));
}

Node* LawnView::TakeThing(int thing) {
    return std::exchange(things[static_cast<size_t>(thing)], {}).Get();
}

}
