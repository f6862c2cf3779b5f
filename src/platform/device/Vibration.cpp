#include "platform/device/Vibration.h"

#include "platform/core/Log.h"

namespace Platform {

namespace {

bool supported = true;

constexpr const char* names[] = {"selection", "success", "warning", "failure", "light", "medium", "heavy"};

}

bool Vibration::IsSupported() {
    return supported;
}
void Vibration::SetSupported(bool value) {
    supported = value;
}

void Vibration::Play(Kind kind) {
    if (supported && kind != Kind::None) Log::Info("[device] vibration: {0}", names[static_cast<int>(kind)]);
}

void Vibration::Play(int milliseconds) {
    if (supported && milliseconds > 0) Log::Info("[device] vibration: {0} ms", milliseconds);
}

}
