#pragma once
#include <string>

#include "platform/scene/Component.h"

namespace Platform {

// The base of interactive widgets: buttons, sliders, toggles, input fields. A control that is not interactable still
// blocks touches but does not react to them.
class Control : public Component {
public:
    bool Interactable() const { return interactable; }
    void SetInteractable(bool on) { interactable = on; }
    // Keeps everybody from using it for so many seconds of real time, whatever SetInteractable says meanwhile.
    void Rest(double seconds);
    // Returns true if it and all canvas groups above it are interactable, and it does not rest.
    bool CanBeUsed() const;

    // Called when the control gains or loses the selection.
    virtual void OnSelected(bool /*selected*/) {}
    // Receives typed text while the control is selected. "\b" is backspace and "\n" is enter.
    virtual void OnTyped(const std::string& /*utf8*/) {}

private:
    bool interactable = true;
    double restsUntil = 0;
};

}
