#include "ui/widgets/RedDot.h"

#include <string>

#include "platform/scene/Node.h"
#include "platform/widgets/Text.h"
#include "sdk/core/Utils.h"

namespace Game {

void RedDot::SetCount(int count, int countsFrom) {
    constexpr int largest = 99;
    GetNode().SetActive(count > 0);
    Node* label = GetNode().Find("Label");
    if (!label || count < 1) return;
    label->SetActive(count >= countsFrom);
    label->Child<Text>("").SetText(count > largest ? Utils::FormatNumber(largest) + "+" : Utils::FormatNumber(count));
}

void RedDot::Watch(Query<int> count) {
    constexpr double period = 0.5;
    SetCount(count());
    watching.Cancel();
    watching = Every(this, "RedDot", period, period, [this, count = std::move(count)] {
        if (const Node* parent = GetNode().Parent(); parent && parent->IsActive()) SetCount(count());
    });
}

}

template const Platform::ComponentType& Platform::TypeOf<Game::RedDot>();
