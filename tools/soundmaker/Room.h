#pragma once
#include "soundmaker/Signal.h"

// The room in which everything sounds: eight echoes of different length that feed each other and grow duller.
// `share`: how much of it is heard beside the sound itself; `seconds`: until the echo is gone.
void AddRoom(Signal& signal, float share, float seconds);
