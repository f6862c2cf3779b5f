#pragma once
#include <string>

#include "soundmaker/Signal.h"

// The sound as an Ogg Vorbis file. Quality from 0 to 1; 0.4 is fine for music. What is the same on both sides becomes
// mono.
std::string ToVorbis(const Signal& signal, float quality);
