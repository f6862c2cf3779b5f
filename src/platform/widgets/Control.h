#pragma once
#include <string>

#include "platform/scene/Component.h"

namespace Platform {

// The base of widgets that the player operates: buttons, sliders, toggles, fields.
// `interactable` is apart from shown and enabled: a control that is not interactable still catches its touches, it only
// does nothing with them.
class Control : public Component {
public:
    bool Interactable() const { return interactable; }
    void SetInteractable(bool on) { interactable = on; }
    // Its own flag, and those of all groups around it.
    bool CanBeUsed() const;

    // The press before went to this control, or now goes to another one or beside all.
    virtual void OnSelected(bool /*selected*/) {}
    // What the player types while this control is the selected one. "\b" deletes, "\n" ends.
    virtual void OnTyped(const std::string& /*utf8*/) {}

private:
    bool interactable = true;
};

}
