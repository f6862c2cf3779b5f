#include "platform/widgets/Toggle.h"

#include "platform/scene/Node.h"
#include "platform/widgets/ControlPressed.h"

namespace Platform {

void Toggle::SetOn(bool value) {
    if (value == IsOn()) return;
    Ref<Toggle> self = this, before = Switch(value);
    if (before) before->changed.Raise(false);
    if (self) changed.Raise(value);
}

void Toggle::SetOnSilently(bool value) {
    if (value != IsOn()) Switch(value);
}

void Toggle::SetGroup(ToggleGroup* value) {
    bool wasOn = IsOn();
    if (group && wasOn) group->on = nullptr;
    group = value;
    on = wasOn && !value;
    if (value && wasOn && !value->on) value->on = this;
    Show();
}

void Toggle::SetMarks(Node* on, Node* off) {
    whenOn = on;
    whenOff = off;
    Show();
}

void Toggle::OnCopied(const CopyMap& map) {
    map.Follow(group);
    map.Follow(whenOn);
    map.Follow(whenOff);
}

void Toggle::OnClick(PointerEvent&) {
    if (!CanBeUsed() || (group && IsOn())) return;
    const Ref<Toggle> self = this;
    ControlPressed().Raise(GetNode());
    if (self) SetOn(!IsOn());
    ControlAnswered().Raise();
}

Toggle* Toggle::Switch(bool value) {
    Toggle* before = nullptr;
    if (!group) {
        on = value;
    } else {
        if (value) before = group->on.Get();
        group->on = value ? this : nullptr;
    }
    Show();
    if (before) before->Show();
    return before;
}

void Toggle::Show() {
    if (whenOn) whenOn->SetActive(IsOn());
    if (whenOff) whenOff->SetActive(!IsOn());
}

}
