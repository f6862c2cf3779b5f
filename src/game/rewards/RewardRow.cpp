#include "game/rewards/RewardRow.h"

#include <algorithm>

#include "game/economy/RewardExchange.h"
#include "game/rewards/Prize.h"
#include "platform/core/Format.h"
#include "platform/scene/LayoutGroup.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"

namespace Game {

namespace {

std::string SlotName(size_t index) {
    return Format("Item{0}", index + 1);
}

}

void RewardRow::Show(const ResList& rewards, PrizeLook look) {
    Node* first = &Slot(0);
    if (first->Parent() != &GetNode()) return;
    shown = look.isForSale ? rewards : WhatArrives(rewards);
    for (size_t i = 0;; ++i) {
        Node* slot = GetNode().Find(SlotName(i));
        if (!slot && i >= shown.size()) break;
        if (!slot) {
            slot = Node::Copy(*first, &GetNode());
            slot->SetName(SlotName(i));
        }
        Tween::KillOf(slot);
        slot->SetLocalScale(1);
        RewardData::FromSlot(*slot).SetActive(i < shown.size());  // a flight may have hidden its parts
        if (i < shown.size()) ShowPrize(*slot, shown[i], look);
    }
    Arrange();
}

void RewardRow::Arrange() {
    if (shown.empty() || GetNode().Get<LayoutGroup>()) return;
    constexpr float gap = 14;
    Vec2 room = GetNode().Size() + Vec2{gap, gap}, pitch = Slot(0).Size() + Vec2{gap, gap};
    int count = static_cast<int>(shown.size()), columns = count;
    slotScale = 0;
    for (int lines = 1; lines <= count; ++lines) {
        int inLine = (count + lines - 1) / lines;
        float scale = std::min({1.f, room.x / (pitch.x * float(inLine)), room.y / (pitch.y * float(lines))});
        if (scale > slotScale) slotScale = scale, columns = inLine;
    }

    int lines = (count + columns - 1) / columns;
    for (int i = 0; i < count; ++i) {
        int line = i / columns, inLine = std::min(columns, count - line * columns);
        Vec2 fromCentre{float(i % columns) - float(inLine - 1) / 2, float(lines - 1) / 2 - float(line)};
        Node& slot = Slot(static_cast<size_t>(i));
        slot.SetAnchoredPosition(Vec2{fromCentre.x * pitch.x, fromCentre.y * pitch.y} * slotScale);
        slot.SetLocalScale(slotScale);
    }
}

float RewardRow::PopIn(float firstDelay, float between) {
    constexpr float popTime = 0.22f;
    for (size_t i = 0; i < shown.size(); ++i) {
        Slot(i).SetLocalScale(0);
        Tween::Scale(Slot(i), slotScale, popTime).SetEase(Ease::OutBack).SetDelay(firstDelay + float(i) * between);
    }
    return firstDelay + float(shown.size()) * between + popTime;
}

Node& RewardRow::Slot(size_t index) const {
    return Child(SlotName(index));
}

std::vector<RewardData> RewardRow::Slots() const {
    std::vector<RewardData> slots;
    for (size_t i = 0; i < shown.size(); ++i) {
        RewardData& slot = slots.emplace_back(RewardData::FromSlot(Slot(i)));
        slot.type = shown[i].id;
        slot.num = shown[i].count;
    }
    return slots;
}

}

template const Platform::ComponentType& Platform::TypeOf<Game::RewardRow>();
