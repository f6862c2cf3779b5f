#pragma once
#include "platform/core/Callback.h"
#include "platform/input/Pointer.h"
#include "platform/widgets/Control.h"

namespace Platform {

class Toggle;

// Lets only one of its toggles be on: tabs, choices. It may sit on any node; toggles name it as theirs.
class ToggleGroup : public Component {
public:
    Toggle* On() const { return on.Get(); }  // none before one is chosen
    void OnCopied(const CopyMap& map) override { map.Follow(on); }

private:
    friend class Toggle;
    Ref<Toggle> on;
};

// A switch that a tap turns on and off. In a group the player turns it on only, and the one that was on before goes
// off.
class Toggle : public Control, public ClickReceiver {
public:
    bool IsOn() const { return group ? group->on == this : on; }
    void SetOn(bool value);  // tells `changed`, first of the toggle that goes off in its place
    void SetOnSilently(bool value);
    ToggleGroup* Group() const { return group.Get(); }
    void SetGroup(ToggleGroup* value);
    // Nodes that show only while it is on, or only while it is off. None is needed.
    void SetMarks(Node* whenOn, Node* whenOff);

    CallbackList<bool> changed;

    void OnShow() override { Show(); }
    void OnCopied(const CopyMap& map) override;
    void OnClick(PointerEvent& event) override;

private:
    Toggle* Switch(bool value);  // returns the one that went off in its place
    void Show();

    Ref<ToggleGroup> group;
    Ref<Node> whenOn, whenOff;
    bool on = false;
};

}
