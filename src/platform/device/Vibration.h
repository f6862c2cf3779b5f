#pragma once
// Haptic feedback. The desktop version logs what a phone would do.

namespace Platform {

class Vibration {
public:
    enum class Kind { Selection, Success, Warning, Failure, Light, Medium, Heavy, None };

    static bool IsSupported();
    static void SetSupported(bool value);  // for tests and debug panels; true at start
    static void Play(Kind kind);
    static void Play(int milliseconds);
};

}
