#pragma once
#include "platform/core/Callback.h"
#include "platform/input/Pointer.h"
#include "platform/widgets/Control.h"

namespace Platform {

class Toggle;

// Keeps at most one of its toggles on, for tabs and choices. It can be on any node; toggles join with SetGroup.
class ToggleGroup : public Component {
public:
    Toggle* On() const { return on.Get(); }  // null until one is chosen
    void OnCopied(const CopyMap& map) override { map.Follow(on); }

private:
    friend class Toggle;
    Ref<Toggle> on;
};

// A switch that a tap turns on and off. In a group a tap only turns it on, which turns the previous one off.
class Toggle : public Control, public ClickReceiver {
public:
    bool IsOn() const { return group ? group->on == this : on; }
    void SetOn(bool value);  // raises `changed`, first on the toggle that turns off
    void SetOnSilently(bool value);
    ToggleGroup* Group() const { return group.Get(); }
    void SetGroup(ToggleGroup* value);
    // Sets the nodes that are shown only while it is on or off. Either may be null.
    void SetMarks(Node* whenOn, Node* whenOff);

    CallbackList<bool> changed;

    void OnShow() override { Show(); }
    void OnCopied(const CopyMap& map) override;
    void OnClick(PointerEvent& event) override;

private:
    Toggle* Switch(bool value);  // returns the toggle that was turned off
    void Show();

    Ref<ToggleGroup> group;
    Ref<Node> whenOn, whenOff;
    bool on = false;
};

}
